// Doubles a picture, softly.
in vec2 vUv;
out vec4 colour;
uniform sampler2D uSource;
uniform vec2 uTexel;

vec3 tap(float x, float y) { return texture(uSource, vUv + vec2(x, y) * uTexel).rgb; }

void main() {
    vec3 corners = tap(-1., -1.) + tap(1., -1.) + tap(-1., 1.) + tap(1., 1.), sides = tap(-1., 0.) + tap(1., 0.) + tap(0., -1.) + tap(0., 1.);
    colour = vec4(tap(0., 0.) * .25 + sides * .125 + corners * .0625, 1.);
}
