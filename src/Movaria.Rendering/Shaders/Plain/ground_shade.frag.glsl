//include frame.glsl
in vec3 vCornerAndStrength;
layout(location = 0) out vec4 result;

void main() {
    vec2 inside = 1. - smoothstep(.5, 1., abs(vCornerAndStrength.xy));
    result = vec4(0, 0, 0, .8 * inside.x * inside.y * vCornerAndStrength.z);
}
