// Lamps near by are worked out one by one, from the grid; the others come from the picture of their pools.
uniform sampler2D uPools;

// As real ones are, tunnels are lit more brightly by day, for eyes that come from the sun.
float tunnelDimmer() { return pow(1.8 / frame.exposure, .7); }

// What their walls throw back.
vec3 tunnelGlow() { return vec3(.085, .068, .048) * tunnelDimmer(); }

vec3 poolsAt(vec2 place, float blur) { return textureLod(uPools, (place - frame.poolsCorner) * frame.poolsScale, blur).rgb; }

// What the lit street throws back at houses, cars and crowns.
vec3 lampBounceOn(Surface s) {
    if (frame.poolsScale == 0.) return vec3(0);
    float share = s.kind == PLANT ? .03 / (brightness(s.diffuse) + .12) : .036 * (1. - .6 * s.normal.y);   // crowns hang right over it, and are dark themselves
    return poolsAt(vWorld.xz + s.normal.xz * 4., 2.3) * share / (1. + squared(vWorld.y / 12.)) * s.diffuse * s.occlusion;
}

vec3 farLamplightOn(Surface s) {
    if (frame.poolsScale == 0.) return vec3(0);
    float low = s.kind == GROUND ? fadeOut(13., 18., vWorld.y) : fadeOut(3., 9., vWorld.y) * .7;
    return poolsAt(vWorld.xz + s.normal.xz * 2., 0.) * low * (s.diffuse / PI + (s.kind == GROUND ? .02 : 0.));
}

// A polished floor has no highlight: it mirrors the lamp itself.
vec3 lightOfLampOn(Surface s, Lamp lamp) {
    vec3 offset = vWorld - lamp.place, toLamp = -offset * inversesqrt(dot(offset, offset) + 1e-4);
    float facing = facingOf(s, toLamp), strength;
    if (lamp.isBeam) {
        // A true beam would only graze the road and burn out whatever stands in it. This one is kind to the first and spares the second.
        strength = beamAt(lamp, offset);
        float asIfFromAbove = squared(max(s.normal.y, 0.)) * (s.kind == PAINT ? .2 : 1.) * (.5 + .5 * s.occlusion);
        vec3 answer = s.kind == POLISHED ? vec3(0) : answerTo(s, toLamp, facing, .13) * .75;
        return strength > 0. ? lamp.colour * strength * (answer + s.diffuse / PI * asIfFromAbove) : vec3(0);
    }

    strength = glowAt(lamp, offset) * (lamp.isUnderRoof ? tunnelDimmer() : 1.);
    if (s.kind == PLANT) {   // leaves let light through, and may touch the lamp
        facing = facing * .8 + .14;
        strength /= 1. + strength * lamp.colour.r * .8;
    }
    return strength > 0. ? lamp.colour * strength * (s.kind == POLISHED ? s.diffuse / PI * facing : answerTo(s, toLamp, facing, .13)) : vec3(0);
}

// Where a lamp hangs from a roof, there is no sky.
float roofOf(Lamp lamp) {
    return lamp.isUnderRoof ? fadeOut(.4, 1., distance(vWorld.xz, lamp.place.xz) / lamp.range) * step(vWorld.y, lamp.place.y + 1.5) : 0.;
}

// A number from the lists of lamps that follow the lamps themselves in their table.
int lampCell(int index) { return int(texelFetch(uLights, int(frame.lampCells) + index / 4)[index % 4]); }

vec3 lamplightOn(Surface s, out float underRoof) {
    underRoof = 0.;
    float near = gridShareAt(vWorld);
    vec3 light = vec3(0);
    if (near > 0.) {
        ivec2 cell = ivec2((vWorld.xz - frame.gridCorner) / frame.cellSize);
        int list = 2 * (cell.y * int(frame.gridSide) + cell.x), first = lampCell(list), end = first + lampCell(list + 1);
        for (int i = first; i < end; i++) {
            Lamp lamp = readLamp(lampCell(i));
            light += lightOfLampOn(s, lamp);
            underRoof += roofOf(lamp);
        }
    }
    underRoof = saturate(underRoof) * near;
    return near < 1. ? mix(farLamplightOn(s), light, near) : light;
}
