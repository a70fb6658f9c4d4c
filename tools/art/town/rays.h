// Finds what a ray meets first: a tree of boxes over the triangles and balls of a model.
#pragma once
#include "tools/art/town/solid.h"

namespace art {

struct Hit {
    double distance = 1e18, u = 0, v = 0;
    int shape = -1;  // a triangle, or after those a ball
    V3 normal;       // always towards the eye
};

class Rays {
public:
    explicit Rays(const Model&);

    const Surface& SurfaceOf(const Hit&) const;
    // The nearest hit closer than `far` that is accepted; holes in typed pictures are not.
    template <class Accept>
    bool Cast(V3 from, V3 along, double far, Hit& best, Accept accept) const {
        bool found = false;
        best.distance = far;
        int waiting[64], n = 0;
        if (!nodes_.empty()) waiting[n++] = 0;
        while (n) {
            const Node& node = nodes_[std::size_t(waiting[--n])];
            if (!Crosses(node, from, along, best.distance)) continue;
            if (!node.count) {
                waiting[n++] = node.first;
                waiting[n++] = node.second;
                continue;
            }
            for (int i = node.first; i < node.first + node.count; ++i)
                if (Hit h; Meets(order_[std::size_t(i)], from, along, h) && h.distance < best.distance && accept(h)) {
                    best = h;
                    found = true;
                }
        }
        return found;
    }

private:
    struct Bounds {
        V3 low, high;
    };
    struct Node {
        Bounds bounds;
        int first = 0, second = 0, count = 0;
    };
    const Model& model_;
    int triangles_;
    std::vector<int> order_;
    std::vector<Bounds> bounds_;
    std::vector<Node> nodes_;

    Bounds BoundsOf(int shape) const;
    int Build(int from, int to);
    static bool Crosses(const Node&, V3 from, V3 along, double far);
    bool Meets(int shape, V3 from, V3 along, Hit&) const;
    bool MeetsBall(const Puff&, V3 from, V3 along, Hit&) const;
    bool MeetsTriangle(const Tri&, V3 from, V3 along, Hit&) const;
};

}  // namespace art
