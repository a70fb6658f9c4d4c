// A request, and taking it on. Investments run side by side; of all others the player pursues one at a time.
#include <algorithm>
#include <utility>

#include "framework/script/script_data.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/quest_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/requests/quest_card.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/data_pack.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

using library::At;
using library::Deref;
using library::Rect;

namespace {

// Shows one of a list of requests and takes the player's decision on it. Each frame OnUpdate turns
// pages first and then acts on the request now shown; TakeOn sends it by type to Invest, Invite,
// Fight or Challenge. S::ChallengeQuest holds the id of the one pursued, -1 for none, and
// PayAndStart leaves it alone for investments. Questions run their callbacks later, with `this`
// and a reference to the QuestData, so the requests have to outlive the page. DrawFooter tests the
// same cases in the same order as OnUpdate and has to change along with it.
class QuestPage final : public Screen {
public:
    // The pointers are borrowed, and `page` has to be an index into `quests`. An empty `onTurn` is
    // allowed.
    QuestPage(std::vector<QuestData*> quests, int32_t page, std::function<void(int32_t)> onTurn)
        : Screen(TYPE_QUEST), quests_(std::move(quests)), on_turn_(std::move(onTurn)) {
        // Assigned in the body because the member belongs to the base class, which an initializer
        // list cannot reach.
        page_ = page;
    }

private:
    QuestData& Quest() const { return *At(quests_, page_); }
    static bool IsPursuingAny() { return S::ChallengeQuest != -1; }
    // Kept at zero when more run than the maximum allows: a maximum of 2 with 3 running gives 0,
    // not -1, which would get past the test for 0 in Invest.
    int32_t CountFreeInvestments() const { return std::max(apdat_->GetInvestMax() - apdat_->GetInvestNum(), 0); }

    // --- What the player can do ---------------------------------------------------------------------------------

    void OnUpdate() override {
        // The flag is cleared as it is read, so the question comes once; returning at once keeps
        // this frame from also turning the page or deciding.
        if (std::exchange(is_explained_, false)) return RequestBarrier(Quest());
        // An empty std::function throws when it is called, hence the test.
        if (TurnPage(Count(quests_)) && on_turn_) on_turn_(page_);
        if (!Decided()) return;
        // Fetched after the page may have turned, so the decision falls on the request now in
        // view.
        QuestData& quest = Quest();
        const bool is_special = quest.type_ == QuestData::Types::Special;
        // Tested before the state: a special request whose condition is met is completed even
        // while it is running, rather than offered for cancelling.
        if (is_special && IsQuestMet(quest)) {
            quest.Complete();
            Pop(RESULT_DONE);
        } else if (is_special && quest.state_ == QuestData::STATE_CHALLENGE) {
            GiveUp(quest);
        } else if (quest.state_ == QuestData::STATE_FINDED) {
            // A running request of another type reaches none of the branches, so deciding on it
            // does nothing.
            TakeOn(quest);
        }
    }

    void TakeOn(QuestData& quest) {
        // Ahead of the test for a pursued request, since an investment may start beside one.
        if (quest.type_ == QuestData::Types::Invest) return Invest(quest);
        if (IsPursuingAny()) return;
        if (quest.type_ == QuestData::Types::Invite) return Invite(quest);
        if (quest.type_ == QuestData::Types::Battle) return Fight(quest);
        Challenge(quest);
    }

    bool CanPay(const QuestData& quest, std::string_view refusal) {
        if (apdat_->CheckMoney(quest.GetCost())) return true;
        apdat_->LackMoney(quest.GetCost(), std::string(refusal));
        return false;
    }

    void PayAndStart(QuestData& quest) {
        // A cost of -1 stands for no price, and then nothing is taken.
        if (const int32_t cost = quest.GetCost(); cost != -1) apdat_->SubMoney(cost, AppData::REPORT_QUEST);
        // Asked before the id is set and the request starts, so the answer is still that of the
        // moment before. With a panel already showing, its frame count runs on.
        if (apdat_->GetShowChallengeQuestId() == -1) S::ChallengeQuestFrame = 0;  // the play screen's panel slides in
        if (quest.type_ != QuestData::Types::Invest) S::ChallengeQuest = quest.id_;
        quest.Start();
        apdat_->PlaySe(R::Sound::SE_HEAL);
    }

    void Invest(QuestData& quest) {
        // A full set of investments is reported before a lack of money. Both are checked ahead of
        // the question, and the money goes only on assent.
        if (CountFreeInvestments() == 0) return Refuse("これ以上同時に投資は出来ません");
        if (!CanPay(quest, "費用が足りません")) return;
        Confirm(LT("『<0>』計画へ<br><1>を投資します", Words(quest.GetName(), YEN(quest.GetCost()))), [this, &quest] {
            PayAndStart(quest);
            const Character* const target = quest.GetConditionTarget<Character>();
            // The speaker is set before the script or event runs. It is the character the
            // condition is about, or the client when the condition has no such target.
            S::TalkChara = target ? target->id_ : quest.client_;
            // The request's own script takes the place of the common start event.
            if (!framework::ScriptData::CheckEmpty(quest.executeScript_)) {
                apdat_->ExecuteScript(quest.executeScript_);
            } else {
                apdat_->ExecEvent(quest.client_ == Character::ID_ADVISOR ? EventData::ID_INVEST_START_ADVISOR
                                                                         : EventData::ID_INVEST_START);
            }
            Pop();  // the list stays, for the next one
        });
    }

