// The glow in the air around each lamp. It never shrinks below a few pixels, so a street keeps its chain of lights to the end.
//include frame.glsl
//include lamp.glsl
uniform float uIsFar;   // whether the table is that of the far lamps
out vec2 vCorner;
out vec3 vLight;

const float FEWEST_PIXELS = 7.;

void main() {
    Lamp lamp = readLamp(gl_VertexID / 6);
    bool isSecond = gl_InstanceID == 1;   // of a pair
    vec3 place = lamp.place + rightOf(lamp) * lamp.pairGap * (isSecond ? .5 : -.5), toEye = normalize(frame.eye - place);
    float far = distance(frame.eye, place), ownPixels = lamp.halo * (1. + frame.rain * .5) / (far * frame.pixelAngle);
    float pixels = max(ownPixels, FEWEST_PIXELS);

    float strength = abs(uIsFar - gridShareAt(place)) * frame.lampsLit * (1. - hazeTo(place)) * sqrt(ownPixels / pixels);
    strength *= mix(.25, 1., smoothstep(6., 60., far));   // close by, the lamp itself is seen
    if (lamp.isBeam) strength *= smoothstep(.55, .97, dot(toEye, lamp.ahead));
    if (lamp.halo == 0. || isSecond && lamp.pairGap == 0. || place.y < frame.clipBelow) strength = 0.;
    vLight = lamp.colour / max(max(lamp.colour.r, lamp.colour.g), 1e-3) * strength / frame.exposure;

    // It stands before its lamp, whose housing would cut it.
    vCorner = cornerOf(gl_VertexID);
    gl_Position = frame.viewProjection * vec4(place + toEye * min(lamp.halo * .6 + far * .004, far * .5), 1.);
    if (strength > .002) gl_Position.xy += vCorner * pixels * frame.pixelSize * 2. * gl_Position.w;
}
