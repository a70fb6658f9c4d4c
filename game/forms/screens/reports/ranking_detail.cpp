// Which kinds of buildings have earned the points of each section.
#include "game/data/chip_model.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/map/game_map.h"
#include "library/media/seb.h"

namespace game {

using library::At;
using library::Rect;
using library::Seb;

namespace {

// The sections and their kinds of buildings are flattened into one list, which lets a single
// scrolling list show headings and entries alike.
class RankingDetail final : public Screen {
public:
    RankingDetail() : Screen(TYPE_RANKING_DETAIL) {}

private:
    static constexpr int32_t SHOW_RANKING_H = 7;

    struct Line {
        int32_t exam;
        // The models are pointed to, not copied, so they have to outlive the screen.
        const ChipModel* model;  // null: the heading of the section
        int32_t points;
    };

    // Each heading is followed directly by the kinds of its section, in the order of examList. The
    // points of the heading come from examPoints and are not summed up from the lines below it. A
    // section without buildings still has its heading.
    void OnInit() override {
        const Town::ExamResult result = apdat_->town_->GetExamPoints();
        for (int32_t exam = 0; exam < Town::EXAM_NUM; ++exam) {
            lines_.push_back({exam, nullptr, At(result.examPoints, exam)});
            for (const auto& [model, points] : At(result.examList, exam)) {
                lines_.push_back({exam, &ChipModel::Get(model), points});
            }
        }
    }

    void OnUpdate() override { ScrollOnly(Count(lines_), SHOW_RANKING_H); }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "都審査 - 内訳 -");
        const Rect inside = window.Area;
        Pen(g, Ink::HEADING).Right("施設数", inside.Right() - 50, window.Header.Y, 70);
        Pen(g, Ink::HEADING).Right("点数", inside.Right(), window.Header.Y, 44);
        DrawList(g, window, {.count = Count(lines_), .rows = SHOW_RANKING_H, .top = 9, .pitch = 18, .cursor = false},
                 [&](int32_t row, int32_t y) { DrawLine(g, inside, At(lines_, row), y); });
        DrawHint(g, window, "施設の地価を上げて点数アップ!!");
    }

    void DrawLine(Graphics& g, const Rect& inside, const Line& line, int32_t y) const {
        // The pen is chosen once for the whole line, as the points at the end are written with it
        // for both sorts of line: plain for a building, white with the outline of its section for
        // a heading.
        const Pen pen = line.model ? Pen(g) : Pen(g, Graphics::WHITE).Outlined(At(Town::EXAM_COLORS, line.exam));
        if (line.model) {
            AppDraw::DrawIcon(g, inside.X, y - 3, *line.model);
            pen.Left(line.model->name_, inside.X + 20, y, 80);
            // The number of buildings is read from the map at each draw, while the points stay as
            // they were in OnInit.
            pen.Right(LT("<0>個", apdat_->Map().BuildingsOf(line.model->id_).size()), inside.Right() - 54, y, 26);
        } else {
            enum : int32_t { UPPER_EDGE, BAND, LOWER_EDGE };
            const Seb& colors = R::Ranking::Color();
            // The three strips join without a gap: one pixel at y - 2, twelve from y - 1, one at y
            // + 11. Their 14 pixels fit the pitch of 18 in DrawList, so a change of one has to
            // keep the other in mind.
            g.FillRect(inside.X - 5, y - 2, inside.Width + 10, 1, colors.GetTextureColor(line.exam, UPPER_EDGE));
            g.FillRect(inside.X - 5, y - 1, inside.Width + 10, 12, colors.GetTextureColor(line.exam, BAND));
            g.FillRect(inside.X - 5, y + 11, inside.Width + 10, 1, colors.GetTextureColor(line.exam, LOWER_EDGE));
            pen.Left(At(Town::EXAM_NAMES, line.exam), inside.X, y, 100);
        }
        pen.Right(LT("<0>点", line.points), inside.Right(), y, 48);
    }

    std::vector<Line> lines_;
};

}  // namespace

screens::ScreenPtr screens::MakeRankingDetail() { return std::make_shared<RankingDetail>(); }

}  // namespace game
