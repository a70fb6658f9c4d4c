/*
 * Turns the fixed fields of the system save into one flat run of values and back. Four tables of
 * member pointers give the order, and both directions walk the same tables, so only the position
 * tells which value is which. A field that is added, removed or moved in a table therefore changes
 * the layout, and older records would be read shifted. The writer and the reader must also agree
 * on the three filler words between the tables.
 */
#include "framework/core/save/vf_system_data.h"

#include "framework/service/vf_velmo_service.h"
#include "library/io/streams/stream_util.h"
#include "library/types/jtime_zone.h"

namespace framework {

using library::StreamUtil;
using library::XInt;
using library::XLong;
using library::XString;

namespace {

constexpr std::string_view NO_RECORD = "記録がありません";

// The fields in the order of the record. The first two words and the one in the middle mean nothing any more.
constexpr XInt VfSystemData::*FIRST_INTS[] = {
    &VfSystemData::Version, &VfSystemData::Flag,       &VfSystemData::Dlcnt,    &VfSystemData::BgmLevel,
    &VfSystemData::SeLevel, &VfSystemData::RegistWait, &VfSystemData::SaveDate, &VfSystemData::OpenHighspeed};
// These follow the middle word: two words, the eight of FIRST_INTS and that one make eleven, so
// PadMode is the twelfth int and LastSaveSlot the sixteenth.
constexpr XInt VfSystemData::*LATER_INTS[] = {&VfSystemData::PadMode, &VfSystemData::RestorationData,
                                              &VfSystemData::MigrationState, &VfSystemData::Interstitial,
                                              &VfSystemData::LastSaveSlot};
constexpr XLong VfSystemData::*LONGS[] = {&VfSystemData::PlayScore, &VfSystemData::NetPlayScore,
                                          &VfSystemData::MoneyHighScore, &VfSystemData::NetMoneyHighScore};
constexpr std::optional<XString> VfSystemData::*TEXTS[] = {
    &VfSystemData::PlayScoreName,   &VfSystemData::MoneyHighScoreName,
    &VfSystemData::SaveName,        &VfSystemData::SaveMoney,
    &VfSystemData::Error,           &VfSystemData::TimeZone,
    &VfSystemData::MigrationCode,   &VfSystemData::RankPlayScore,
    &VfSystemData::RankPlayScoreOld};

}  // namespace

// The time zone is the device's at this moment. A record that is read later replaces it and both
// names, even by no text at all, since all three are in TEXTS.
VfSystemData::VfSystemData()
    : SaveDataBase(slots_, SYSBIN_END),
      PlayScoreName(NO_RECORD),
      MoneyHighScoreName(NO_RECORD),
      TimeZone(library::JTimeZone::GetDefault().GetID()) {}

void VfSystemData::OnInnerSerialize(library::OutputStream& stream) {
    StreamUtil::WriteInt(stream, 0);
    StreamUtil::WriteInt(stream, 0);
    for (const auto field : FIRST_INTS) StreamUtil::WriteInt(stream, this->*field);
    // Keeps the place of the middle word; OnInnerDeserialize reads one int here and drops it.
    StreamUtil::WriteInt(stream, -1);
    for (const auto field : LATER_INTS) StreamUtil::WriteInt(stream, this->*field);
    for (const auto field : LONGS) StreamUtil::WriteLong(stream, this->*field);
    for (const auto field : TEXTS) {
        const std::optional<XString>& text = this->*field;
        // A missing text is passed on as missing and not as "", so that the reader can leave the
        // field empty again.
        if (text) {
            StreamUtil::WriteString(stream, *text);
        } else {
            StreamUtil::WriteString(stream, std::nullopt);
        }
    }
}

// Each field is assigned as soon as it is read. If a read throws halfway, the fields before it
// already hold the new values and the rest the old ones.
void VfSystemData::OnInnerDeserialize(library::InputStream& stream) {
    StreamUtil::ReadInt(stream);
    StreamUtil::ReadInt(stream);
    for (const auto field : FIRST_INTS) this->*field = StreamUtil::ReadInt(stream);
    StreamUtil::ReadInt(stream);
    for (const auto field : LATER_INTS) this->*field = StreamUtil::ReadInt(stream);
    for (const auto field : LONGS) this->*field = StreamUtil::ReadLong(stream);
    for (const auto field : TEXTS) {
        const std::optional<std::string> text = StreamUtil::ReadString(stream);
        this->*field = text ? std::optional<XString>(*text) : std::nullopt;
    }
}

}  // namespace framework
