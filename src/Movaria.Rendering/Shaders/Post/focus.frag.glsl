// Depth of field: every point out of focus spreads into a disc, and this gathers all discs that reach the pixel.
// Corners are darkened here, since what is blurred has none to darken later.
//include frame.glsl
//include occlusion_at.glsl
in vec2 vUv;
out vec4 colour;
uniform sampler2D uScene, uDepth;
uniform vec4 uLens;   // focus distance, radius of the disc of a point at infinity, near, far

const float WIDEST = .028;   // as a share of the picture's height, as all radii are
const int TAPS = 110;

float farAt(vec2 uv) { return uLens.z * uLens.w / (uLens.w - textureLod(uDepth, uv, 0.).r * (uLens.w - uLens.z)); }

float discOf(float far) { return min(abs(1. - uLens.x / far) * uLens.y, WIDEST); }

void main() {
    vec4 middle = texture(uScene, vUv);
    vec3 own = middle.rgb * mix(1., occlusionAt(vUv), saturate(middle.a)), sum = min(own, 60.) / float(TAPS);
    float here = farAt(vUv), ownDisc = discOf(here), weight = 1. / float(TAPS), soft = frame.pixelSize.y, turn = hash(mod(gl_FragCoord.xy, 4.)) * 2. * PI;
    float widest = max(min(max(uLens.y, discOf(uLens.z * 8.)), WIDEST), soft);
    vec2 toUv = vec2(frame.pixelSize.x / frame.pixelSize.y, 1.);
    for (int i = 0; i < TAPS; i++) {
        // More of them near the middle, where the small discs are; so each further out stands for more.
        float share = (float(i) + .5) / float(TAPS), radius = share * widest, angle = float(i) * 2.399963 + turn;
        vec2 uv = vUv + vec2(cos(angle), sin(angle)) * radius * toUv;
        float there = farAt(uv), disc = discOf(there);
        // What lies behind doesn't spread over something sharp in front of it.
        if (there > here) disc = min(disc, ownDisc * 2.);
        vec4 seen = textureLod(uScene, uv, 0.);
        sum += mix(sum / weight, min(seen.rgb, 60.), smoothstep(radius - soft, radius + soft, disc)) * share;
        weight += share;
    }
    colour = vec4(sum / weight, smoothstep(1.5, 4., ownDisc / soft));   // alpha: how far grade.frag may smooth the noise
}
