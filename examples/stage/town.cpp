// A town that is a component with a picture of its own: streets and houses are its static layer, the people its
// dynamic one. Each of them follows a tree of tasks. Select saves all of them; the next time they come back.
#include <algorithm>
#include <cmath>
#include <vector>

#include "library/app/canvas.h"
#include "library/app/screens/library_form_base.h"
#include "library/app/tasks/task_controller.h"
#include "library/app/forms/ui_component.h"
#include "library/graphics/graphics.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "examples/showroom/palette.h"
#include "examples/stage/stage.h"

namespace stage {

namespace {

using library::Canvas;
using library::Graphics;
using library::Id;
using library::Task;
using library::TaskController;
using showroom::BLUE;
using showroom::GOLD_PALE;
using showroom::INK;
using showroom::NIGHT;
using showroom::PAPER;
using showroom::SAND;
using showroom::SILK;
using showroom::TILE;
using showroom::VERMILION;

constexpr std::string_view OWNER = "stage.Walker";
constexpr Id ID_ROUND{1, OWNER, "ID_ROUND"}, ID_MOVE{2, OWNER, "ID_MOVE"}, ID_REST{3, OWNER, "ID_REST"},
    ID_SING{4, OWNER, "ID_SING"};
constexpr float STREET = 44;

class Walker {
public:
    explicit Walker(int32_t number)
        : x_(STREET * static_cast<float>(1 + number % 6)),
          y_(STREET * static_cast<float>(1 + number / 6)),
          tasks_([this](TaskController&, Task& task, bool& finish) { return DoTask(task, finish); }) {
        tasks_.Add(ID_ROUND, std::vector{number});
    }

    void Update() { tasks_.Update(); }

    void Draw(Graphics& g) const {
        g.FillRect(std::floor(x_) - 4, std::floor(y_) - 14, 8, 12, INK);
        g.FillRect(std::floor(x_) - 3, std::floor(y_) - 13, 6, 4, SILK);
        g.FillRect(std::floor(x_) - 3, std::floor(y_) - 9, 6, 6, is_resting_ ? BLUE : VERMILION);
        if (sings_) g.DrawString("♪", x_ + 6, y_ - 24, Graphics::ANCHOR_DEFAULT, INK);
    }

    void Serialize(library::OutputStream& stream) const {
        library::StreamUtil::WriteFloat(stream, x_);
        library::StreamUtil::WriteFloat(stream, y_);
        tasks_.Serialize(stream);
    }
    void Deserialize(library::InputStream& stream) {
        x_ = library::StreamUtil::ReadFloat(stream);
        y_ = library::StreamUtil::ReadFloat(stream);
        tasks_.Clear();
        tasks_.Deserialize(stream);
    }

private:
    bool DoTask(Task& task, bool& finish) {
        if (task.Id == ID_ROUND) {
            GoRound(task[0]);
            finish = true;
        } else if (task.Id == ID_MOVE) {
            const float dx = task.F[0] - x_, dy = task.F[1] - y_, way = std::hypot(dx, dy);
            finish = way <= 2;
            if (!finish) x_ += 2 * dx / way, y_ += 2 * dy / way;
        } else if (task.Id == ID_REST) {
            is_resting_ = task.FrameChecker.Check(task[0]);
            finish = !is_resting_;
        } else if (task.Id == ID_SING) {
            sings_ = task.FrameChecker.Check(20);
            finish = !sings_;
        }
        return true;
    }

    // To the next three corners and back, with a song on the way.
    void GoRound(int32_t number) {
        const float side = number % 2 == 0 ? STREET : -STREET;
        for (const auto& [dx, dy] : {std::pair{side, 0.0f}, {side, STREET}, {0.0f, STREET}, {0.0f, 0.0f}}) {
            tasks_.Add(ID_MOVE, std::vector<int32_t>{}, std::vector<int64_t>{}, std::vector{x_ + dx, y_ + dy});
            tasks_.BeginChilds();
            if (dx == side && dy == STREET) tasks_.Add(ID_SING);
            tasks_.EndChilds();
            tasks_.Add(ID_REST, std::vector{5 + number});
        }
        tasks_.Add(ID_ROUND, std::vector{number});
    }

