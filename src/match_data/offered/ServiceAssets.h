#pragma once

#include <string>

#include "match_data/ClientAsset.h"

namespace orlax {

// For tools that build the application for a client: which services there are, and how a new one begins.

/// One entry of the catalogue.
struct ServiceInfosAsset {
  ServiceData Data;
};

struct ServiceManagementConfigAsset {
  std::string ScriptTemplatePath, ServicesManagementServiceRelativePath, DotGitPath;
  // Of a new service, until somebody says otherwise
  std::string NewServiceDefaultName, NewServiceDefaultPath, NewServiceDefaultNamespace;
  std::string NewServiceDefaultScriptingDefineSymbol;
};

}  // namespace orlax
