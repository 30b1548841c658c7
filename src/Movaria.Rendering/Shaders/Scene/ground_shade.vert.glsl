// Dark patches on the ground, each a square that lies under a car or a person; see GroundShades.cs.
//include frame.glsl
uniform vec4 uPatches[128];   // middle and strength; half the width, half the length, each with its size; half the track, the two axles
out vec3 vPlaceAndStrength;   // metres from the middle
flat out vec4 vWheels;
flat out vec2 vHalf;

void main() {
    int patchAt = gl_VertexID / 6 * 4;
    vec2 corner = cornerOf(gl_VertexID);
    vec4 middle = uPatches[patchAt], right = uPatches[patchAt + 1], ahead = uPatches[patchAt + 2];
    vHalf = vec2(right.w, ahead.w);
    vPlaceAndStrength = vec3(corner * vHalf, middle.w);
    vWheels = uPatches[patchAt + 3];
    vec3 world = middle.xyz + right.xyz * corner.x + ahead.xyz * corner.y;
    world.y += .03;   // roads are a little uneven
    // A car that pulls away or brakes dips an end of its patch below the road. Moved towards the eye it is seen all the same;
    // with more than this it would lie over the rims.
    float dip = vWheels.x > 0. ? .03 : 0.;
    gl_Position = frame.viewProjection * vec4(mix(world, frame.eye, .003 + min(dip / max(frame.eye.y - world.y, .1), .1)), 1.);
}
