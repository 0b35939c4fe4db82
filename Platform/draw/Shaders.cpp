#include "Platform/draw/Shaders.h"

#include "Base/Errors.h"
#include "Base/Text.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Platform {

namespace {

// ---- what they share ----

constexpr const char* Common = R"(#version 310 es
precision highp float;

layout(std140) uniform View {
    mat4 toClip;
    vec4 eye;     // w: the time in seconds
    vec4 screen;  // xy: one by its size in pixels; z: how hazy the air is
    vec4 toSun;
};

// Colours leave a shader multiplied by their alpha.
vec4 premultiplied(vec3 color, float alpha) { return vec4(color * alpha, alpha); }

// What is further away lies higher in the picture, behind more air.
vec3 inAir(vec3 color, float height) { return mix(color, look(haze), screen.z * height * height); }

// From 0 to 1 within one pixel around the place where `distance` passes 0.
float edge(float distance, float pixel) { return clamp(distance / pixel + 0.5, 0.0, 1.0); }
// The same within the first pixel behind it: for the edge of a mesh, beyond which nothing is drawn.
float within(float distance, float pixel) { return clamp(distance / pixel, 0.0, 1.0); }
)";

// A thing of the world: its mesh, and what sets it apart from others with the same mesh.
constexpr const char* Thing = R"(
layout(location = 0) in vec3 meshPlace;
layout(location = 1) in vec2 meshUv;
layout(location = 2) in vec4 meshNormal;
layout(location = 3) in vec4 meshColor;
layout(location = 4) in vec4 rowX;
layout(location = 5) in vec4 rowY;
layout(location = 6) in vec4 rowZ;
layout(location = 7) in vec4 first;
layout(location = 8) in vec4 second;
layout(location = 9) in vec4 values;

vec3 toWorld(vec4 p) { return vec3(dot(rowX, p), dot(rowY, p), dot(rowZ, p)); }
)";

constexpr const char* FlatVertex = R"(
out vec2 uv;
flat out vec4 color;
flat out vec4 other;
flat out vec4 given;
void main() {
    uv = meshUv;
    color = first;
    other = second;
    given = values;
    gl_Position = toClip * vec4(toWorld(vec4(meshPlace, 1.0)), 1.0);
}
)";

constexpr const char* FlatInputs = R"(
in vec2 uv;
flat in vec4 color;
flat in vec4 other;
flat in vec4 given;
out vec4 pixel;
)";

// ---- the ground ----

constexpr const char* WholeTexture = R"(
out vec2 uv;
void main() {
    uv = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
}
)";

// Noise that begins anew after `period`, so that the texture has no seam.
constexpr const char* Noise = R"(
in vec2 uv;
out vec4 pixel;

float chance(vec2 cell, float period) {
    cell = mod(cell, period);
    vec3 p = fract(vec3(cell.xyx) * vec3(0.1031, 0.1030, 0.0973) + period * 0.0137);
    p += dot(p, p.yzx + 33.33);
    return fract((p.x + p.y) * p.z);
}
float noise(vec2 p, float period) {
    vec2 cell = floor(p), part = fract(p);
    part = part * part * part * (part * (part * 6.0 - 15.0) + 10.0);
    return mix(mix(chance(cell, period), chance(cell + vec2(1, 0), period), part.x),
               mix(chance(cell + vec2(0, 1), period), chance(cell + vec2(1, 1), period), part.x), part.y);
}
float clouds(vec2 p, float period, int octaves) {
    float sum = 0.0, height = 0.5;
    for (int i = 0; i < octaves; ++i) {
        sum += height * noise(p * period, period);
        period *= 2.0;
        height *= 0.5;
    }
    return sum;
}
)";

// Its alpha tells how stony the ground is.
constexpr const char* GroundFragment = R"(
float heightAt(vec2 p) { return clouds(p, 9.0, 4); }
void main() {
    // Bent, so that nothing shows the grid on which the noise is made.
    vec2 uv = uv + (vec2(clouds(uv, 8.0, 3), clouds(uv + 0.5, 8.0, 3)) - 0.45) * 0.16;
    float step = 1.0 / 512.0;
    float height = heightAt(uv);
    vec2 slope = vec2(heightAt(uv + vec2(step, 0)) - height, heightAt(uv + vec2(0, step)) - height) / step;
    float light = clamp(0.5 + dot(slope, vec2(0.86, -0.5)) * 0.075, 0.0, 1.0);  // the sun stands in the upper left
    float dry = smoothstep(0.46, 0.60, clouds(uv + 0.31, 6.0, 5));
    float lush = smoothstep(0.50, 0.58, clouds(uv + 0.57, 13.0, 5)) * (1.0 - dry);
    float rock = smoothstep(0.59, 0.67, height + clouds(uv + 0.7, 29.0, 4) * 0.16 - 0.075);
    vec3 color = mix(look(ground), look(ground.dry), dry * 0.72);
    color = mix(color, look(ground) * vec3(0.82, 0.92, 0.84), lush);
    color = mix(color, look(ground.rock), rock * 0.8);
    color *= 0.95 + 0.12 * clouds(uv + 0.13, 61.0, 3);
    pixel = vec4(color * mix(vec3(0.72, 0.79, 0.90), vec3(1.26, 1.19, 1.03), light), max(rock, dry * 0.45));
}
)";

