// Halves a picture.
in vec2 vUv;
out vec4 colour;
uniform sampler2D uSource;
uniform vec2 uTexel;
uniform float uTaming;   // keeps single hot pixels from flickering

vec3 tap(float x, float y) {
    vec3 light = min(texture(uSource, vUv + vec2(x, y) * uTexel).rgb, 40.);
    return light / (1. + uTaming * dot(light, vec3(.3)));
}

void main() {
    vec3 corners = tap(-1., -1.) + tap(1., -1.) + tap(-1., 1.) + tap(1., 1.), sides = tap(-2., 0.) + tap(2., 0.) + tap(0., -2.) + tap(0., 2.);
    colour = vec4(tap(0., 0.) * .25 + corners * .125 + sides * .0625, 1.);
}
