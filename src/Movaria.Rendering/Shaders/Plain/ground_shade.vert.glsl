// Dark patches on the ground, each a square that lies under a car; see GroundShades.cs.
//include frame.glsl
uniform vec4 uPatches[72];   // middle and strength, half the width, half the length
out vec3 vCornerAndStrength;

void main() {
    int patchAt = gl_VertexID / 6 * 3;
    vec2 corner = cornerOf(gl_VertexID);
    vCornerAndStrength = vec3(corner, uPatches[patchAt].w);
    vec3 world = uPatches[patchAt].xyz + uPatches[patchAt + 1].xyz * corner.x + uPatches[patchAt + 2].xyz * corner.y;
    world.y += .03;   // roads are a little uneven
    gl_Position = frame.viewProjection * vec4(mix(frame.eye, world, .997), 1.);
}
