// The eye opens a little in shade and closes in glare. The factor is one pixel, and is never read back.
//include frame.glsl
out vec4 colour;
uniform sampler2D uSource;
uniform float uWidest;

void main() {
    float sum = 0.;
    for (int y = 0; y < 4; y++)
        for (int x = 0; x < 6; x++)
            sum += log(dot(textureLod(uSource, (vec2(x, y) + .5) / vec2(6, 4), 0.).rgb, vec3(.3, .6, .1)) * frame.exposure + .004);
    colour = vec4(clamp(pow(.17 / exp(sum / 24.), .55), .75, uWidest));
}
