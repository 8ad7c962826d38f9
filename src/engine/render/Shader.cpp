/*
 * Loads shaders by name and takes them apart. Find looks in the process-wide map first; otherwise
 * ReadSource joins the file with its includes, and the constructor goes through the lines: #draw
 * lines become the draw state, uniform lines become properties with default values, and the rest
 * is sorted into vertex and fragment text, with what stands before both put in front of each.
 * Unknown settings, types and includes raise FormatError, and such a shader doesn't enter the map.
 */
#include "engine/render/Shader.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <optional>
#include <sstream>

#include "engine/core/Error.h"
#include "engine/core/ProcessWide.h"
#include "engine/files/Files.h"
#include "engine/render/ShaderParts.h"

namespace orlax {

namespace {

ProcessWide<std::map<std::string, std::shared_ptr<Shader>, std::less<>>> s_shaders;

template <class T>
T Choose(const std::string& p_shader, std::string_view p_text,
         std::initializer_list<std::pair<const char*, T>> p_names) {
  for (const auto& [name, value] : p_names) {
    if (p_text == name) return value;
  }
  throw FormatError("shader " + p_shader + ": unknown setting " + std::string(p_text));
}

/// "blend=alpha cull=none depth-write=off queue=translucent"
DrawState ReadState(const std::string& p_shader, const std::string& p_line) {
  DrawState state;
  std::istringstream words(p_line);
  for (std::string word; words >> word;) {
    // Without an equals sign the whole word is the key and the value is empty, which Choose
    // refuses.
    const auto equals = word.find('=');
    const std::string key = word.substr(0, equals);
    const std::string value = equals == std::string::npos ? "" : word.substr(equals + 1);
    const auto isOn = [&] { return Choose<bool>(p_shader, value, {{"on", true}, {"off", false}}); };
    if (key == "blend") {
      state.blend = Choose<Blend>(p_shader, value,
                                  {{"none", Blend::None},
                                   {"alpha", Blend::Alpha},
                                   {"add", Blend::Add},
                                   {"premultiplied", Blend::Premultiplied}});
    } else if (key == "cull") {
      state.cull = Choose<Cull>(p_shader, value, {{"back", Cull::Back}, {"front", Cull::Front}, {"none", Cull::None}});
    } else if (key == "depth-test") {
      state.depthTest = isOn();
    } else if (key == "depth-write") {
      state.depthWrite = isOn();
    } else if (key == "depth-offset") {
      // Text that is no number raises nothing here: from_chars then leaves the default in place.
      std::from_chars(value.data(), value.data() + value.size(), state.depthOffset);
    } else if (key == "queue") {
      state.queue = Choose<int>(p_shader, value,
                                {{"background", Queue::Background},
                                 {"opaque", Queue::Opaque},
                                 {"ground", Queue::Ground},
                                 {"translucent", Queue::Translucent},
                                 {"overlay", Queue::Overlay}});
    } else {
      throw FormatError("shader " + p_shader + ": unknown setting " + word);
    }
  }
  return state;
}

/// "uniform vec4 _Color = vec4(1.0, 0.5, 0.5, 1.0);"
Shader::Property ReadProperty(const std::string& p_shader, const std::string& p_line) {
  std::istringstream words(p_line);
  std::string uniform, type, name, equals, value;
  words >> uniform >> type >> name >> equals;
  std::getline(words, value);
  if (!name.empty() && name.back() == ';') name.pop_back();
  value.erase(std::remove_if(value.begin(), value.end(), [](char p_letter) { return p_letter == ';'; }), value.end());
  Shader::Property property{PropertyName(name), name, {}, {}, {}};
  using Type = Shader::Type;
  property.type = Choose<Type>(p_shader, type,
                               {{"float", Type::Float},
                                {"vec2", Type::Vector2},
                                {"vec3", Type::Vector3},
                                {"vec4", Type::Vector4},
                                {"sampler2D", Type::Texture}});
  if (property.type == Type::Texture) {
    std::istringstream(value) >> property.texture;
    return property;
  }
  float numbers[4] = {};
  int count = 0;
  const auto open = value.find('(');
  // Starts behind the bracket, so that the type's name isn't in the way: from "vec4(1.0, 0.5, 0.5,
  // 1.0)" four numbers separated by blanks remain. A plain "0.5" has no bracket and is read whole.
  std::string list = open == std::string::npos ? value : value.substr(open + 1);
  std::ranges::replace_if(
      list, [](char p_letter) { return p_letter == ',' || p_letter == ')'; }, ' ');
  std::istringstream read(list);
  while (count < 4 && read >> numbers[count]) ++count;
  // A single number in brackets fills all four, as in GLSL: count is 1, so places 1 to 3 get the
  // first number. Without brackets the others stay 0.
  for (int i = std::max(count, 1); i < 4 && open != std::string::npos; ++i) numbers[i] = numbers[0];  // vec4(1.0)
  property.value = {numbers[0], numbers[1], numbers[2], numbers[3]};
  return property;
}

/// A file with those that it includes in their places; none when there is no such file.
std::optional<std::string> ReadSource(const std::string& p_name) {
  constexpr std::string_view include = "#include ";
  const auto text = Files::ReadText(Files::AssetFolder() / "shaders" / (p_name + ".glsl"));
  if (!text) return std::nullopt;
  std::string source;
  std::istringstream lines(*text);
  for (std::string line; std::getline(lines, line);) {
    // The name is the rest of the line: "#include light" puts light.glsl here, with its own
    // includes already filled in.
    if (!line.starts_with(include)) {
      source += line + "\n";
    } else if (const auto included = ReadSource(line.substr(include.size()))) {
      source += *included;
    } else {
      throw FormatError("shader " + p_name + " has an unknown one in it: " + line);
    }
  }
  return source;
}

}  // namespace

std::shared_ptr<Shader> Shader::Find(std::string_view p_name) {
  const auto known = s_shaders->find(p_name);
  if (known != s_shaders->end()) return known->second;
  const auto source = ReadSource(std::string(p_name));
  // A missing file isn't remembered, so the next call looks on the disk again. Shaders that were
  // found are shared with the map and live on when callers let go.
  if (!source) return nullptr;
  auto shader = std::make_shared<Shader>(std::string(p_name), *source);
  s_shaders->emplace(p_name, shader);
  return shader;
}

Shader::Shader(std::string p_name, std::string_view p_source)
    : _name(std::move(p_name)), _program(std::make_unique<Program>()) {
  std::string shared;
  std::string* part = &shared;
  std::istringstream lines{std::string(p_source)};
  for (std::string line; std::getline(lines, line);) {
    if (line.starts_with("#draw")) {
      _state = ReadState(_name, line.substr(5));
    } else if (line.starts_with("uniform ")) {
      // A comment behind the declaration would otherwise get into the default value.
      _properties.push_back(ReadProperty(_name, line.substr(0, line.find("//"))));
      const Property& property = _properties.back();
      // Indexed by the property's type, so the order must be that of Shader::Type. The declaration
      // is written anew without its default, because GLSL ES allows none on uniforms, and goes to
      // shared even from inside a part.
      static constexpr const char* types[] = {"float", "vec2", "vec3", "vec4", "sampler2D"};
      shared += std::string("uniform ") + types[static_cast<int>(property.type)] + " " + property.text + ";\n";
    } else if (line == "#vertex") {
      part = &_vertex;
    } else if (line == "#fragment") {
      part = &_fragment;
    } else {
      *part += line + "\n";
    }
  }
  // Searches the text before shared is put in front, so that code meant for both parts doesn't
  // count as used; keep these lines above the joining. It is a plain search: keepsShape needs that
  // line letter by letter, with its two leading spaces, and a mere mention of discard turns it
  // off.
  const auto uses = [this](const char* p_text) { return (_vertex + _fragment).find(p_text) != std::string::npos; };
  _program->usesTime = uses("view_time");
  _program->takesShadows = uses("Shine") || uses("SunReaches(") || uses("ContactLight(");
  _program->keepsShape = uses("  gl_Position = ToScreen(ToWorld(a_position));") && !uses("discard");
  _vertex = shared + _vertex;
  _fragment = shared + _fragment;
}

Shader::~Shader() = default;

bool Shader::Has(PropertyName p_name) const {
  return std::ranges::find(_properties, p_name, &Property::name) != _properties.end();
}

}  // namespace orlax