    float x_, y_;
    bool is_resting_ = false, sings_ = false;
    TaskController tasks_;
};

class TownComponent : public library::UIComponent {
public:
    TownComponent() : UIComponent("town") {
        SetEnable(true);
        SetSize({426, 240});
        SetBackColor(SAND);
        Offscreen().SetEnable(true);
        for (int32_t i = 0; i < 18; ++i) walkers_.push_back(std::make_unique<Walker>(i));
    }
    const char* ClassName() const override { return "TownComponent"; }

    void SaveOrLoad() {
        if (save_.empty()) {
            library::ByteArrayOutputStream stream;
            for (const auto& walker : walkers_) walker->Serialize(stream);
            save_ = stream.ToByteArray();
        } else {
            library::ByteArrayInputStream stream{std::span<const uint8_t>(save_)};
            for (const auto& walker : walkers_) walker->Deserialize(stream);
            save_.clear();
        }
    }
    std::string Describe() const {
        return "背景 " + std::to_string(statics_) + "回  人 " + std::to_string(dynamics_) + "回  " +
               (save_.empty() ? "決定で記録" : std::to_string(save_.size()) + "字 決定で戻す");
    }

protected:
    void OnUpdate() override {
        for (const auto& walker : walkers_) walker->Update();
    }
    void OnDraw(Graphics& g, float x, float y, float, float) override { g.DrawImage(Offscreen().Image().get(), x, y); }
    void OnStaticRender(Graphics& g, library::Offscreen&) override {
        ++statics_;
        for (int32_t i = 0; i < 60; ++i) {
            const float x = STREET * static_cast<float>(i % 10) + 6, y = STREET * static_cast<float>(i / 10) + 4;
            g.FillRect(x, y, 32, 26, INK);
            g.FillRect(x + 1, y + 1, 30, 14, i % 3 ? TILE : VERMILION);
            g.FillRect(x + 1, y + 16, 30, 9, PAPER);
        }
    }
    void OnDynamicRender(Graphics& g, library::Offscreen&) override {
        ++dynamics_;
        g.SetDepth(10);
        for (const auto& walker : walkers_) walker->Draw(g);
    }

private:
    std::vector<std::unique_ptr<Walker>> walkers_;
    library::Bytes save_;
    int32_t statics_ = 0, dynamics_ = 0;
};

// Lies above all forms.
class SignComponent : public library::UIComponent {
public:
    explicit SignComponent(const TownComponent& town) : UIComponent("sign"), town_(town) {
        SetPosition(10, 212, 260, 18);
        SetAlpha(220);
    }
    const char* ClassName() const override { return "SignComponent"; }

protected:
    void OnDraw(Graphics& g, float x, float y, float width, float height) override {
        g.FillRect(x, y, width, height, NIGHT);
        g.DrawString(town_.Describe(), x + 6, y + 3, Graphics::ANCHOR_DEFAULT, GOLD_PALE);
    }

private:
    const TownComponent& town_;
};

class TownForm : public library::LibraryFormBase {
public:
    TownForm() : LibraryFormBase(2) {}
    const char* ClassName() const override { return "TownForm"; }

    bool Init() override {
        LibraryFormBase::Init();
        SetSoftLabel("", "戻る");
        town_ = AddComponent(std::make_shared<TownComponent>());
        AddComponent(std::make_shared<SignComponent>(*town_), library::DisplayModes::Float);
        return true;
    }
    bool Update() override {
        UpdateComponents();
        if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) town_->SaveOrLoad();
        return !IsPushSoftLabel("戻る", 0) || Pop();
    }
    void Draw(Graphics& g) override { DrawComponents(g); }

private:
    std::shared_ptr<TownComponent> town_;
};

}  // namespace

std::shared_ptr<library::FormBase> MakeTown() { return std::make_shared<TownForm>(); }

}  // namespace stage
