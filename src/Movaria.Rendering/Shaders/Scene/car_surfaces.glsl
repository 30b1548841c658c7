// Carbon, number plates, shut lines and metallic paint.
//include registration.glsl

const float THREADS = 200.;   // in a metre

// Threads that run two over and two under, as a factor of brightness; even where they would be smaller than a pixel.
float twill() {
    vec3 across = dFdx(vOwn), up = dFdy(vOwn), facing = abs(cross(across, up));
    vec2 at = (facing.y > max(facing.x, facing.z) ? vOwn.xz : facing.x > facing.z ? vOwn.zy : vOwn.xy) * THREADS;
    float over = step(2., mod(floor(at.x) + floor(at.y), 4.));
    return mix(mix(.2, 1.8, over), 1., smoothstep(.7, 1.8, max(length(across), length(up)) * THREADS));
}

// The share of this pixel that a shut line covers: it is 6 mm wide, and vUv.x counts metres from its middle.
float shutLine(Surface s) {
    float pixel = max(s.uvPixel.x * 1.2, 1e-5);
    return max(min(vUv.x + pixel * .5, .003) - max(vUv.x - pixel * .5, -.003), 0.) / pixel;
}

void finishCarSurface(inout Surface s, Material material) {
    if (s.kind == WEAVE) s.albedo *= twill();
    if (s.kind == PLATE && material.picture < 0.) s.albedo *= registration(vUv, vSeed);
    if (s.kind == PAINT && material.flakes > 0.) {   // they fade out before they shimmer
        vec2 flake = floor(vUv * 900.);
        vec3 tilt = vec3(hash(flake), hash(flake + 7.), hash(flake + 3.)) - .5;
        s.normal = normalize(s.normal + tilt * material.flakes * .12 * fadeOut(2., 9., s.distance));
    }
}
