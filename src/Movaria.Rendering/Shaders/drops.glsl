// Rain on a car's glass, for both looks. uCustom0 is the wipers' mask: see WiperMask.cs.

// 1 where the glass has been rained on for a while, 0 where a blade has just passed.
float wetAt(vec2 at, float isWiped) { return mix(1., textureLod(uCustom0, at / 2.6 + vec2(.5, 0), 0.).a, isWiped); }

// Drops that sit still and grow, at most one a cell.
vec3 beads(vec2 at, float isWiped, float cell, float pixel) {
    at.y += hash(vec2(floor(at.x / cell), cell)) * cell;   // columns at different heights, or their rows would show
    vec2 id = floor(at / cell);
    float chance = hash(id + cell * 9e3), other = fract(chance * 57.);
    vec2 middle = (id + .3 + .4 * vec2(other, fract(chance * 131.))) * cell;
    float radius = cell * (.1 + .2 * other) * smoothstep(chance * .75 + .05, chance * .75 + .25, wetAt(middle, isWiped));
    vec2 off = (at - middle) / (radius + 1e-5) * vec2(1, .7);
    return vec3(off, saturate((1. - length(off)) * radius / pixel + .5) * step(1e-4, radius));
}

// Drops that have become too heavy run down, each in a lane of its own, and leave a streak.
vec3 runners(vec2 at, float isWiped, float pixel) {
    const float LANE = .045, ROUND = 1.3;
    float lane = floor(at.x / LANE), chance = hash(vec2(lane, 3.)), way = frame.seconds * (.05 + .16 * chance) + chance * 37.;
    way += .03 * sin(frame.seconds * 1.7 + chance * 50.);   // they stop and go
    float above = mod(at.y + way, ROUND) - ROUND * .5, x = (lane + .3 + .4 * hash(vec2(lane, floor((at.y + way) / ROUND)))) * LANE;
    float size = .004 + .003 * chance, streak = saturate(above / .16);
    x += .003 * sin((at.y - above) * 41.) + .002 * sin(at.y * 60. + chance * 9.);
    vec2 off = vec2(at.x - x, above) / vec2(above > 0. ? size * (1. - .65 * smoothstep(0., .012, above)) : size, size * 1.3);
    float cover = above > 0. ? (1. - abs(off.x)) * fadeOut(.02, .16, above) : 1. - length(off);
    off.y = clamp(off.y, -1., .8 - streak);
    return vec3(off, saturate(cover * size / pixel * 2.) * smoothstep(.35, .5, wetAt(vec2(x, at.y - above), isWiped)) * step(0., cover));
}

// xy: how far the water's surface leans there; z: the share of the pixel that it covers.
vec3 waterOn(vec2 at, float isWiped, bool isFine) {
    float pixel = max(max(fwidth(at.x), fwidth(at.y)), 1e-5);
    vec3 water = beads(at, isWiped, .017, pixel), run = runners(at, isWiped, pixel);
    if (isFine) {
        vec3 small = beads(at, isWiped, .007, pixel);
        water = mix(small, water, water.z);
    }
    water = mix(water, run, run.z);
    // From afar they are a dim film.
    return vec3(water.xy, mix(water.z, .12, smoothstep(.002, .006, pixel)));
}

// A drop is a lens: it shows the world upside down, the road above and the sky below.
vec3 throughDrop(vec3 toEye, vec3 normal, vec2 lean) {
    vec3 right = normalize(cross(UP, normal) + 1e-4), up = cross(normal, right);
    return normalize(-toEye - (right * lean.x + up * lean.y) * 1.1);
}

// How much of the sky's light comes from there.
float skyShare(vec3 ray) { return .16 + .84 * smoothstep(-.35, .45, ray.y); }
