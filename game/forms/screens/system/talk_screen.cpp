// Somebody speaks. The talk engine does all of it.
#include <utility>

#include "game/data/talk_data.h"
#include "game/forms/parts/engines/talk_form_engine.h"
#include "game/forms/screens/shared/screen.h"
#include "game/people/human.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"

namespace game {

namespace {

// The engine is made and handed to the base by SetEngine. The member keeps a reference of its
// exact type, so the functions below can fill it in without a cast.
class TalkScreen final : public Screen {
public:
    TalkScreen() : Screen(TYPE_TALK), engine(SetEngine(std::make_shared<TalkFormEngine>())) {}

    TalkFormEngine& engine;
};

}  // namespace

SubForm::Ptr SubForm::MakeTalk(int32_t charaId, const std::string& text, const std::string& arg) {
    return MakeTalkForm(charaId, {text}, arg);
}

SubForm::Ptr SubForm::MakeTalkForm(int32_t charaId, std::vector<std::string> textList, const std::string& arg) {
    TalkData speaker;
    // Only the id is set here. The otherwise empty TalkData serves to turn it into what GetChara
    // returns.
    speaker.chara_ = charaId;
    const auto screen = std::make_shared<TalkScreen>();
    screen->engine.SetText(speaker.GetChara(), std::move(textList), arg);
    return screen;
}

SubForm::Ptr SubForm::MakeTalkForm(const TalkData& talk, const std::string& arg) {
    const auto screen = std::make_shared<TalkScreen>();
    screen->engine.SetText(talk, arg);
    return screen;
}

void screens::ShowTalk(const TalkData& talk, const std::string& args, Human* walker, TalkMode mode) {
    const SubForm::Ptr screen = SubForm::MakeTalkForm(talk, args);
    auto& engine = screen->GetEngine<TalkFormEngine>();
    // The mode and the walker go in before Push, so the engine has both by the time the screen is
    // on the stack.
    engine.mode_ = mode;
    // The walker must already be owned by a shared_ptr, or shared_from_this throws. Without a
    // walker, human_ stays as it was.
    if (walker) engine.human_ = std::static_pointer_cast<Human>(walker->shared_from_this());
    AppData::GetInstance().Push(screen);
}

}  // namespace game
