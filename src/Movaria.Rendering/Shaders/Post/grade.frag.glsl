// From light to the colours of the screen. Alpha is the brightness, for the smoothing of edges.
//include frame.glsl
//include occlusion_at.glsl
in vec2 vUv;
out vec4 colour;
uniform sampler2D uScene, uBloom, uAdaptation, uDepth;
uniform float uBloomShare, uContrast, uSaturation;
uniform vec3 uTint;
uniform float uGrain, uEdgeSoftness, uSoftens;
uniform vec4 uEdge;   // the colour into which the edges fade, and how far in
uniform vec3 uHeat;   // strength, near, far

float distanceAt(vec2 uv) { return uHeat.y * uHeat.z / (uHeat.z - textureLod(uDepth, uv, 0.).r * (uHeat.z - uHeat.y)); }

// Hot air over far ground: what is seen through it trembles, and the road mirrors the sky like water.
vec3 throughHeat(vec3 seen) {
    vec4 far = frame.inverseViewProjection * vec4(vUv * 2. - 1., 1., 1.);
    vec3 ray = normalize(far.xyz / far.w - frame.eye);
    float strength = uHeat.x * fadeOut(.006, .05, abs(ray.y)) * smoothstep(110., 420., distanceAt(vUv));
    if (strength < .01) return seen;
    vec2 wave = sin(vec2(vUv.y * 640. - frame.seconds * 7.3, vUv.y * 410. + vUv.x * 55. + frame.seconds * 5.1)) + sin(vec2(vUv.x * 130. + frame.seconds * 4.3, vUv.x * 210. - frame.seconds * 6.1));
    vec2 at = vUv + wave * vec2(.00075, .0006) * strength;
    if (distanceAt(at) > 110.) seen = texture(uScene, at).rgb;
    vec4 above = frame.viewProjection * vec4(frame.eye + vec3(ray.x, -ray.y * 1.6, ray.z) * 900., 1.);
    float mirage = strength * smoothstep(-.001, -.004, ray.y) * fadeOut(.011, .019, -ray.y + wave.y * .0008) * .62;
    return mix(seen, texture(uScene, above.xy / above.w * .5 + .5 + wave * .0012).rgb, mirage);
}

// A fit to the ACES curve: a soft shoulder, on which colours bleach towards white.
vec3 filmic(vec3 x) {
    x = mat3(.59719, .076, .0284, .35458, .90834, .13383, .04823, .01566, .83777) * x;
    x = (x * (x + .0245786) - .000090537) / (x * (.983729 * x + .432951) + .238081);
    return clamp(mat3(1.60475, -.10208, -.00327, -.53108, 1.10813, -.07276, -.07367, -.00605, 1.07602) * x, 0., 1.);
}

// Grains of silver are larger than a pixel, and show most in the half tones.
vec3 grained(vec3 shown) {
    vec2 grain = gl_FragCoord.xy / 1.6 + floor(fract(frame.seconds * 7.3) * 4096.), cell = floor(grain), at = grain - cell;
    float noise = mix(mix(hash(cell), hash(cell + vec2(1, 0)), at.x), mix(hash(cell + vec2(0, 1)), hash(cell + vec2(1)), at.x), at.y) - .5;
    float tone = dot(shown, vec3(.2126, .7152, .0722));
    return shown + noise * uGrain * .3 * (.25 + 2.5 * tone * (1. - tone));
}

// The discs of focus.frag have noise that repeats every four pixels, too.
vec3 softened(vec4 scene) {
    if (uSoftens * scene.a == 0.) return scene.rgb;
    vec3 sum = vec3(0);
    for (int y = 0; y < 4; y++)
        for (int x = 0; x < 4; x++)
            sum += texture(uScene, vUv + (vec2(x, y) - 1.5) * frame.pixelSize).rgb;
    return mix(scene.rgb, sum / 16., scene.a);
}

void main() {
    vec4 scene = texture(uScene, vUv);
    if (uHeat.x > 0.) scene.rgb = throughHeat(scene.rgb);
    vec3 light = mix(softened(scene) * mix(1., occlusionAt(vUv), saturate(scene.a)), texture(uBloom, vUv).rgb, uBloomShare);
    vec3 shown = pow(filmic(light * 1.5 * frame.exposure * uTint * texelFetch(uAdaptation, ivec2(0), 0).r), vec3(1. / 2.2));
    shown = mix(vec3(dot(shown, vec3(.2126, .7152, .0722))), shown, uSaturation);
    shown = mix(shown, shown * shown * (3. - 2. * shown), uContrast);
    shown *= 1. - dot(vUv - .5, vUv - .5) * .42;
    vec2 outwards = abs(vUv - .5) * uEdge.a * 2.4;
    shown = mix(uEdge.rgb, shown, pow(saturate(1. - dot(outwards, outwards)), .4 + uEdgeSoftness * 4.));
    if (uGrain > 0.) shown = clamp(grained(shown), 0., 1.);
    shown += (hash(gl_FragCoord.xy) - .5) / 255.;   // against bands in the sky
    colour = vec4(shown, dot(shown, vec3(.299, .587, .114)));
}