// What is seen from close by. Red: blades of grass, short strokes, one in each cell of a grid. Green: stony soil with
// its cracks.
constexpr const char* GroundDetailFragment = R"(
float blades(vec2 p, float count, float width) {
    vec2 cell = floor(p * count), place = p * count;
    float sum = 0.0;
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x) {
            vec2 other = cell + vec2(x, y);
            vec2 root = other + vec2(chance(other, count), chance(other + 17.0, count));
            float lean = (chance(other + 31.0, count) - 0.5) * 0.9;
            vec2 blade = vec2(lean, 0.75), from = place - root;
            float along = clamp(dot(from, blade) / dot(blade, blade), 0.0, 1.0);
            float tone = chance(other + 47.0, count) * 2.0 - 1.0;
            sum += tone * smoothstep(width, 0.0, length(from - blade * along)) * (0.4 + 0.6 * along);
        }
    return sum;
}
// x: the tone of the stone; y: how far from its edge.
vec2 stones(vec2 p, float count) {
    vec2 cell = floor(p * count), place = p * count;
    float nearest = 9.0, next = 9.0, tone = 0.0;
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x) {
            vec2 other = cell + vec2(x, y);
            float away = length(place - other - vec2(chance(other, count), chance(other + 11.0, count)));
            if (away < nearest) tone = chance(other + 23.0, count);
            next = min(next, max(nearest, away));
            nearest = min(nearest, away);
        }
    return vec2(tone, next - nearest);
}
void main() {
    float patches = (clouds(uv + 0.4, 7.0, 4) - 0.47) * 0.14;
    float grass = 0.5 + 0.075 * blades(uv, 61.0, 0.18) + 0.05 * blades(uv + 0.37, 97.0, 0.22) + patches;
    vec2 bent = uv + vec2(clouds(uv, 16.0, 3), clouds(uv + 0.5, 16.0, 3)) * 0.05;
    vec2 large = stones(bent, 17.0), small = stones(uv + 0.21, 67.0);
    float open = clouds(uv + 0.7, 9.0, 2) * 0.4;  // in places there are no cracks
    float stony = 0.51 + (large.x - 0.5) * 0.08 - 0.24 * open * smoothstep(open, 0.0, large.y) + (small.x - 0.5) * 0.08 +
                  patches * 1.4;
    pixel = vec4(grass, stony, 0.0, 1.0);
}
)";

constexpr const char* TerrainVertex = R"(
out vec2 onGround;
out vec2 onDetail;
void main() {
    vec3 world = toWorld(vec4(meshPlace, 1.0));
    vec2 place = (world.xz + vec2(0, world.y)) * values.x;  // also of a ground that stands upright, as behind a base
    onGround = place / GroundLength;
    onDetail = place / GroundDetailLength;
    gl_Position = toClip * vec4(world, 1.0);
}
)";

constexpr const char* TerrainFragment = R"(
in vec2 onGround;
in vec2 onDetail;
uniform sampler2D ground;
uniform sampler2D groundDetail;
out vec4 pixel;
void main() {
    vec4 soil = texture(ground, onGround);
    vec2 detail = texture(groundDetail, onDetail).rg * 2.0;
    vec3 color = soil.rgb * mix(detail.x, detail.y, soil.a);
    // Late sun from the upper left: warm there, cooler and darker towards the other side.
    vec2 place = gl_FragCoord.xy * screen.xy;
    color *= vec3(1.06, 1.045, 1.01) + vec3(-0.14, -0.095, -0.01) * (place.x - place.y);
    pixel = vec4(inAir(color, place.y), 1.0);
}
)";

// ---- marks on the ground ----

constexpr const char* ContestFragment = R"(
void main() {
    float place = abs(fract(uv.x + given.w) - 0.5) * 2.0, size = fwidth(uv.x) * 2.0;
    pixel = premultiplied(color.rgb, color.a * mix(0.16, 0.44, edge(place - 0.5, size)));
}
)";

