#include "Client/map/armies/LineIntersection.h"

#include <algorithm>

namespace Korrin::Client::LineIntersection {

namespace {

// The part of a line, from 0 to 1, that is left.
struct Part {
    float begin = 0, end = 1;

    // Leaves what lies between two edges, along one axis. False when nothing does.
    bool Clip(float from, float way, float least, float most) {
        if (way == 0) return from >= least && from <= most;
        const auto [enter, leave] = std::minmax({(least - from) / way, (most - from) / way});
        begin = std::max(begin, enter);
        end = std::min(end, leave);
        return begin <= end;
    }
};

}  // namespace

bool IntersectLine(const Platform::Rect& rect, Vector2 from, Vector2 to) {
    const Vector2 way = to - from, least = rect.Min(), most = rect.Max();
    Part part;
    return part.Clip(from.x, way.x, least.x, most.x) && part.Clip(from.y, way.y, least.y, most.y);
}

}  // namespace Korrin::Client::LineIntersection
