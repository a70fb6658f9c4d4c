/*
 * Adds this game's blocks to what the shared client saves and loads, and registers market
 * purchases when a connection finds the player logged in. The blocks follow each other without
 * names, so loading must read them in the order in which they were written, after those of the
 * base class.
 */
#include "game/online/velmo_service.h"

#include "framework/service/billing/vf_billing.h"
#include "library/io/log.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/language/language.h"

namespace game {

using library::Bytes;
using library::StreamUtil;

void VelmoService::Connected() {
    VfVelmoService::Connected();
    try {
        if (IsLogin()) Billing().ConnectRegistMarketPurchase();
    } catch (const std::exception& error) { library::Log::Info("Registering purchases", error); }  // the next time
}

void VelmoService::OnLoad(library::InputStream& stream) {
    VfVelmoService::OnLoad(stream);
    // An absent block is loaded as empty bytes, so Load runs in either case.
    friend_.Load(StreamUtil::Read(stream, true).value_or(Bytes()));
    lineup_.Load(StreamUtil::Read(stream, true).value_or(Bytes()));
    // The flag must stand as it did when the data was written, or the reader loses its place in
    // the stream.
    if (Check(FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA)) install_.Load(StreamUtil::Read(stream, true).value_or(Bytes()));
    Billing().ReadDebts(stream);
}

void VelmoService::OnWrite(library::OutputStream& stream) {
    VfVelmoService::OnWrite(stream);
    StreamUtil::Write(stream, friend_.Write(), true);
    StreamUtil::Write(stream, lineup_.Write(), true);
    if (Check(FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA)) StreamUtil::Write(stream, install_.Write(), true);
}

// A game has a block for friends too, with nothing in it.
void VelmoService::OnLoadGame(library::InputStream& stream) {
    VfVelmoService::OnLoadGame(stream);
    // The result is dropped; reading just moves the stream past the block that OnWriteGame puts
    // there.
    StreamUtil::Read(stream, true);
}

void VelmoService::OnWriteGame(library::OutputStream& stream) {
    VfVelmoService::OnWriteGame(stream);
    StreamUtil::Write(stream, Bytes(), true);
}

std::string VelmoText::LT(std::string_view text) { return library::Language::TranslateText(text); }

std::string VelmoText::LT(std::string_view text, std::string_view arg) {
    // Translated before the arguments go in, so that the text looked up still has its "<0>" marks.
    return library::StringUtil::Replace(LT(text), arg);
}

}  // namespace game
