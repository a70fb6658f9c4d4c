#include <gmock/gmock.h>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/graphics/material_manager.h"
#include "library/graphics/mesh_manager.h"
#include "library/graphics/mesh_record.h"
#include "library/types/scope_exit.h"

namespace library {
namespace {

using testing::ElementsAre;

constexpr std::array<uint32_t, 6> QUAD = {0, 1, 2, 0, 2, 3};

class MeshTest : public testing::Test {
protected:
    MeshTest() {
        g.BeginGLRender(false);  // figures are batched
    }

    Material& GetMaterial(int queue = 0) {
        g.SetRenderQueue(queue);
        return MaterialManager::GetInstance().GetMaterial(g, nullptr, 1);
    }
    // Its x tells it apart.
    void Add(MeshBuilder& builder, float x, std::size_t vertices = 4) {
        std::vector<engine::Vertex> corners(vertices);
        for (engine::Vertex& corner : corners) corner.x = x;
        builder.Add(corners, QUAD);
    }
    static const MeshBuilder::Group& FirstGroup(const MeshBuilder& builder) {
        return *builder.GetLayers()[0]->groups[0];
    }

    engine::TestHost host;
    Graphics g;
    MeshManager& meshes = g.GetMeshManager();
};

TEST_F(MeshTest, LaterFiguresLieNearer) {
    MeshBuilder& builder = meshes.GetMeshBuilder(GetMaterial());
    for (int i = 0; i < 4; ++i) {
        MeshBuilder::DepthStepEnable = i < 2;
        const ScopeExit restore([] { MeshBuilder::DepthStepEnable = true; });
        Add(builder, 0);
    }
    std::vector<float> depths;
    for (std::size_t i = 0; i < 16; i += 4) depths.push_back(FirstGroup(builder).vertices[i].z);
    EXPECT_THAT(depths, ElementsAre(1498868.5f, 1498761.0f, 1498761.0f, 1498761.0f));
}

TEST_F(MeshTest, TheFirstTranslucentColourChoosesTheMaterial) {
    MaterialManager& materials = MaterialManager::GetInstance();
    const auto get = [&](std::initializer_list<float> alphas) {
        std::vector<engine::Colour> colors;
        for (const float alpha : alphas) colors.push_back({1, 1, 1, alpha});
        return &materials.GetMaterial(g, nullptr, colors);
    };
    EXPECT_EQ(get({1, 0.5f, 0}), &materials.GetMaterial(g, nullptr, 0.5f));
    EXPECT_EQ(get({0, 1}), &materials.GetMaterial(g, nullptr, 0));
    EXPECT_EQ(get({1, 1}), &materials.GetMaterial(g, nullptr, 1));
    EXPECT_NE(get({1, 1}), get({0.5f}));
}

TEST_F(MeshTest, DepthIsCountedFromTheMiddle) {
    for (const auto& [depth, back, at] : {std::tuple{0, false, 750000.0f},
                                          {750000, false, 0.0f},
                                          {MeshManager::GetDepthMin(), false, 1499999.0f},
                                          {7, true, 1499993.0f}}) {
        meshes.SetDepth(depth, back);
        EXPECT_EQ(meshes.CurrentDepth, at) << depth;
    }
    meshes.BeginMesh();
    meshes.SetDepth(0);
    for (int i = 0; i < 10; ++i) Add(meshes.GetMeshBuilder(GetMaterial()), 0);
    const float nearest = meshes.CurrentDepth;
    meshes.SetDepth(-500);
    meshes.SetDepthFront();
    EXPECT_EQ(meshes.CurrentDepth, nearest);
}

TEST_F(MeshTest, FullGroupsAreFollowedByOthers) {
    MeshBuilder& builder = meshes.GetMeshBuilder(GetMaterial());
    const auto sizes = [&] {
        std::vector<std::size_t> result;
        for (const auto& group : builder.GetLayers()[0]->groups) result.push_back(group->vertices.size());
        return result;
    };
    Add(builder, 0, 59999);
    Add(builder, 1);
    Add(builder, 2);
    EXPECT_THAT(sizes(), ElementsAre(60003, 4));
    EXPECT_THAT(builder.GetLayers()[0]->groups[1]->indices, ElementsAre(0, 1, 2, 0, 2, 3));
    meshes.BeginMesh();
    Add(builder, 0);
    EXPECT_THAT(sizes(), ElementsAre(4, 0));
    EXPECT_EQ(builder.GetTriangleCount(), 2u);
}

TEST_F(MeshTest, MaterialsAreDrawnByQueueAndLayer) {
    Material &a = GetMaterial(5), &b = GetMaterial(-3), &c = GetMaterial(4);
    EXPECT_EQ(&a, &GetMaterial(5));
    EXPECT_EQ(a.key_, "Velmo/Shape,q+5");
    EXPECT_EQ(b.key_, "Velmo/Shape,q-3");
    EXPECT_EQ(b.GetRenderQueue(), 1997);
    Add(meshes.GetMeshBuilder(a), 1);
    meshes.SetDepthLayer(1);
    Add(meshes.GetMeshBuilder(b), 2);
    meshes.SetDepthLayer(0);
    Add(meshes.GetMeshBuilder(b), 3);
    Add(meshes.GetMeshBuilder(c), 4);
    host.gpu.calls.clear();
    g.EndGLRender();
    std::vector<int> order;
    for (const auto& call : host.gpu.calls) order.push_back(call.clear ? -1 : static_cast<int>(call.vertices[0].x));
    EXPECT_THAT(order, ElementsAre(3, 4, 1, -1, 2, -1));
}

TEST_F(MeshTest, OfEqualQueuesTheNewestIsDrawnFirst) {
    Material& a = GetMaterial();
    g.SetClipEnable(true);
    Material& b = GetMaterial();
    ASSERT_NE(&a, &b);
    Add(meshes.GetMeshBuilder(a), 1);
    Add(meshes.GetMeshBuilder(b), 2);
    meshes.EndMesh();
    ASSERT_EQ(meshes.GetLayerMeshes().size(), 2u);
    EXPECT_EQ(meshes.GetLayerMeshes()[0].Material, &b);
}

TEST_F(MeshTest, UnusedBatchesAreGivenUp) {
    MeshManager::CountEmptyFrames = true;
    const ScopeExit restore([] { MeshManager::CountEmptyFrames = false; });
    Material& material = GetMaterial();
    const MeshBuilder* builder = &meshes.GetMeshBuilder(material);
    Add(meshes.GetMeshBuilder(material), 0);
    meshes.EndMesh();
    for (int i = 0; i < 99; ++i) {
        meshes.BeginMesh();
        meshes.EndMesh();
    }
    MeshManager::CountEmptyFrames = false;  // something covers the window
    meshes.EndMesh();
    EXPECT_EQ(builder->emptyFrames, 99);
    MeshManager::CountEmptyFrames = true;
    meshes.EndMesh();
    EXPECT_EQ(meshes.GetMeshBuilder(material).emptyFrames, 0);  // a new one
}

TEST_F(MeshTest, RecordedFiguresCanBeTakenOut) {
    MeshBuilder& builder = meshes.GetMeshBuilder(GetMaterial());
    std::vector<std::shared_ptr<MeshRecord>> records;
    for (const float x : {1.0f, 2.0f, 3.0f}) {
        meshes.BeginMeshRecord();
        Add(builder, x);
        records.push_back(meshes.EndMeshRecord());
    }
    EXPECT_EQ(MeshRecord::Combine(nullptr, nullptr), nullptr);
    EXPECT_EQ(MeshRecord::Combine(records[0], nullptr), records[0]);
    const auto both = std::make_shared<MeshRecord>();
    both->Combine(*records[0]);
    both->Combine(*records[2]);

    EXPECT_TRUE(records[1]->Delete());
    EXPECT_TRUE(meshes.IsAlterStaticMesh());
    meshes.EndAlterRender();
    EXPECT_FALSE(meshes.IsAlterStaticMesh());
    EXPECT_EQ(FirstGroup(builder).vertices.size(), 8u);
    EXPECT_EQ(FirstGroup(builder).vertices[4].x, 3);
    EXPECT_THAT(FirstGroup(builder).indices, ElementsAre(0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7));
    EXPECT_EQ(records[2]->GetEntries()[0]->index, 6u);

    EXPECT_TRUE(both->Delete());
    EXPECT_TRUE(records[0]->Delete());  // twice the same
    meshes.EndAlterRender();
    EXPECT_TRUE(FirstGroup(builder).vertices.empty());
    EXPECT_TRUE(meshes.GetLayerMeshes().empty());

    records[2]->Delete();
    meshes.BeginMesh();  // what was recorded is gone, and so are pending marks
    Add(builder, 9);
    EXPECT_FALSE(records[2]->Delete());
    meshes.EndAlterRender();
    EXPECT_EQ(FirstGroup(builder).indices.size(), 6u);
}

TEST_F(MeshTest, LostPicturesTakeTheirMaterialsAndBatchesAlong) {
    auto image = Image::CreateImage(4, 4, Image::Format::ARGB32, Image::Filter::Point);
    const std::shared_ptr<Material> material =
        MaterialManager::GetInstance().GetMaterial(g, image.get(), 1).shared_from_this();
    Add(meshes.GetMeshBuilder(*material), 0);
    EXPECT_FALSE(meshes.CheckBrokenMesh());
    image->Dispose();
    EXPECT_TRUE(meshes.CheckBrokenMesh());
    meshes.BeginMesh();
    EXPECT_FALSE(meshes.CheckBrokenMesh());
    Graphics::InitGUIGroup();
    EXPECT_TRUE(material->IsDisposed());
}

TEST_F(MeshTest, MaterialsAgeWhileNobodyUsesThem) {
    MaterialManager& materials = MaterialManager::GetInstance();
    materials.Clear();
    const auto image = Image::CreateImage(4, 4, Image::Format::ARGB32, Image::Filter::Point);
    image->SetAlphaType(Image::ALPHATYPE_OPAQUE);
    const auto plain = GetMaterial().shared_from_this();
    const auto untinted = materials.GetMaterial(g, image.get(), 1).shared_from_this();
    for (int i = 0; i < 50; ++i) materials.RemoveInvalidMaterials();
    EXPECT_FALSE(plain->IsDisposed());
    materials.RemoveInvalidMaterials();
    EXPECT_TRUE(plain->IsDisposed());
    for (int i = 51; i < 499; ++i) materials.RemoveInvalidMaterials();
    EXPECT_FALSE(untinted->IsDisposed());
    materials.RemoveInvalidMaterials();
    EXPECT_TRUE(untinted->IsDisposed());
}

TEST_F(MeshTest, ForcedMaterialsReplaceAllPasses) {
    Shader shader;
    shader.name = "Test/Own";
    shader.state.blend = engine::Blend::Add;
    const MaterialManager::Argument arguments[] = {
        {"_BlendColor", engine::Colour{1, 0, 0, 1}}, {"_BlendAlpha", 0.5f}, {"_Unknown", 3}};
    MaterialManager& materials = MaterialManager::GetInstance();
    Material& own = materials.GetMaterial(shader, nullptr, arguments);
    EXPECT_EQ(&own, &materials.GetMaterial(shader, nullptr, arguments));
    g.SetMaterial(own.shared_from_this());
    g.SetRenderMode(1, 200, 100);
    const auto image = Image::CreateImage(4, 4, Image::Format::ARGB32, Image::Filter::Point);
    g.DrawImage(image.get(), 0, 0);
    g.FillRect(0, 0, 1, 1);
    host.gpu.calls.clear();
    g.EndGLRender();
    ASSERT_EQ(host.gpu.calls.size(), 3u);
    for (std::size_t i = 0; i < 2; ++i) {
        EXPECT_EQ(host.gpu.calls[i].state.blend, engine::Blend::Add);
        if (host.gpu.calls[i].state.texture) {
            EXPECT_EQ(host.gpu.calls[i].state.tint, (engine::Colour{1, 0, 0, 0.5f}));
        }
        EXPECT_EQ(host.gpu.calls[i].vertices.size(), 4u);
    }
}

}  // namespace
}  // namespace library
