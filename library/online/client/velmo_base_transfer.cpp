// Whole saves on their way to the maker's support, from there, or to another device.
#include <algorithm>

#include "library/app/forms/ui_exception.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/string_util.h"
#include "library/io/system/jsystem.h"
#include "library/io/system/progress.h"
#include "library/native/velmo_plugin.h"
#include "library/online/client/velmo_base.h"
#include "library/online/service_settings.h"
#include "library/online/transport/http.h"
#include "library/types/jcalendar.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"
#include "library/types/text/jlocale.h"
#include "library/types/text/url_encoder.h"

namespace library {

namespace {

constexpr std::size_t TRANSFER_PIECE = 1 << 20, LARGEST_TRANSFER = 64 << 20;  // bytes

std::string TransferUrl() { return VelmoBase::URL_SP() + "&ver=" + std::to_string(Config::APPLI_VERSION); }

std::string DeviceModel() {
    if (Config::NEXA_EDITOR) return "Editor";
    return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID ? VelmoPlugin::GetModel() : "iOS";
}

std::string DescribeForSupport(const std::exception_ptr& error) {
    std::string text = "error=";
    if (std::string script = Http::GetErrorUrl(); !script.empty()) {
        script = script.substr(0, script.find('?'));
        script = script.substr(script.rfind('/') + 1);
        text += script.substr(0, script.rfind('.')) + "," + std::to_string(Http::GetErrorCode()) + "\n";
    }
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& failure) {
        text += Log::GetThrowableText(failure);
        if (const auto* lost = dynamic_cast<const ConnectionException*>(&failure))
            text += "," + std::to_string(lost->GetStatus());
        if (const auto* wrong = dynamic_cast<const UIException*>(&failure))
            text += "," + std::to_string(wrong->GetStatus());
    }
    return text + "\n";
}

std::string UploadName(std::string name) {
    std::erase_if(name, [](char c) { return c == '\b' || c == '\r' || c == '\n' || c == '\t'; });
    name = std::string(Trim(name));
    return JCalendar::Format(JSystem::CurrentTimeMillis(), "([YYYY].[MM].[DD]_[HH].[mm].[ss])") +
           (name.empty() ? "" : URLEncoder::Encode(" " + name));
}

// None: nothing is stored there.
std::optional<std::size_t> AskStoredSize(const std::string& url) {
    constexpr std::string_view NOTHING_STORED = "-200";
    const std::string reply = ReplyText(Http::Connect(url + "&size=1", std::nullopt, Reply::Raw).front());
    if (reply.starts_with("NG")) {
        const std::vector<std::string> lines = StringUtil::Split(reply, "\n");
        if (lines.size() > 1 && lines[1] == NOTHING_STORED) return std::nullopt;
        throw IoError("the save was refused");
    }
    const auto size = static_cast<std::size_t>(JLong::ParseLong(Trim(reply)));
    if (size > LARGEST_TRANSFER) throw IoError("a save of " + reply + " bytes");
    return size;
}

int32_t AskMigration(const char* mode, const std::string& pw) {
    if (VelmoBase::OfflineMode) return VelmoBase::MIGRATION_NONE;
    const Bytes reply =
        VelmoBase::Connect("migration.php" + VelmoBase::MakeQuery("mode", mode) + VelmoBase::MakeQuery("pw", pw));
    return JInteger::ParseInt(Trim(ReplyText(reply)));
}

}  // namespace

std::string VelmoBase::URL_SP() {
    const ServiceSettings& settings = ServiceSettings::Get();
    return settings.transfer + settings.transfer_path +
           (ServiceSettings::IsDevelopmentRun() ? "/save_debug.php" : "/save.php") +
           "?pid=" + std::to_string(Config::PID);
}

bool VelmoBase::HasSupport() const { return !ServiceSettings::Get().transfer.empty(); }

