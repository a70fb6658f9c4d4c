#include "framework/core/boot/interface_base.h"

#include <algorithm>
#include <array>

#include "library/app/application.h"
#include "library/app/application_manager.h"
#include "library/io/storage/asset_reader.h"
#include "library/io/log.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"

namespace framework {

namespace {

using library::FormatError;

void Parse(std::string_view text, bool& value) {
    std::string word(text);
    std::ranges::transform(word, word.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    if (word != "true" && word != "false") throw FormatError("no truth value: " + word);
    value = word == "true";
}

void Parse(std::string_view text, int32_t& value) { value = library::JInteger::ParseInt(text); }

void Parse(std::string_view text, float& value) {
    std::string number(text);
    std::erase(number, ',');  // between thousands
    value = library::JFloat::ParseFloat(number);
}

void Parse(std::string_view text, std::string& value) { value = text; }

void Parse(std::string_view text, library::Color& value) { value = library::JInteger::ParseInt(text); }

// "x:0 y:0 width:240 height:240", with anything in between.
void Parse(std::string_view text, library::RectF& value) {
    constexpr std::array<std::string_view, 4> LABELS = {"x", "y", "width", "height"};
    const std::array<float*, 4> fields = value.Fields();
    const std::string whole(text);
    for (std::size_t i = 0; i < LABELS.size(); ++i) {
        const std::size_t label = text.find(LABELS[i]);
        const std::size_t colon = text.find(':', label);
        if (label == text.npos || colon == text.npos) throw FormatError("no rectangle: " + whole);
        text = library::TrimWhiteSpace(text.substr(colon + 1));
        const std::string_view number = text.substr(0, text.find_first_not_of("0123456789."));
        *fields[i] = library::JFloat::ParseFloat(number);
        text.remove_prefix(number.size());
    }
}

void Read(std::string_view /*text*/, std::monostate /*none*/) {}

template <class T>
void Read(std::string_view text, T* target) {
    Parse(text, *target);
}

}  // namespace

void InterfaceBase::OnCreate() {
    LoadSerializedObjects();
    InitField(true);
}

void InterfaceBase::OnStart() { InitField(false); }

bool InterfaceBase::IsInMyConfig(std::string_view name) {
    using library::ApplicationManager;
    const auto* const module = ApplicationManager::FindModule(library::IApplication::GetEntryAssembly());
    return module && std::ranges::any_of(module->config, [&](const auto& value) { return value.name == name; });
}

// A line that cannot be read leaves its field as it is.
void InterfaceBase::LoadSerializedObjects() {
    const auto file = library::AssetReader::GetData(std::string("SerializedObjects/") + ClassName());
    if (!file) return;
    const std::vector<Field> fields = GetFields();
    std::string_view text(reinterpret_cast<const char*>(file->data()), file->size());
    while (!text.empty()) {
        const std::string_view line = text.substr(0, text.find('\n'));
        text.remove_prefix(std::min(line.size() + 1, text.size()));
        try {
            const std::size_t equals = line.find('=');
            if (equals == line.npos) throw FormatError("no value");
            const std::string_view name = library::TrimWhiteSpace(line.substr(0, equals));
            const auto field = std::ranges::find(fields, name, &Field::Name);
            if (field == fields.end()) throw FormatError("no such field");
            const std::string_view value = library::TrimWhiteSpace(line.substr(equals + 1));
            std::visit([&](auto target) { Read(value, target); }, field->Target);
        } catch (const library::Error& error) {
            library::Log::Swallowed(std::string(ClassName()) + ": " + std::string(line), error);
        }
    }
}

void InterfaceBase::InitField(bool onCreate) {
    for (const Field& field : GetFields()) {
        if (field.OnCreate == onCreate) field.Set();
    }
}

}  // namespace framework
