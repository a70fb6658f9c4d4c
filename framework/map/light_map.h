// The light on a map: an ambient colour, and lamps that shine on the corners of the cells unless a wall is between.
//
//     light.BeginUpdate(dusk);
//     light.AddBorderLines(walls);  // before the lamps that they shade
//     light.AddPointLight(lamp, 0xFFB060, 60);
//     light.EndUpdate();  // the cells have their colours
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "library/types/color.h"
#include "library/types/geometry/rect.h"
#include "library/types/grid.h"

namespace framework {

class VfMap;

class LightMap {
public:
    // A colour while light is added up: its channels may pass 255.
    struct ColorElement {
        int32_t a = 0, r = 0, g = 0, b = 0;

        void Set(int32_t red, int32_t green, int32_t blue, int32_t alpha = 255) { *this = {alpha, red, green, blue}; }
        void Set(const ColorElement& color) { *this = color; }
        void Add(int32_t red, int32_t green, int32_t blue) { Set(r + red, g + green, b + blue); }
        void Add(int32_t red, int32_t green, int32_t blue, int32_t alpha) {
            Set(r + red, g + green, b + blue, a + alpha);
        }
        int32_t GetArgbColor();  // holds the channels within 0 to 255 from now on
        std::string ToString() const;
    };

    explicit LightMap(VfMap& map) : map_(&map) {}

    void BeginUpdate(int32_t defaultSurfaceColor);
    // Of some cells. The corners along their right and lower side keep the light of the update before.
    void BeginUpdate(const library::Rect& area, int32_t defaultSurfaceColor);
    void EndUpdate();

    // [yi][xi], while an update is open.
    library::Grid<ColorElement>& UpdatingSurfaceColor();
    library::Grid<ColorElement>& UpdatingPointColor();

    void SetSurfaceColor(int32_t xi, int32_t yi, int32_t r, int32_t g, int32_t b);
    void SetSurfaceColor(int32_t xi, int32_t yi, library::Color color);
    void SetPointColor(int32_t xi, int32_t yi, int32_t r, int32_t g, int32_t b);  // the four corners of the cell
    void SetPointColor(int32_t xi, int32_t yi, library::Color color);

    // In pixels of the world.
    void AddBorderLine(library::Point p1, library::Point p2);
    void AddBorderLines(std::span<const int32_t> models);  // the borders of the cells with these models
    void AddPointLight(library::Point pos, library::Color color, int32_t radius);
    void AddPointLight(library::Point pos, int32_t r, int32_t g, int32_t b, int32_t radius);

private:
    void CheckOpen() const;
    void AddBorderRuns(std::span<const int32_t> models, int32_t side, int32_t line, int32_t first, int32_t last);
    bool IsShaded(library::Point corner, library::Point light) const;

    VfMap* map_;
    bool beginUpdate_ = false;
    library::Rect updateArea_;
    library::Grid<ColorElement> surfaceBuffer_;  // by cell
    library::Grid<ColorElement> pointBuffer_;    // by the upper corner of each cell
    library::Color defaultColor_;
    std::vector<std::array<library::Point, 2>> borderLines_;
};

}  // namespace framework
