// Paving and lawns, what rain does to them and to all else, and water.

// The slope of the rings that spread where drops land: fewer of them in lighter rain.
vec2 ripples() {
    vec2 slope = vec2(0);
    for (int i = 0; i < 2; i++) {
        vec2 at = vWorld.xz * (2.6 + float(i));
        float chance = hash(floor(at) + float(i) * 9.), age = fract(frame.seconds * 1.4 + chance);
        vec2 fromDrop = fract(at) - .5 - (vec2(chance, fract(chance * 13.)) - .5) * .4;
        float fromRing = length(fromDrop) - age * .45;
        float isHere = saturate((frame.ripples - .9 * fract(chance * 29.)) * 10.);
        slope += fromDrop / (length(fromDrop) + .01) * sin(fromRing * 42.) * fadeOut(0., .09, abs(fromRing)) * (1. - age) * isHere;
    }
    return slope;
}

// GroundFinish.PuddleAt has the same pattern, for the splashes.
float puddleHere() {
    vec2 at = vWorld.xz * frame.puddleTiling;
    return smoothstep(.53, .61, texture(uNoise, at).r * .62 + texture(uNoise, at * 4.6).g * .38);
}

const float ASPHALT = 0., GRAVEL = 8.;   // as in Pattern

bool isGrass(Surface s) { return s.albedo.g > max(s.albedo.r, s.albedo.b * 1.5) * 1.1; }

// Large stains hide that the pattern repeats; grass is lush here and dry there.
void stain(inout Surface s, float pattern) {
    vec3 wide = texture(uNoise, vWorld.xz * .013).rgb, fine = texture(uNoise, vWorld.xz * .11).rgb;
    s.albedo *= mix(1., .74 + .31 * wide.g + .21 * fine.r, pattern == ASPHALT ? .45 : 1.);   // asphalt has stones of its own, and needs fewer stains
    if (isGrass(s)) s.albedo *= mix(vec3(.62, .78, .72), vec3(1.1, 1.06, .95), smoothstep(.35, .65, wide.b * .7 + fine.g * .3));
}

void wet(inout Surface s, float seepage) {
    float level = smoothstep(.75, .97, s.smoothNormal.y), puddle = 0.;
    if (s.kind == GROUND) {
        level *= mix(1., .12, isGrass(s) ? 1. : seepage);
        // On far slopes the puddles would be a pattern of dots.
        puddle = mix(.3, puddleHere(), fadeOut(300., 900., s.distance)) * level * frame.wetness;
    }
    s.albedo *= mix(1., s.kind == GROUND ? .48 : .8, frame.wetness * (.4 + .6 * level));
    s.roughness = mix(s.roughness, mix(s.roughness * .45, 1. - frame.puddleSmoothness, puddle), frame.wetness * level);
    s.mirror = max(s.mirror, level * frame.wetness * (s.kind == GROUND ? mix(.7, 1., puddle) : .3));
    float stir = puddle * step(.01, frame.ripples) * fadeOut(25., 40., s.distance);
    vec2 slope = stir > 0. ? ripples() * .16 * stir : vec2(0);
    s.normal = normalize(mix(s.normal, s.smoothNormal, puddle * .96) + vec3(slope.x, 0, slope.y));
}

void finishGround(inout Surface s, Material material) {
    if (s.kind == GROUND) {
        float film = frame.wetness * (1. - material.flakes);   // what soaks up the rain stays rough
        if (material.pattern >= 0.) stain(s, material.pattern);
        // Small stones would flicker from afar, and rain fills the gaps between them.
        if (material.pattern == ASPHALT || material.pattern == GRAVEL)
            s.normal = normalize(mix(s.smoothNormal, s.normal, fadeOut(4., 20., s.distance) * mix(1., .2, film)));
        s.roughness *= 1. - frame.groundSmoothness * saturate(s.smoothNormal.y);
        s.glare = mix(.22, 3., film);   // a low light must not burn the markings out of the road
    }
    if (frame.wetness > .01 && s.kind != PLANT) wet(s, material.flakes);
    if (s.kind == PLANT) s.albedo *= mix(1., .65, frame.wetness);   // or they would glow on the dark ground
    if (s.kind == WATER) {
        vec3 swell = texture(uNoise, vWorld.xz * .034 + frame.seconds * .008).rgb, waves = texture(uNoise, vWorld.xz * .23 - frame.seconds * .013).rgb;
        vec2 slope = (swell.rg - swell.gb) * .045 + (waves.rg - waves.gb) * .055;
        s.normal = normalize(vec3(slope.x, 1., slope.y));
        s.mirror = 1.;
    }
    if (s.kind == FALLING_WATER) {
        vec2 streak = vec2(vUv.x * 9., vOwn.y * .12 + frame.seconds * .35);
        s.cover = .12 + .88 * smoothstep(.42, .72, texture(uNoise, streak).b * .65 + texture(uNoise, streak * vec2(2., 6.)).g * .35);
    }
}
