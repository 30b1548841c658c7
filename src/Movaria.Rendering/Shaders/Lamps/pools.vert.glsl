// A square on the picture of the pools for each lamp.
//include frame.glsl
//include lamp.glsl
out vec2 vOffset;
flat out int vLamp;

void main() {
    vLamp = gl_VertexID / 6;
    Lamp lamp = readLamp(vLamp);
    vOffset = cornerOf(gl_VertexID) * lamp.range;
    gl_Position = vec4((lamp.place.xz + vOffset - frame.poolsCorner) * frame.poolsScale * 2. - 1., 0., 1.);
}