    // It begins, and is paid for, when the player has chosen the inn.
    void Invite(QuestData& quest) {
        if (apdat_->Map().GetInnList().empty()) return Tell("泊まれる宿がありません");
        // Only checks the purse; nothing is subtracted here.
        if (!CanPay(quest, "費用が不足しています")) return;
        apdat_->frmGame_->GuideMode(quest);
        ReturnToTown();
        // The target has to be a character here; there is no falling back on the client as in
        // Invest.
        apdat_->ExecEvent(EventData::ID_INVITE_INN_SELECT, Deref(quest.GetConditionTarget<Character>()).name_);
    }

    void Fight(QuestData& quest) {
        if (const auto reason = apdat_->DoCheckBattleMode(&quest, nullptr)) return Tell(*reason);
        // When the explanation runs, the raid waits: the page stays open and its next OnUpdate
        // asks the question. Otherwise the flag below decides whether to ask at all.
        if (apdat_->TryExecEvent(EventData::ID_MYSTERY_EXPLAIN, {}, {quest.id_})) {
            apdat_->World().SetBlur(false);
            is_explained_ = true;
        } else {
            apdat_->Check(SaveData::FLAG_ONMYOJI) ? StartRaid(quest) : RequestBarrier(quest);
        }
    }

    void RequestBarrier(QuestData& quest) {
        // Any answer but YES leaves the page by OnBack.
        Push("依頼を開始しますか？", YES_NO,
             [this, &quest](VfFormBase& question) { question.result_ == YES ? StartRaid(quest) : OnBack(); });
    }

    void StartRaid(QuestData& quest) {
        // Does without PayAndStart, so a raid takes no money, and sets the pursued id itself.
        quest.Start();
        S::ChallengeQuest = quest.id_;
        apdat_->StartBattleMode(&quest, nullptr, /*test=*/false);
        Pop(RESULT_DONE);
    }

    void Challenge(QuestData& quest) {
        if (!CanPay(quest, "費用が足りません")) return;
        Confirm("この依頼に挑戦しますか？", [this, &quest] {
            PayAndStart(quest);
            LetClientSpeak(quest, EventData::ID_QUEST_START);
        });
    }

    void GiveUp(QuestData& quest) {
        Confirm("依頼をキャンセルします", [this, &quest] {
            apdat_->NoteDeed();
            quest.Cancel(/*popup=*/false);
            LetClientSpeak(quest, EventData::ID_QUEST_CANCEL);
        });
    }

    // Shared by starting and cancelling. The client becomes the speaker before the event runs, and
    // the page closes with RESULT_DONE.
    void LetClientSpeak(const QuestData& quest, int32_t event) {
        S::TalkChara = quest.client_;
        apdat_->ExecEvent(event, quest.GetName());
        Pop(RESULT_DONE);
    }

    // --- Drawing ------------------------------------------------------------------------------------------------

    void OnDraw(Graphics& g) override {
        QuestData& quest = Quest();
        const WindowInfo window = DrawWindow(g, "要望書", {.taller = -20, .header = 40, .pages = Count(quests_)});
        const Rect box = window.Box, inside = window.Area;
        DrawQuestPicture(g, quest, {box.X + 7, box.Y - 50, 40, 45}, 2);
        // The head lies above the box: 50 high from box.Y - 56, it ends 6 above the box's edge.
        DrawHead(g, {box.X + 64, box.Y - 56, box.Width - 68, 50});
        DrawFooter(g, window);
        DrawNewMark(g, quest, box.X - 4, box.Y - 58);

        const FontScope font(g, SMALL_FONT);
        Pen(g, Ink::BODY).Paragraph(quest.GetExplain(), {inside.X, inside.Y - 2, inside.Width, 42}, anchor::LEFT);
        // With no character for the client's id, both name and face are left out.
        if (const Character* const client = Character::FromId(quest.client_)) {
            // The name ends at 22 from the right edge; DrawFace clips from 20 to 0, which leaves a
            // gap of 2.
            Pen(g, Ink::BODY).Right(client->name_, inside.Right() - 22, inside.Bottom() - 8, 120);
            DrawFace(g, *client, inside.Right() - 18, inside.Bottom() - 13);
        }
    }

