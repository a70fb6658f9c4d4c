#include "library/online/apps/game_appli.h"

#include "library/io/config.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr int32_t APP_COLUMNS = 50;

int32_t ReadReleaseDate(const std::string& cell) {
    const int64_t date = JLong::ParseLong(cell);
    return date < GameAppli::UNRELEASED ? 0 : static_cast<int32_t>(date);
}

void ReadAppCell(GameAppli& app, int32_t column, const std::string& cell) {
    if (column < 0 || column >= APP_COLUMNS)
        throw FormatError("a list of apps has no column " + std::to_string(column));
    switch (column) {
    case 0: app.Pid = JInteger::ParseInt(cell); break;
    case 1: app.Language = AsciiToLower(cell); break;
    case 2: app.Name = cell; break;
    case 10: app.AndPkg = cell; break;
    case 11: app.AndPrice = JInteger::ParseInt(cell); break;
    case 12: app.AndDate = ReadReleaseDate(cell); break;
    case 20: app.IOSId = cell; break;
    case 21: app.IOSPrice = JInteger::ParseInt(cell); break;
    case 22: app.IOSDate = ReadReleaseDate(cell); break;
    case 23: app.IOSPkg = cell; break;
    }
}

}  // namespace

bool GameAppli::IsReleasedHere() const {
    switch (Config::APPLI_TYPE) {
    case Config::APPLITYPE_ANDROID: return IsReleaseAndroid();
    case Config::APPLITYPE_IPHONE: return IsReleaseIOS();
    case Config::APPLITYPE_STEAM: return false;
    default: return true;
    }
}

bool GameAppli::IsInThisLanguage() const {
    if (Language.empty()) return true;
    return library::Language::Japanese() ? Language == "ja" : !library::Language::English() || Language == "en";
}

AppList AppList::Parse(std::span<const uint8_t> data) {
    if (data.empty()) return {-1, {}};
    ByteArrayInputStream stream(data);
    AppList list{StreamUtil::ReadInt(stream), {}};
    const std::vector<std::string> lines = StringUtil::Split(StreamUtil::ReadString(stream).value_or(""), "\n");
    const std::vector<int32_t> columns = StringUtil::SplitIntegers(At(lines, 0), ",");
    for (const std::string& line : std::span(lines).subspan(1)) {
        const std::vector<std::string> cells = StringUtil::Split(line, ",");
        GameAppli& app = list.apps.emplace_back();
        for (std::size_t i = 0; i < columns.size(); ++i) ReadAppCell(app, columns[i], At(cells, i));
    }
    return list;
}

}  // namespace library
