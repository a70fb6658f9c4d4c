// A program in the language that a test wants, with small files of its own.
#pragma once

#include <gmock/gmock.h>

#include <initializer_list>
#include <string_view>
#include <utility>

#include "engine/testing/test_host.h"
#include "library/io/storage/asset_reader.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/io/storage/player_prefs.h"
#include "library/language/language.h"
#include "library/types/text/string_ex.h"
#include "tests/library/io/kept_config.h"

namespace library {

class LanguageTest : public testing::Test {
protected:
    LanguageTest() {
        Config::PRINT = Config::DEBUG = false;
        Speak("ja", "JP");
        AssetReader::ClearFileList();
    }
    ~LanguageTest() override { Speak("ja", "JP"); }

    // The device's language, on which everything else depends. Nothing has started yet.
    void Speak(const char* language, const char* country) {
        host.host.locale = {language, country, "Asia/Tokyo"};
        JLocale::ForgetDefault();
        Language::InitStaticFields();
        Language::SetNewLanguageState(Language::LANGUAGENEW_STATE_INIT);
    }

    static Bytes Utf8(std::string_view text) { return StringEx::GetBytes(text); }
    static Bytes Archive(std::initializer_list<std::pair<std::string_view, std::string_view>> files) {
        JarDeflater archive;
        for (const auto& [name, text] : files) archive.Add(name, Utf8(text));
        return archive.ToByteArray();
    }
    void Put(const std::string& name, std::string_view text) { host.assets.files[name] = Utf8(text); }

    engine::TestHost host;
    KeptConfig config;
};

}  // namespace library
