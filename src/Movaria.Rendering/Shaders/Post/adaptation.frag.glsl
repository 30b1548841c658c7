// The eye opens a little in shade and closes in glare. The factor is one pixel, and is never read back.
//include frame.glsl
out vec4 colour;
uniform sampler2D uSource;
uniform float uWidest;

void main() {
    // Dark places count little, or a dashboard would bleach the street beyond it.
    float sum = 0.;
    for (int y = 0; y < 4; y++)
        for (int x = 0; x < 6; x++)
            sum += sqrt(min(brightness(textureLod(uSource, (vec2(x, y) + .8) / vec2(6.6, 4.4), 0.).rgb) * frame.exposure, 1.));
    colour = vec4(clamp(pow(.19 / (squared(sum / 24.) + .004), .55), .75, uWidest));
}