// A thin line along the edge of each hex. From far away it is as wide as a pixel, and fainter.
constexpr const char* HexGridFragment = R"(
void main() {
    vec2 sizes = fwidth(uv);
    float depth = min(uv.x, uv.y), size = uv.x < uv.y ? sizes.x : sizes.y;
    float width = 0.42, drawn = max(width, size * 0.75);
    pixel = premultiplied(color.rgb, color.a * edge(drawn - depth, size) * (width / drawn));
}
)";

constexpr const char* TerritoryBorderFragment = R"(
void main() {
    vec2 size = fwidth(uv);
    float across = within(0.5 - abs(uv.y - 0.5), size.y);
    float along = edge(0.32 - abs(fract(uv.x * 3.0) - 0.5), size.x * 3.0);
    pixel = premultiplied(color.rgb, color.a * across * mix(along, 0.64, clamp(size.x * 3.0, 0.0, 1.0)));
}
)";

constexpr const char* GuildBorderFragment = R"(
const float lineBegins = 0.835;
void main() {
    float size = max(fwidth(uv.y), 1e-5);
    float glow = uv.y / lineBegins;
    // It shines: it takes less from the ground than it gives.
    vec4 inside = vec4(mix(color.rgb, other.rgb, 0.2) * 0.62, 0.42) * glow * glow * color.a;
    // The line is dark on its outer side, which parts it from the ground and from its neighbour.
    vec3 line = mix(mix(color.rgb, vec3(1.0), 0.18), other.rgb, edge(uv.y - 0.955, size));
    pixel = mix(inside, vec4(line * color.a, color.a), edge(uv.y - lineBegins, size)) * within(1.0 - uv.y, size);
}
)";

// Arrows that run with the march. x points from its target to where it began.
constexpr const char* MarchFragment = R"(
const float arrowLength = 9.0;
void main() {
    float way = given.z > 0.5 ? 1.0 : -1.0;
    vec2 place = vec2(uv.x * given.x / arrowLength, abs(uv.y - 0.5) * 2.0);
    vec2 size = vec2(fwidth(uv.x) * given.x / arrowLength, fwidth(uv.y) * 2.0);
    float tip = fract((place.x + eye.w * 0.9 * way) * way - place.y * 0.42);
    float arrow = edge(0.23 - abs(tip - 0.5), size.x + size.y * 0.42);
    float band = within(1.0 - place.y, size.y);
    float strength = mix(0.22, 0.95, mix(arrow, 0.46, clamp(size.x, 0.0, 1.0)));
    pixel = premultiplied(color.rgb, color.a * band * strength);
}
)";

constexpr const char* MarkerFragment = R"(
void main() {
    float distance = length(uv - 0.5) * 2.0, size = fwidth(uv.x) * 2.0;
    float ring = edge(0.92 - distance, size) * edge(distance - 0.70, size);
    float middle = edge(0.42 - distance, size);
    pixel = premultiplied(color.rgb, color.a * max(ring, middle));
}
)";

constexpr const char* HighlightFragment = R"(
void main() {
    vec2 from = uv - 0.5;
    float distance = length(from) * 2.0, size = fwidth(uv.x) * 2.0;
    float turn = atan(from.y, from.x) / 1.5707963 + eye.w * 0.25;
    float arc = edge(0.36 - abs(fract(turn) - 0.5), size * 0.64);
    float ring = edge(0.96 - distance, size) * edge(distance - 0.84, size) * arc;
    float glow = smoothstep(0.2, 0.84, distance) * edge(0.84 - distance, size) * 0.28;
    pixel = premultiplied(color.rgb, color.a * max(ring, glow));
}
)";

// Dark within the foot of a thing and wherever its top moves it, away from the sun. second.xy: half of this piece;
// second.z: how far the edge fades to each side. values.xy: half of the foot; values.zw: how far the shadow's end lies
// from it.
constexpr const char* ShadowVertex = R"(
out vec3 place;      // in the piece, as parts of the fading edge; z: from 0 at the foot to 1 at the shadow's end
flat out vec4 foot;  // half of what is all dark, and the way to the shadow's end, in the same parts
flat out vec4 color;
void main() {
    vec2 away = values.zw, from = (meshUv - 0.5) * 2.0 * second.xy + away * 0.5;
    float edge = max(second.z * 2.0, 1e-3);
    place = vec3(from / edge, dot(from, away) / max(dot(away, away), 1e-5));
    foot = vec4(values.xy - second.z, away) / edge;
    color = first;
    gl_Position = toClip * vec4(toWorld(vec4(meshPlace, 1.0)), 1.0);
}
)";

