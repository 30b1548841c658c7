//include frame.glsl
//include plain_curve.glsl
in vec2 vCorner;
in vec3 vLight;
layout(location = 0) out vec4 result;

void main() {
    float fromMiddle = length(vCorner), left = max(1. - fromMiddle, 0.);
    vec3 light = vLight * (3.5 * exp(-fromMiddle * fromMiddle * 45.) + .5 * left * left * left);
#ifdef PLAIN
    light = shown(light);
#endif
    result = vec4(light, 0.);
}
