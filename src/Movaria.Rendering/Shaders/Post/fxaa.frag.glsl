// Smooths the edges that multisampling leaves: glints and leaves. The source's alpha is its brightness.
in vec2 vUv;
out vec4 colour;
uniform sampler2D uSource;
uniform vec2 uTexel;

vec4 tap(vec2 texels) { return textureLod(uSource, vUv + texels * uTexel, 0.); }

void main() {
    vec4 middle = tap(vec2(0));
    float nw = tap(vec2(-1, 1)).a, ne = tap(vec2(1, 1)).a, sw = tap(vec2(-1, -1)).a, se = tap(vec2(1, -1)).a;
    float darkest = min(middle.a, min(min(nw, ne), min(sw, se))), brightest = max(middle.a, max(max(nw, ne), max(sw, se)));
    colour = vec4(middle.rgb, 1.);
    if (brightest - darkest <= max(.05, brightest * .13)) return;

    vec2 alongEdge = vec2((nw + ne) - (sw + se), (nw + sw) - (ne + se));
    alongEdge = clamp(alongEdge / (min(abs(alongEdge.x), abs(alongEdge.y)) + max((nw + ne + sw + se) * .03125, .0078)), -6., 6.);
    vec4 near = (tap(-alongEdge / 6.) + tap(alongEdge / 6.)) * .5, far = near * .5 + (tap(-alongEdge * .5) + tap(alongEdge * .5)) * .25;
    colour.rgb = far.a < darkest || far.a > brightest ? near.rgb : far.rgb;
}
