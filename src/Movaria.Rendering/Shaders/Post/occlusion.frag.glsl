// How much of the sky each place sees past what stands close to it, from depth alone.
//include frame.glsl
in vec2 vUv;
out vec4 colour;
uniform sampler2D uDepth;
uniform vec4 uLens;   // tangents of half the width and height, near, far

const float RADIUS = 1.1;
const int TAPS = 10;

// As the camera sees it.
vec3 placeAt(vec2 uv) {
    // This pass has half the size, so its pixels lie between those of the depth; without a firm choice surfaces get stripes.
    vec2 size = vec2(textureSize(uDepth, 0));
    uv = (floor(uv * size + .01) + .5) / size;
    float depth = uLens.z * uLens.w / (uLens.w - textureLod(uDepth, uv, 0.).r * (uLens.w - uLens.z));
    return vec3((uv * 2. - 1.) * uLens.xy, 1.) * depth;
}

void main() {
    vec3 place = placeAt(vUv), normal = normalize(cross(dFdx(place), dFdy(place)));
    normal = faceforward(normal, place, normal);
    float near = fadeOut(150., 300., place.z), hidden = 0.;
    float radius = min(RADIUS, place.z * .22);   // smaller close by, or hands would blacken the dashboard behind them
    float turn = hash(mod(gl_FragCoord.xy, 4.)) * 2. * PI, reach = radius / place.z / uLens.y * .5;
    for (int i = 0; i < TAPS && near > 0.; i++) {
        float angle = turn + float(i) * 2.399963;
        vec2 at = vUv + vec2(cos(angle) * uLens.y / uLens.x, sin(angle)) * sqrt((float(i) + .5) / float(TAPS)) * reach;
        if (at != clamp(at, 0., 1.)) continue;
        vec3 offset = placeAt(at) - place;
        float far = dot(offset, offset);
        hidden += max(dot(offset, normal) - .0024 * place.z - .01 * radius, 0.) / (far + .016 * radius * radius) * step(far, radius * radius * 2.);
    }
    colour = vec4(pow(saturate(1. - hidden * near * radius * .18), 1.6));
}
