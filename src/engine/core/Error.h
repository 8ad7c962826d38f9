#pragma once

#include <stdexcept>
#include <string>

namespace orlax {

/// Base of the failures that our own code raises. The message says what was expected, what came, and where from.
class Error : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

/// An operation that is not allowed in the object's present state.
class InvalidOperation : public Error {
 public:
  using Error::Error;
};

/// A parameter that can't be used.
class ArgumentError : public Error {
 public:
  using Error::Error;
};

/// An object of another class than the one asked for.
class TypeMismatch : public Error {
 public:
  using Error::Error;
};

/// A reference was used although its object is gone, or never was.
class MissingObject : public Error {
 public:
  using Error::Error;
};

/// Input from outside (a document, a file, a server's answer) that doesn't have the form it should have.
class FormatError : public Error {
 public:
  using Error::Error;
};

}  // namespace orlax
