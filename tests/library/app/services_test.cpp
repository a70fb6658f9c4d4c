// What the application object does for others: permissions, procedures on the server, work for later.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "library/app/tasks/handler.h"
#include "library/native/testing/recording_device.h"
#include "tests/library/app/test_application.h"

namespace library {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

class Services : public testing::Test {
protected:
    // The tests install a device for the whole process. Taking it away here, before the members
    // are destroyed, keeps it from reaching the next test.
    ~Services() override { SetDeviceSide(nullptr); }

    // Joins the questions asked since the last call, each followed by a semicolon, and empties the
    // list. Without questions the result is empty.
    std::string TakeQuestions() {
        std::string texts;
        for (const auto& question : std::exchange(app.host.dialogs.questions, {})) texts += question.text + ";";
        return texts;
    }

    TestApplication app;
    IApplication& application = IApplication::GetCurrentApp();
};

TEST_F(Services, AskForPermissions) {
    // One request and what must come of it. An empty answer means that the player is never asked
    // by the system, so the method has to be told by RequestPermission itself.
    struct Case {
        bool has, asks_no_more;  // the device
        std::string answer;      // of the player
        bool wants_help;         // of the method that is told
        std::string told, questions;
    };
    const std::string help = "アプリ情報>権限から権限を許可して頂く必要があります。;";
    // The order matters, because all cases share one application and its preferences. The second
    // case asks although the device would ask no more, as nothing was asked before; the fifth has
    // the same device but no question.
    const Case cases[] = {
        {true, false, "", false, "yes", ""},
        {false, true, "yes", false, "yes", "写真;"},  // the first time it always asks
        {false, false, "no", false, "no", "写真;"},
        {false, false, "no", true, "no", "写真;" + help},
        {false, true, "", false, "no", ""},
        {false, true, "", true, "no", "写真;"},
    };
    const std::string name = "android.permission.WRITE_EXTERNAL_STORAGE";
    for (const Case& test : cases) {
        // A new device for each case, so that no answer or action is left from the one before.
        const auto device = RecordingDevice::Install();
        device->SetAnswer("hasPermission", test.has);
        device->SetAnswer("checkPermissionConfirmAfter", test.asks_no_more);
        std::string told;
        // Sends the device's dialogs to the same list as those of the host, so that TakeQuestions
        // sees both in order.
        device->SetAction("showDialog", [&](const JValues& arguments) -> JValue {
            app.host.dialogs.Ask("", std::get<std::string>(arguments[2]), {});
            return 1;
        });
        application.RequestPermission(IApplication::Permissions::WRITE_EXTERNAL_STORAGE, "写真", false,
                                      [&](bool permitted) {
                                          told = permitted ? "yes" : "no";
                                          // The returned value decides about the further question:
                                          // after a "no", true adds the help text in the fourth
                                          // case and false adds nothing in the third.
                                          return test.wants_help;
                                      });
        if (test.answer == "yes") application.OnPermit(name);
        if (test.answer == "no") application.OnNotPermit(name);
        EXPECT_EQ(told, test.told);
        EXPECT_EQ(TakeQuestions(), test.questions);
    }
    // One for each of the six cases, also for the first, where the permission was there already.
    EXPECT_EQ(app.host.host.preferences->GetInt("REQUEST_WRITE_EXTERNAL_STORAGE"), 6);
}

// Answers when the test says so.
class SlowServer : public engine::OfflineNetwork {
public:
    struct Request : engine::Download {
        // A new request has neither bytes nor an error and so stays pending until a test fills in
        // one of them.
        bool IsDone() const override { return !bytes.empty() || !error.empty(); }
        float Progress() const override { return 0; }
        const std::string& Error() const override { return error; }
        const std::vector<uint8_t>& Bytes() const override { return bytes; }

        std::string error;
        std::vector<uint8_t> bytes;
    };
    std::unique_ptr<engine::Download> Post(const std::string&, const Form& form) override {
        forms.push_back(form);
        auto request = std::make_unique<Request>();
        // Only a borrowed pointer: the caller owns the request, so a test may use it only while
        // the download is still kept.
        requests.push_back(request.get());
        return request;
    }

    std::vector<Form> forms;
    std::vector<Request*> requests;
};

TEST_F(Services, GiveEachProcedureItsOwnReply) {
    // The host takes ownership in the next line; this pointer is kept to reach the forms and
    // requests.
    auto* const server = new SlowServer;
    app.host.host.network.reset(server);
    // The dash stands for no reply yet, which must differ from the empty reply of a failure.
    std::vector<std::string> replies(3, "-");
    for (std::string& reply : replies) {
        // Each callback holds a reference into replies, so the vector must not be resized while
        // requests are pending.
        IApplication::DoProcOnSrv("https://miyako.invalid/user", {"a", "b"}, [&](const std::string& r) { reply = r; });
    }
    EXPECT_THAT(server->forms[0], ElementsAre(Pair("keyword1", "a"), Pair("keyword2", "b")));
    // The second request is answered and the first fails, both before the frame, while the third
    // stays open. A mix-up would put "7" in the wrong place.
    server->requests[1]->bytes = {'7'};
    server->requests[0]->error = "no";
    app.Frame();
    EXPECT_THAT(replies, ElementsAre("", "7", "-"));
    // The third request is still unanswered; after this much time it is given up with an empty
    // reply.
    app.host.clock.Advance(10'000);
    app.Frame();
    EXPECT_THAT(replies, ElementsAre("", "7", ""));
    EXPECT_EQ(IApplication::GetRetOfSrvProc(), "");
}

TEST_F(Services, RunWorkWhenItIsDue) {
    constexpr int64_t LATER = 1'000'000'000;  // more than the frames of this test take
    const int64_t now = app.host.clock.utc_milliseconds;
    std::vector<int> ran;
    Handler& handler = IApplication::GetHandler();
    // The number is copied because the parameter is gone when the work runs; ran is taken by
    // reference and outlives the waiting.
    const auto note = [&](int number) { return [&ran, number] { ran.push_back(number); }; };
    // The numbers give the expected order, and the work is posted in nearly the opposite one, so
    // running it as posted would fail.
    handler.PostDelayed(note(4), 2 * LATER);
    handler.PostDelayed(note(3), LATER);
    handler.PostAtTime(note(1), now - 5);
    handler.Post(note(0));
    const auto wait_for = [&](std::size_t count) {
        // Ends after 5000 rounds at the latest, so that missing work fails the comparison instead
        // of hanging the test.
        for (int i = 0; ran.size() < count && i < 5000; ++i) {
            app.Frame();
            engine::MainThread::WaitForTask(1);
        }
    };
    wait_for(2);
    EXPECT_THAT(ran, ElementsAre(0, 1));
    // Goes past both delays at once, so 3 must come before 4 because it is due earlier, not
    // because a frame lay between them.
    app.host.clock.Advance(3 * LATER);
    // Posted last but due at the old time, before 3 and 4, so it runs first of the three.
    handler.PostAtTime(note(2), now);
    wait_for(5);
    EXPECT_THAT(ran, ElementsAre(0, 1, 2, 3, 4));
}

}  // namespace
}  // namespace library
