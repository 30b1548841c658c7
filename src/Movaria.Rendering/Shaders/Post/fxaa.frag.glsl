// Smooths the edges that multisampling leaves, and all of them where there is none. The source's alpha is its brightness.
in vec2 vUv;
out vec4 colour;
uniform sampler2D uSource, uDepth;
uniform vec2 uTexel;

const int FARTHEST_END = 12;

vec4 tap(vec2 texels) { return textureLod(uSource, vUv + texels * uTexel, 0.); }

void main() {
    vec4 middle = tap(vec2(0));
    float m = middle.a, n = tap(vec2(0, 1)).a, s = tap(vec2(0, -1)).a, e = tap(vec2(1, 0)).a, w = tap(vec2(-1, 0)).a;
    float darkest = min(min(n, s), min(e, w)), brightest = max(max(n, s), max(e, w));
    colour = vec4(middle.rgb, 1.);
    if (max(m, brightest) - min(m, darkest) <= max(.04, max(m, brightest) * .125)) return;

    float nw = tap(vec2(-1, 1)).a, ne = tap(vec2(1, 1)).a, sw = tap(vec2(-1, -1)).a, se = tap(vec2(1, -1)).a;
    bool isLevel = abs(nw + sw - 2. * w) + 2. * abs(n + s - 2. * m) + abs(ne + se - 2. * e) >= abs(nw + ne - 2. * n) + 2. * abs(w + e - 2. * m) + abs(sw + se - 2. * s);
    float before = isLevel ? s : w, after = isLevel ? n : e, side = abs(before - m) > abs(after - m) ? -1. : 1.;
    float beyond = side < 0. ? before : after, edge = (m + beyond) * .5, end = abs(beyond - m) * .25;
    vec2 across = isLevel ? vec2(0, side) : vec2(side, 0), along = isLevel ? vec2(1, 0) : vec2(0, 1);

    // The nearer the end of this step of the edge, the more of the colour beyond belongs into this pixel.
    float back = 0., ahead = 0., atBack = 0., atAhead = 0.;
    for (int i = 0; i < FARTHEST_END && abs(atBack) < end; i++) atBack = tap(across * .5 - along * ++back).a - edge;
    for (int i = 0; i < FARTHEST_END && abs(atAhead) < end; i++) atAhead = tap(across * .5 + along * ++ahead).a - edge;
    float share = (back < ahead ? atBack : atAhead) < 0. == m < edge ? 0. : .5 - min(back, ahead) / (back + ahead);

    float mean = (2. * (n + s + e + w) + nw + ne + sw + se) / 12.;
    float unlike = smoothstep(0., 1., min(1., abs(mean - m) / (max(m, brightest) - min(m, darkest))));
    vec4 smoothed = tap(across * max(share, .75 * unlike * unlike));

    // Whatever is thinner than a pixel becomes a row of dots: pixels that are darker or brighter than all eight around them. Only stars stay as they are.
    float nearest = clamp(smoothed.a, min(darkest, min(min(nw, ne), min(sw, se))), max(brightest, max(max(nw, ne), max(sw, se))));
    if (nearest != smoothed.a && textureLod(uDepth, vUv, 0.).r < 1.) {
        vec4 around = (tap(vec2(0, 1)) + tap(vec2(0, -1)) + tap(vec2(1, 0)) + tap(vec2(-1, 0))) * .25;
        smoothed = mix(smoothed, around, (nearest - smoothed.a) / (around.a - smoothed.a));
    }
    colour.rgb = smoothed.rgb;
}
