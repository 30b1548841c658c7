// The light that a lamp throws on level ground.
//include frame.glsl
//include lamp.glsl
in vec2 vOffset;
flat in int vLamp;
out vec4 colour;

const float TALLEST_MAST = 8.5;   // a lamp that is higher stands on a viaduct

void main() {
    Lamp lamp = readLamp(vLamp);
    vec3 offset = vec3(vOffset.x, -clamp(lamp.place.y, 1., TALLEST_MAST), vOffset.y);
    colour = vec4(lamp.colour * glowAt(lamp, offset) * -normalize(offset).y, 1.);
}