std::vector<VelmoBase::SpTask> VelmoBase::MakeSendDataTask(std::span<const uint8_t> data,
                                                           const std::string& information,
                                                           const std::exception_ptr& error) const {
    std::string report =
        "dev=" + Config::GetPlatform() + "[" + DeviceModel() + "]\nver=" + std::to_string(Config::APPLI_VERSION) + "\n";
    if (CheckUserId()) report += "userid=" + GetUserId() + "\n";
    report += "locale=" + JLocale::GetDefault().ToString() + "\n" + information;
    if (!report.ends_with('\n')) report += '\n';
    if (error) report += DescribeForSupport(error);

    std::vector<SpTask> tasks = {{"info", ToBytes(report), 0}};
    for (int32_t position = 0; !data.empty(); ++position) {
        const std::span<const uint8_t> piece = data.first(std::min(data.size(), TRANSFER_PIECE));
        tasks.push_back({"save", Bytes(piece.begin(), piece.end()), position});
        data = data.subspan(piece.size());
    }
    return tasks;
}

void VelmoBase::SpOut(Progress& progress, std::span<const uint8_t> data, const std::string& name,
                      const std::string& information, const std::exception_ptr& error) {
    progress.SetValue(0);
    const std::string url = TransferUrl() + (error ? "&err=1" : "") + "&pkg=" + PackageName();
    const std::string title = UploadName(name);
    const std::vector<SpTask> tasks = MakeSendDataTask(data, "pkg=" + PackageName() + "\n" + information, error);
    for (std::size_t sent = 0; const SpTask& task : tasks) {
        Http::Connect(url + "&file=" + task.File + "&index=" + std::to_string(task.Position) + "&name=" + title,
                      task.Data, Reply::Checked);
        progress.SetValue(static_cast<int32_t>(++sent * 100 / tasks.size()));
    }
}

Bytes VelmoBase::SpIn(Progress& progress, const std::string& code) {
    progress.SetValue(0);
    const std::string file = code.empty() ? "save.bin" : URLEncoder::Encode(code + ".bin");
    const std::string url = TransferUrl() + "&load=" + file;
    const std::optional<std::size_t> size = AskStoredSize(url);
    if (size == 0) SpDelete(code);
    if (!size) return {};
    Bytes data;
    while (data.size() < *size) {
        const std::size_t length = std::min(*size - data.size(), TRANSFER_PIECE);
        const Bytes piece =
            Http::Connect(url + "&pos=" + std::to_string(data.size()) + "&len=" + std::to_string(length), std::nullopt,
                          Reply::Raw)
                .front();
        if (piece.size() != length) throw IoError("a piece of the save was refused or cut off");
        data.insert(data.end(), piece.begin(), piece.end());
        progress.SetValue(static_cast<int32_t>(data.size() * 100 / *size));
    }
    return data;
}

void VelmoBase::SpDelete(const std::string& code) {
    if (code.empty() || Config::DEBUG) return;
    try {
        Http::Connect(TransferUrl() + "&delete=" + URLEncoder::Encode(code + ".bin"), std::nullopt, Reply::Checked);
    } catch (const std::exception& error) { Log::Info("Deleting the stored save", error); }
}

std::optional<std::string> VelmoBase::ConnectMigrationStart(const Bytes& data) {
    if (OfflineMode) return std::nullopt;
    return ReplyText(Connect("migration.php" + MakeQuery("mode", "start"), data));
}

Body VelmoBase::ConnectMigrationRead(const std::string& pw) {
    if (OfflineMode) return std::nullopt;
    return Expand(Connect("migration.php" + MakeQuery("mode", "read") + MakeQuery("pw", pw)));
}

int64_t VelmoBase::ConnectMigrationCheck(const std::string& pw, int64_t backUserid) {
    if (OfflineMode) return -1;
    const Bytes reply = Connect("migration.php" + MakeQuery("mode", "check") + MakeQuery("pw", pw) +
                                MakeQuery("back_userid", backUserid));
    try {
        const int64_t number = JLong::ParseLong(Trim(ReplyText(reply)));
        return number < 1 ? -1 : number;
    } catch (const Error&) { return -1; }
}

int32_t VelmoBase::ConnectMigrationComplete(const std::string& pw) { return AskMigration("complete", pw); }
int32_t VelmoBase::ConnectMigrationCancel(const std::string& pw) { return AskMigration("cancel", pw); }
int32_t VelmoBase::ConnectMigrationState(const std::string& pw) { return AskMigration("state", pw); }

}  // namespace library
