#include "tools/art/export/layers.h"

#include <filesystem>
#include <fstream>

#include "tools/art/base/png.h"
#include "tools/art/people/beasts.h"
#include "tools/art/people/cast.h"

namespace art {
namespace {

constexpr std::string_view LAYER_NAMES[] = {"hair_behind", "pack", "clothes", "tool", "other", "chest",
                                            "head",        "eyes", "mouth",   "hat",  "load",  "around"};
constexpr std::string_view POSE_NAMES[] = {"stand", "walk", "sit", "work", "wave", "laugh", "ride", "sleep"};
constexpr std::string_view HANDS_NAMES[] = {"free", "near", "far", "both", "up"};
constexpr std::string_view FACING_NAMES[] = {"right", "left", "down", "up"};
constexpr std::string_view BUILD_NAMES[] = {"tall", "small", "child", "big"};
constexpr CellSize MOUNT_CELL{64, 56, {32, 42}};

Layer SheetLayer(Layer l) { return l == Layer::Eyes || l == Layer::Mouth || l == Layer::Fall ? Layer::Head : l; }

int MomentColumn(Moment m) {
    if (m.pose == Pose::Sit || m.pose == Pose::Ride) m.hands = m.hands == Hands::Free ? Hands::Free : Hands::Near;
    else if (m.pose != Pose::Stand && m.pose != Pose::Walk) m.hands = Hands::Free;
    for (int i = 0; i < int(Moments().size()); ++i)
        if (const Moment& other = Moments()[std::size_t(i)];
            other.pose == m.pose && other.frame == m.frame && other.hands == m.hands)
            return i;
    return 0;
}

std::vector<Picture> RowOf(const Look& look, Layer layer, Facing facing) {
    std::vector<Picture> row;
    const Moment stand{.facing = facing}, laugh{Pose::Laugh, 0, facing}, sleep{Pose::Sleep, 0, facing};
    if (layer == Layer::Clothes)
        for (Moment m : Moments()) {
            m.facing = facing;
            row.push_back(DrawLayer(look, layer, m));
        }
    else if (layer == Layer::Tool || layer == Layer::Other)
        for (int turns : {0, 1, 3}) row.push_back(DrawLayer(look, layer, {Pose::Work, turns ? 1 : 0, facing}, turns));
    else if (layer != Layer::Head) row.push_back(DrawLayer(look, layer, stand));
    else if (!IsFront(facing)) row.push_back(DrawLayer(look, layer, stand));
    else
        row = {DrawLayer(look, layer, stand),       DrawLayer(look, Layer::Mouth, laugh),
               DrawLayer(look, Layer::Eyes, stand), DrawLayer(look, Layer::Eyes, laugh),
               DrawLayer(look, Layer::Eyes, sleep), DrawLayer(look, Layer::Fall, stand)};
    return row;
}

Rect CellAt(const CellSize& size, int column, int row) { return {column * size.w, row * size.h, size.w, size.h}; }

}  // namespace

CellSize CellOf(Layer layer) {
    switch (SheetLayer(layer)) {
    case Layer::Head:
    case Layer::Hat: return {32, 32, {16, 32}};
    case Layer::Clothes: return {40, 40, {20, 36}};
    case Layer::Tool:
    case Layer::Other: return {48, 48, {24, 24}};
    default: return {48, 48, {24, 40}};
    }
}

std::span<const Moment> Moments() {
    static const std::vector<Moment> all = [] {
        std::vector<Moment> list;
        for (Hands hands : {Hands::Free, Hands::Near, Hands::Far, Hands::Both, Hands::Up})
            for (Pose pose : {Pose::Stand, Pose::Walk})
                for (int frame = 0; frame < FrameCount(pose); ++frame)
                    list.push_back({pose, frame, Facing::Right, hands});
        for (Pose pose : {Pose::Sit, Pose::Ride})
            for (Hands hands : {Hands::Free, Hands::Near}) list.push_back({pose, 0, Facing::Right, hands});
        for (Pose pose : {Pose::Work, Pose::Wave, Pose::Laugh, Pose::Sleep})
            for (int frame = 0; frame < FrameCount(pose); ++frame) list.push_back({pose, frame, Facing::Right});
        return list;
    }();
    return all;
}

Picture LayerSheet(const Look& look, Layer layer, bool turned) {
    const CellSize size = CellOf(layer);
    std::vector<Look> wearers{look};
    if (layer == Layer::Clothes && !look.whole && look.build != Build::Big)
        wearers = {CutFor(look, Build::Tall), CutFor(look, Build::Small), CutFor(look, Build::Child)};
    std::vector<std::vector<Picture>> rows;
    for (const Look& wearer : wearers)
        for (Facing facing : {turned ? Facing::Down : Facing::Right, turned ? Facing::Up : Facing::Left})
            rows.push_back(RowOf(wearer, layer, facing));
    Picture sheet(size.w * int(rows[0].size()), size.h * int(rows.size()));
    for (int row = 0; row < int(rows.size()); ++row)
        for (int column = 0; column < int(rows[std::size_t(row)].size()); ++column) {
            const Rect cell = CellAt(size, column, row);
            sheet.Draw(rows[std::size_t(row)][std::size_t(column)], Point{cell.x, cell.y} + size.foot);
        }
    return sheet;
}

std::vector<TableRow> TableOf(const Moment& m, Build build) {
    const Assembly a = Assemble(m, build);
    std::vector<TableRow> table;
    for (const Step& s : a.steps) {
        int column = 0;
        if (s.layer == Layer::Clothes) column = MomentColumn(m);
        else if (s.layer == Layer::Fall) column = 5;
        else if (s.layer == Layer::Eyes) column = 2 + int(a.eyes);
        else if (s.layer == Layer::Mouth && a.mouthOpen) column = 1;
        else if (s.layer == Layer::Mouth) continue;
        else if (s.layer == Layer::Tool || s.layer == Layer::Other) column = (s.quarterTurns + 1) / 2;
        table.push_back({s.layer, s.at, column});
    }
    return table;
}

Picture Assembled(const Look& look, Moment m) {
    m = Settled(m);
    if (m.hands == Hands::Free) m.hands = HandsOf(look);
    Picture p(112, 72, {56, 56});
    for (const TableRow& row : TableOf(m, look.build)) {
        if (row.layer == Layer::Tool && look.workOnly && m.pose != Pose::Work) continue;
        const CellSize size = CellOf(row.layer);
        const int wearer = row.layer != Layer::Clothes || look.build == Build::Big ? 0 : int(look.build);
        const Picture sheet = LayerSheet(look, SheetLayer(row.layer), IsMirrored(m.facing));
        p.Draw(sheet.Cropped(CellAt(size, row.column, 2 * wearer + !IsFront(m.facing))).WithOrigin(size.foot), row.at);
    }
    return p;
}

namespace {

void WriteTable(const std::string& path) {
    std::ofstream file(path);
    file << "build,pose,frame,hands,facing,layer,x,y,column\n";
    for (int build = 0; build < int(std::size(BUILD_NAMES)); ++build)
        for (Moment m : Moments())
            for (int facing = 0; facing < int(std::size(FACING_NAMES)); ++facing) {
                m.facing = Facing(facing);
                for (const TableRow& row : TableOf(m, Build(build)))
                    file << BUILD_NAMES[build] << ',' << POSE_NAMES[int(m.pose)] << ',' << m.frame << ','
                         << HANDS_NAMES[int(m.hands)] << ',' << FACING_NAMES[facing] << ','
                         << LAYER_NAMES[int(row.layer)] << ',' << row.at.x << ',' << row.at.y << ',' << row.column
                         << '\n';
            }
}

void WriteCells(const std::string& path) {
    std::ofstream file(path);
    const auto line = [&](std::string_view name, const CellSize& c) {
        file << name << ',' << c.w << ',' << c.h << ',' << c.foot.x << ',' << c.foot.y << '\n';
    };
    file << "layer,width,height,foot_x,foot_y\n";
    for (int i = 0; i < int(std::size(LAYER_NAMES)); ++i) line(LAYER_NAMES[i], CellOf(Layer(i)));
    line("mount", MOUNT_CELL);
}

void WriteMounts(const std::string& folder) {
    const auto [w, h, foot] = MOUNT_CELL;
    std::ofstream table(folder + "/mounts.csv");
    table << "mount,frame,facing,rider_x,rider_y,rider_pose\n";
    // A row for each direction: the steps behind the rider, then those before him.
    for (const NamedMount& mount : Mounts()) {
        Picture sheet(w * 2 * MOUNT_FRAMES, h * 4);
        for (int row = 0; row < 4; ++row)
            for (int frame = 0; frame < MOUNT_FRAMES; ++frame) {
                const MountPicture p = DrawMount(mount, frame, Facing(row));
                sheet.Draw(p.behind, Point{frame * w, row * h} + foot);
                sheet.Draw(p.before, Point{(MOUNT_FRAMES + frame) * w, row * h} + foot);
                table << mount.name << ',' << frame << ',' << FACING_NAMES[row] << ',' << p.seat.x << ',' << p.seat.y
                      << ',' << POSE_NAMES[int(p.pose)] << '\n';
            }
        SavePng(sheet, folder + "/mounts/" + std::string(mount.name) + ".png");
    }
}

}  // namespace

void ExportPeople(const std::string& folder) {
    for (const char* kind : {"heads", "clothes", "hats", "tools", "loads", "mounts"})
        std::filesystem::create_directories(folder + "/" + kind);
    const auto write = [&](const char* kind, std::string_view name, const Look& look, Layer layer) {
        for (bool turned : {false, true})
            SavePng(LayerSheet(look, layer, turned),
                    folder + "/" + kind + "/" + std::string(name) + (turned ? "_turned.png" : ".png"));
    };
    const auto write_belongings = [&](std::string_view name, const Look& l) {  // named after the trade that has them
        const std::string other = std::string(name) + "_other";
        if (l.hat) write("hats", name, l, Layer::Hat);
        if (l.tool) write("tools", name, l, Layer::Tool);
        if (l.other) write("tools", other, l, Layer::Other);
        for (auto [has, layer] : {std::pair{l.pack, Layer::Pack},
                                  {l.chest, Layer::Chest},
                                  {l.load, Layer::Load},
                                  {l.around, Layer::Around}})
            if (has) write("loads", name, l, layer);
    };
    for (const Face& f : Faces()) write("heads", f.name, f.look, Layer::Head);
    for (const Garment& g : Garments()) write("clothes", g.name, g.look, Layer::Clothes);
    for (const Person& p : Trades()) {
        write("clothes", p.name, p.look, Layer::Clothes);
        write_belongings(p.name, p.look);
    }
    for (const Person& p : NightVisitors()) {
        if (!p.look.whole) write("heads", p.name, p.look, Layer::Head);
        write("clothes", p.name, p.look, Layer::Clothes);
        write_belongings(p.name, p.look);
    }
    WriteTable(folder + "/assembly.csv");
    WriteCells(folder + "/cells.csv");
    WriteMounts(folder);
}

}  // namespace art