    // Its name, and two lines of what it takes and gives.
    void DrawHead(Graphics& g, const Rect& head) const {
        constexpr int32_t LABEL = 36;
        const QuestData& quest = Quest();
        const int32_t star = quest.Check(QuestData::FLAG_IMPORTANT) ? 18 : 0;
        // The name moves right by half the star's room so that both are centred together. With a
        // width of 60 it spans -21 to 39 about the centre, and the star starts at -39.
        const int32_t width =
            Pen(g, Ink::BODY).Center(quest.GetName(), head.Center().X + star / 2, head.Y, head.Width - star);
        if (star > 0) DrawSprite(g, R::Game::QuestStar(), head.Center().X - (width + star) / 2, head.Y - 1, 1);
        g.FillRect(head.X, head.Y + 17, head.Width, 1, Rgb(0, 0, 0, 64));

        const FontScope font(g, SMALL_FONT);
        const Pen label(g, Ink::HEADING), value(g, Ink::BODY);
        const int32_t x = head.X + LABEL, room = head.Width - LABEL, first = head.Y + 23, second = head.Y + 38;
        const bool is_investment = quest.type_ == QuestData::Types::Invest;
        const bool is_running = is_investment && quest.state_ == QuestData::STATE_CHALLENGE;
        label.Left(is_investment ? "費用" : "条件", head.X, first, LABEL - 2);
        // Red only before the start: a running investment has been paid for already.
        const bool is_lacking = is_investment && !is_running && !apdat_->CheckMoney(quest.GetCost());
        Pen(g, is_lacking ? Ink::LACKING : Ink::BODY)
            .Left(is_investment ? YEN(quest.GetCost()) : quest.GetConditionText(), x, first, room);
        label.Left(is_running ? "あと" : "報酬", head.X, second, LABEL - 2);
        if (!is_investment) return DrawReward(g, x, second, room);
        value.Left(is_running ? GetRestText(quest) : quest.GetRewardText(true), x, second, room);
    }

    // Goods have their picture; money needs no name beside it.
    void DrawReward(Graphics& g, int32_t x, int32_t y, int32_t room) const {
        constexpr int32_t ICON = 20;
        const QuestData& quest = Quest();
        std::string text = quest.GetRewardText(true);
        // A reward text of the request's own rules out the icon, even if there is an item.
        if (const auto goods = quest.rewardText_.empty() ? quest.GetRewardItem() : nullptr) {
            const ItemData* const item = goods->Get<ItemData>();
            if (item && item->id_ == ItemData::ID_MONEY) text = item->GetNumText(quest.rewardNum_);
            AppDraw::DrawIcon(g, x, y - 3, *goods);
            x += ICON;
            // The room shrinks by as much as the text moves, so its right edge stays where it was.
            room -= ICON;
        }
        Pen(g, Ink::BODY).Left(text, x, y, room);
    }

    static std::string GetRestText(const QuestData& quest) {
        bool is_complete = false;
        const int32_t progress = quest.GetProgress(is_complete);
        // Progress counts up to 100 and the rest is shown: 35 gives "65%". Once complete, the
        // request's own progress text is used.
        return is_complete ? quest.GetProgressText() : std::to_string(100 - progress) + "%";
    }

    void DrawFooter(Graphics& g, const WindowInfo& window) const {
        const QuestData& quest = Quest();
        const bool is_special = quest.type_ == QuestData::Types::Special;
        if (is_special && IsQuestMet(quest)) {
            DrawMetMark(g, window.Box.Right, window.Footer.Y + 2);
            DrawCommand(g, window, "達成する");
        } else if (quest.state_ == QuestData::STATE_CHALLENGE) {
            is_special ? DrawCommand(g, window, "キャンセルする") : DrawHint(g, window, "依頼を実行中です");
        } else if (quest.state_ != QuestData::STATE_FINDED) {
            return;
        } else if (quest.type_ == QuestData::Types::Invest) {
            Pen(g, Ink::HEADING)
                .Left(LT("あと <co=30,30,30><0>件</co>可能", CountFreeInvestments()), window.Box.Left + 4,
                      window.Footer.Y, 95);
            g.SetColor(Graphics::BLACK);
            window.DrawCommand("投資する", {window.Box.Right - 52, window.Footer.Y},
                               {.margin = 8, .touch = GameView::VALUE_DUMMY});
        } else {
            // TakeOn refuses silently while another is pursued, so the hint here is what tells the
            // player why.
            IsPursuingAny() ? DrawHint(g, window, "他の依頼を挑戦中です") : DrawCommand(g, window, "挑戦する");
        }
    }

    const std::vector<QuestData*> quests_;
    const std::function<void(int32_t)> on_turn_;
    bool is_explained_ = false;  // the first raid has just been: its question follows
};

}  // namespace

screens::ScreenPtr screens::MakeQuest(std::vector<QuestData*> quests, int32_t page,
                                      std::function<void(int32_t page)> onTurn) {
    return std::make_shared<QuestPage>(std::move(quests), page, std::move(onTurn));
}

}  // namespace game
