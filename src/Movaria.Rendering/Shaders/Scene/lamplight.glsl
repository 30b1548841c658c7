// Lamps near by are worked out one by one, from the grid; the others come from the picture of their pools.
uniform usamplerBuffer uLightCells;
uniform sampler2D uPools;

vec3 poolsAt(vec2 place, float blur) { return textureLod(uPools, (place - frame.poolsCorner) * frame.poolsScale, blur).rgb; }

// What the lit street throws back at houses, cars and crowns.
vec3 lampBounceOn(Surface s) {
    if (frame.poolsScale == 0.) return vec3(0);
    return poolsAt(vWorld.xz + s.normal.xz * 4., 2.3) * .05 * (1. - .5 * s.normal.y) / (1. + squared(vWorld.y / 12.)) * s.diffuse * s.occlusion;
}

vec3 farLamplightOn(Surface s) {
    if (frame.poolsScale == 0.) return vec3(0);
    float low = s.kind == GROUND ? fadeOut(13., 18., vWorld.y) : fadeOut(3., 9., vWorld.y) * .7;
    return poolsAt(vWorld.xz + s.normal.xz * 2., 0.) * low * (s.diffuse / PI + (s.kind == GROUND ? .02 : 0.));
}

vec3 lightOfLampOn(Surface s, Lamp lamp) {
    vec3 offset = vWorld - lamp.place, toLamp = -offset * inversesqrt(dot(offset, offset) + 1e-4);
    float facing = max(dot(s.normal, toLamp), 0.), strength;
    if (lamp.isBeam) {
        // A true beam would only graze the road and burn out whatever stands in it. This one is kind to the first and spares the second.
        strength = beamAt(lamp, offset);
        facing = facing * .3 + squared(max(s.normal.y, 0.)) * (s.kind == GROUND ? 1. : .25) * (.5 + .5 * s.occlusion);
    } else {
        strength = glowAt(lamp, offset);
        if (s.kind == PLANT) {   // leaves let light through, and may touch the lamp
            facing = facing * .7 + .25;
            strength = min(strength, .9 / (lamp.colour.r + 1.));
        }
    }
    return strength > 0. ? lamp.colour * strength * answerTo(s, toLamp, facing, .13) : vec3(0);
}

vec3 lamplightOn(Surface s) {
    float near = gridShareAt(vWorld);
    vec3 light = vec3(0);
    if (near > 0.) {
        ivec2 cell = ivec2((vWorld.xz - frame.gridCorner) / frame.cellSize);
        uint list = texelFetch(uLightCells, cell.y * int(frame.gridSide) + cell.x).r;
        int first = int(list >> 8u), end = first + int(list & 255u);
        for (int i = first; i < end; i++) light += lightOfLampOn(s, readLamp(int(texelFetch(uLightCells, i).r)));
    }
    return near < 1. ? mix(farLamplightOn(s), light, near) : light;
}
