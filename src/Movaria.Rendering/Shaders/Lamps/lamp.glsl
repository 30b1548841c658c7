// A row of LampTable.cs, and how its light spreads.
uniform samplerBuffer uLights;

struct Lamp {
    vec3 place; float range;
    vec3 colour; float outer;     // the cosine at which the cone ends; of a beam the tangent
    vec3 ahead; float inner;      // the cosine at which it is full; of a beam the tangent of its upper edge
    bool isBeam; float halo, pairGap; bool isUnderRoof;
};

Lamp readLamp(int index) {
    vec4 a = texelFetch(uLights, index * 4), b = texelFetch(uLights, index * 4 + 1);
    vec4 c = texelFetch(uLights, index * 4 + 2), d = texelFetch(uLights, index * 4 + 3);
    return Lamp(a.xyz, a.w, b.rgb, b.w, c.xyz, c.w, d.x > .5, d.y, d.z, d.w > .5);
}

vec3 rightOf(Lamp lamp) { return normalize(cross(UP, lamp.ahead) + 1e-6); }

// A lamp that reaches far is large, and doesn't burn what is close to it.
float glowAt(Lamp lamp, vec3 offset) {
    float far = dot(offset, offset), reach = squared(lamp.range);
    float cone = smoothstep(lamp.outer, lamp.inner, dot(offset, lamp.ahead) * inversesqrt(far + 1e-4));
    return cone * squared(max(1. - squared(far / reach), 0.)) / (far + max(2.5, reach * .025));
}

// A flat fan, as wide as the car where it begins, and cut off at the top.
float beamAt(Lamp lamp, vec3 offset) {
    float ahead = dot(offset, lamp.ahead);
    if (ahead <= 0. || ahead >= lamp.range) return 0.;
    vec3 right = rightOf(lamp);
    float aside = abs(dot(offset, right)) / (1.2 + lamp.outer * ahead), above = dot(offset, cross(lamp.ahead, right)) / (ahead + 1.);
    float underEdge = fadeOut(lamp.inner * -.3 - .015, lamp.inner + .035, above), stray = .1 * fadeOut(0., .45, above);
    return squared(fadeOut(0., 1., aside)) * max(underEdge, stray) * smoothstep(0., 2.8, ahead) * squared(1. - ahead / lamp.range);
}

// 1 where the grid has the lamps, 0 where the far ones have taken over.
float gridShareAt(vec3 place) {
    vec2 fromMiddle = abs((place.xz - frame.gridCorner) / (frame.cellSize * frame.gridSide) - .5);
    return fadeOut(.38, .48, max(fromMiddle.x, fromMiddle.y));
}
