// The clear sky: sunlight scattered in the air. It is only ever worked out for the small cubes, never for the screen.
const vec3 RAYLEIGH = vec3(5.8e-6, 13.5e-6, 33.1e-6), OZONE = vec3(.65e-6, 1.881e-6, .085e-6);
const float MIE = 5e-6, PLANET = 6360e3, AIR = 6420e3, SUN_POWER = 12.;

float wayOutOfAir(vec3 from, vec3 ray) {
    float along = dot(from, ray);
    return -along + sqrt(max(along * along - dot(from, from) + AIR * AIR, 0.));
}

// Of air (x) and of dust (y).
vec2 densityAt(vec3 place) { return exp(-max(length(place) - PLANET, -2000.) / vec2(8000., 1200.)); }

// What the sunlight has come through; endless in the planet's shadow.
vec2 depthToSun(vec3 from) {
    float stride = wayOutOfAir(from, frame.toSun) / 6.;
    vec2 depth = vec2(0);
    for (int i = 0; i < 6; i++) {
        vec3 place = from + frame.toSun * (float(i) + .5) * stride;
        if (length(place) < PLANET - 2000.) return vec2(1e9);
        depth += densityAt(place) * stride;
    }
    return depth;
}

vec3 scattered(vec3 ray) {
    vec3 eye = vec3(0, PLANET + 300., 0), sun = frame.toSun, byAir = vec3(0), byDust = vec3(0);
    ray = normalize(vec3(ray.x, max(ray.y, mix(.004, .035, smoothstep(.05, .4, sun.y))), ray.z));
    float stride = wayOutOfAir(eye, ray) / 16.;
    vec2 depth = vec2(0);
    for (int i = 0; i < 16; i++) {
        vec3 place = eye + ray * (float(i) + .5) * stride;
        vec2 here = densityAt(place) * stride;
        depth += here;
        vec2 whole = depth + depthToSun(place);
        vec3 left = exp(-(RAYLEIGH + OZONE * .6) * whole.x - MIE * 1.1 * whole.y);
        byAir += left * here.x;
        byDust += left * here.y;
    }

    const float FORWARDS = .76;
    float cosine = dot(ray, sun), airLobe = 3. / (16. * PI) * (1. + cosine * cosine), g2 = FORWARDS * FORWARDS;
    float dustLobe = 2. * airLobe * (1. - g2) / ((2. + g2) * pow(1. + g2 - 2. * FORWARDS * cosine, 1.5));
    // A stand-in for light that is scattered more than once: blue overhead, white towards the horizon.
    float lowness = wayOutOfAir(eye, normalize(vec3(sun.x, max(sun.y, .02), sun.z))) / 60000.;
    vec3 sunTint = exp(-RAYLEIGH * 6000. * min(lowness, 9.)) * smoothstep(-.12, .25, sun.y);
    vec3 again = (1. - exp(-RAYLEIGH * depth.x - MIE * depth.y * .6)) * sunTint * vec3(.084, .095, .116);
    return SUN_POWER * (byAir * RAYLEIGH * airLobe + byDust * MIE * dustLobe + again);
}

// Dusk as people remember it: rose and violet where plain scattering would give olive.
vec3 atDusk(vec3 sky, vec3 ray) {
    float dusk = fadeOut(.13, .30, frame.toSun.y) * smoothstep(-.20, -.03, frame.toSun.y), low = exp(-max(ray.y, 0.) * 4.5);
    float sunwards = squared(max(dot(normalize(ray.xz + 1e-6), normalize(frame.toSun.xz)), 0.));
    vec3 horizon = mix(vec3(1.25, .72, .68), vec3(1.0, .46, .20), sunwards);
    sky *= mix(vec3(1), mix(vec3(.90, .96, 1.28), horizon, low), dusk);
    return sky + dusk * low * mix(vec3(.14, .055, .045), vec3(.50, .16, .035), sunwards);
}

vec3 nightSky(vec3 ray) {
    float height = max(ray.y, 0.);
    vec3 glowOfTown = vec3(.052, .032, .022) * exp(-height * 7.);
    return mix(vec3(.020, .034, .066), vec3(.005, .013, .038), smoothstep(0., .5, height)) + glowOfTown;
}
