in float vAlong, vShown;
in vec3 vLight;
layout(location = 0) out vec4 result;

void main() { result = vec4(vLight, .5) * .2 * vShown * max(sin(vAlong * 3.14159), 0.); }
