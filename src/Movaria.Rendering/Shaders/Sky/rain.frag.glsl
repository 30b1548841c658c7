//include frame.glsl
//include plain_curve.glsl
in float vAlong, vShown;
in vec3 vLight;
layout(location = 0) out vec4 result;

void main() {
    vec3 light = vLight;
#ifdef PLAIN
    light = shown(light);
#endif
    result = vec4(light, .5) * .2 * vShown * max(sin(vAlong * 3.14159), 0.);
}