constexpr const char* ShadowFragment = R"(
in vec3 place;
flat in vec4 foot;
flat in vec4 color;
out vec4 pixel;
void main() {
    float along = clamp(place.z, 0.0, 1.0);
    vec2 beyond = max(abs(place.xy - foot.zw * along) - foot.xy, 0.0);
    float dark = max(1.0 - dot(beyond, beyond), 0.0);
    pixel = premultiplied(color.rgb, color.a * dark * dark * (1.0 - 0.45 * along));
}
)";

// ---- what stands ----

constexpr const char* SolidVertex = R"(
out vec4 lit;
void main() {
    vec3 normal = normalize(toWorld(vec4(meshNormal.xyz, 0.0)));
    // The sun reaches a little around corners: the sides that face the camera would be gloomy otherwise.
    float sun = max(dot(normal, toSun.xyz) * 0.68 + 0.32, 0.0);
    vec3 light = mix(vec3(0.40, 0.42, 0.52), vec3(0.52, 0.55, 0.62), normal.y * 0.5 + 0.5) + vec3(0.80, 0.69, 0.50) * sun;
    vec3 color = meshColor.rgb * mix(vec3(1.0), first.rgb, meshColor.a) * second.rgb;
    gl_Position = toClip * vec4(toWorld(vec4(meshPlace, 1.0)), 1.0);
    lit = premultiplied(inAir(color * light, clamp(gl_Position.y / gl_Position.w * 0.5 + 0.5, 0.0, 1.0)), second.a);
}
)";

constexpr const char* SolidFragment = R"(
in vec4 lit;
out vec4 pixel;
void main() { pixel = lit; }
)";

constexpr const char* ShieldVertex = R"(
out vec3 normal;
out vec3 toEye;
out float height;
flat out vec4 color;
void main() {
    vec3 world = toWorld(vec4(meshPlace, 1.0));
    normal = toWorld(vec4(meshNormal.xyz, 0.0));
    toEye = eye.xyz - world;
    height = meshPlace.y;
    color = first;
    gl_Position = toClip * vec4(world, 1.0);
}
)";

constexpr const char* ShieldFragment = R"(
in vec3 normal;
in vec3 toEye;
in float height;
flat in vec4 color;
out vec4 pixel;
void main() {
    float rim = 1.0 - abs(dot(normalize(normal), normalize(toEye)));
    float wave = smoothstep(0.9, 1.0, 1.0 - abs(fract(height * 1.5 - eye.w * 0.3) - 0.5) * 2.0);
    float alpha = 0.10 + 0.75 * rim * rim + 0.12 * wave;
    pixel = vec4(color.rgb * color.a * alpha, color.a * alpha * 0.8);
}
)";

// given.x: how much of its time has passed.
constexpr const char* BurstFragment = R"(
const float sparks = 14.0;
float chance(float which) { return fract(sin(which * 91.7) * 437.58); }
void main() {
    vec2 from = (uv - 0.5) * 2.0;
    float turn = (atan(from.y, from.x) / 6.2831853 + 0.5) * sparks, which = floor(turn), past = given.x;
    float way = 1.0 - (1.0 - past) * (1.0 - past);
    vec2 spark = vec2(length(from) - way * mix(0.45, 0.92, chance(which)),
                      (fract(turn) - 0.5) * length(from) * 6.2831853 / sparks);
    spark.x *= spark.x < 0.0 ? 0.13 : 0.6;  // it has a tail
    float size = min(mix(0.036, 0.014, past), length(from) * 0.2), pixelSize = fwidth(uv.x) * 2.0;
    float flash = exp(-dot(from, from) * 9.0) * max(1.0 - past * 3.0, 0.0);
    float ring = edge(0.02 - abs(length(from) - way * 0.7), pixelSize) * (1.0 - past) * 0.4;
    float alpha = max(max(edge(size - length(spark), pixelSize) * (1.0 - past * past), flash), ring);
    float heat = max(flash, 0.8 - length(spark) / size);
    pixel = premultiplied(mix(color.rgb, vec3(1.0), clamp(heat, 0.0, 1.0)), color.a * alpha);
}
)";

constexpr const char* SpriteFragment = R"(
uniform sampler2D sprites;
void main() { pixel = texture(sprites, given.xy + uv * given.zw) * vec4(color.rgb * color.a, color.a); }
)";

// ---- the screen ----

