in vec2 vCorner;
in vec3 vLight;
layout(location = 0) out vec4 result;

void main() {
    float fromMiddle = length(vCorner), left = max(1. - fromMiddle, 0.);
    result = vec4(vLight * (3.5 * exp(-fromMiddle * fromMiddle * 45.) + .5 * left * left * left), 0.);
}
