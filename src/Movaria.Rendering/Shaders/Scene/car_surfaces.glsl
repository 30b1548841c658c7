// Carbon, number plates and metallic paint.

// Threads that run two over and two under, as a factor of brightness; even where they would be smaller than a pixel.
float twill() {
    vec3 across = dFdx(vOwn), up = dFdy(vOwn), facing = abs(cross(across, up));
    vec2 at = (facing.y > max(facing.x, facing.z) ? vOwn.xz : facing.x > facing.z ? vOwn.zy : vOwn.xy) * 70.;
    float over = step(2., mod(floor(at.x) + floor(at.y), 4.));
    return mix(mix(.2, 1.8, over), 1., smoothstep(.7, 1.8, max(length(across), length(up)) * 70.));
}

// The ink of three letters, a gap and three digits. A glyph is five rows of three dots, one octal digit a row.
float registration() {
    const int glyphs[20] = int[](025755, 034443, 074647, 055755, 055655, 044447, 065644, 072222, 055557, 055222,
                                 075557, 026227, 061247, 061616, 055711, 074616, 034757, 071222, 075757, 075716);
    vec2 at = vUv * vec2(33., 7.4) - vec2(3., 1.2), pixel = fwidth(at);
    float ink = 0.;
    for (int i = 0; i < 4; i++) {
        ivec2 spot = ivec2(floor(at + pixel * (vec2(i & 1, i >> 1) - .5) * .7));
        int place = spot.x >> 2, column = spot.x & 3;
        if (place < 0 || place > 6 || place == 3 || column == 3 || spot.y < 0 || spot.y > 4) continue;
        int glyph = glyphs[int(hash(vec2(float(place) * 7.3, vSeed * 613.)) * 9.99) + (place > 3 ? 10 : 0)];
        ink += float(glyph >> (14 - spot.y * 3 - column) & 1) * .25;
    }
    return mix(ink, .3, smoothstep(1.2, 3., pixel.x));
}

void finishCarSurface(inout Surface s, Material material) {
    if (s.kind == WEAVE) s.albedo *= twill();
    if (s.kind == PLATE && material.picture < 0.) s.albedo *= 1. - .94 * registration();
    if (s.kind == PAINT && material.flakes > 0.) {   // they fade out before they shimmer
        vec2 flake = floor(vUv * 900.);
        vec3 tilt = vec3(hash(flake), hash(flake + 7.), hash(flake + 3.)) - .5;
        s.normal = normalize(s.normal + tilt * material.flakes * .12 * fadeOut(2., 9., s.distance));
    }
}