constexpr const char* QuadVertex = R"(
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 cornerUv;
layout(location = 2) in vec4 cornerColor;
uniform vec2 pixels;
out vec2 uv;
out vec4 color;
void main() {
    uv = cornerUv;
    color = cornerColor;
    gl_Position = vec4(place / pixels * 2.0 - 1.0, 0.0, 1.0);
}
)";

constexpr const char* QuadFragment = R"(
in vec2 uv;
in vec4 color;
uniform sampler2D sprites;
out vec4 pixel;
void main() { pixel = texture(sprites, uv) * color; }
)";

constexpr const char* StillFragment = R"(
uniform sampler2D layer;
out vec4 pixel;
void main() { pixel = texelFetch(layer, ivec2(gl_FragCoord.xy), 0); }
)";

// A piece of the layer on which things have smooth edges: the mean of its samples.
constexpr const char* SmoothVertex = R"(
layout(location = 0) in vec4 area;
void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    gl_Position = vec4((area.xy + area.zw * corner) * 2.0 - 1.0, 0.0, 1.0);
}
)";

constexpr const char* SmoothFragment = R"(
uniform highp sampler2DMS layer;
out vec4 pixel;
void main() {
    ivec2 place = ivec2(gl_FragCoord.xy);
    pixel = (texelFetch(layer, place, 0) + texelFetch(layer, place, 1) + texelFetch(layer, place, 2) +
             texelFetch(layer, place, 3)) * 0.25;
}
)";

// ---- names ----

std::string AsNumber(float value) { return "float(" + PlainDecimal(value, 7) + ")"; }

std::string AsVector(float x, float y, float z) {
    return "vec3(" + AsNumber(x) + ", " + AsNumber(y) + ", " + AsNumber(z) + ")";
}

// Puts in the colours and numbers that a shader names.
std::string Filled(std::string shader) {
    constexpr std::string_view call = "look(";
    for (std::size_t at = shader.find(call); at != std::string::npos; at = shader.find(call, at)) {
        const std::size_t end = shader.find(')', at);
        const std::string name = shader.substr(at + call.size(), end - at - call.size());
        const auto color = Resources::FindColor(name);
        if (!color) throw FormatError("A shader names a colour that look.json doesn't have: " + name);
        shader.replace(at, end - at + 1, AsVector(color->r, color->g, color->b));
    }
    shader = ReplaceAll(shader, "GroundDetailLength", AsNumber(Shaders::GroundDetailLength));
    return ReplaceAll(shader, "GroundLength", AsNumber(Shaders::GroundLength));
}

Shaders::Source FlatSource(const char* fragment) {
    return {Filled(std::string(Thing) + FlatVertex), Filled(std::string(FlatInputs) + fragment)};
}

Shaders::Source ThingSource(const char* vertex, const char* fragment) {
    return {Filled(std::string(Thing) + vertex), Filled(fragment)};
}

}  // namespace

const std::string& Shaders::Beginning() {
    static const std::string beginning = Filled(Common);
    return beginning;
}

Shaders::Source Shaders::Of(Look look) {
    switch (look) {
        case Look::Terrain:
            return ThingSource(TerrainVertex, TerrainFragment);
        case Look::Soil:
        case Look::Shadow:
            return ThingSource(ShadowVertex, ShadowFragment);
        case Look::Contest:
            return FlatSource(ContestFragment);
        case Look::HexGrid:
            return FlatSource(HexGridFragment);
        case Look::TerritoryBorder:
            return FlatSource(TerritoryBorderFragment);
        case Look::GuildBorder:
            return FlatSource(GuildBorderFragment);
        case Look::March:
            return FlatSource(MarchFragment);
        case Look::Marker:
            return FlatSource(MarkerFragment);
        case Look::Highlight:
            return FlatSource(HighlightFragment);
        case Look::Solid:
            return ThingSource(SolidVertex, SolidFragment);
        case Look::Shield:
            return ThingSource(ShieldVertex, ShieldFragment);
        case Look::Burst:
            return FlatSource(BurstFragment);
        case Look::Sign:
        case Look::Sprite:
            return FlatSource(SpriteFragment);
    }
    throw ArgumentError("There is no such look.");
}

Shaders::Source Shaders::OfQuads() { return {QuadVertex, QuadFragment}; }

Shaders::Source Shaders::OfStillLayer() { return {WholeTexture, StillFragment}; }

Shaders::Source Shaders::OfSmoothLayer() { return {SmoothVertex, SmoothFragment}; }

Shaders::Source Shaders::OfGround(bool isDetail) {
    return {WholeTexture, Filled(std::string(Noise) + (isDetail ? GroundDetailFragment : GroundFragment))};
}

}  // namespace Korrin::Platform
