// Streaks in a box that wraps around the camera; each is made from its number alone.
//include frame.glsl
uniform samplerCube uDiffuse;
out float vAlong, vShown;
out vec3 vLight;

const vec3 BOX = vec3(24., 14., 24.), FALL = vec3(1.2, -11., .6);

void main() {
    float drop = float(gl_VertexID / 6);
    vec3 chance = vec3(hash(vec2(drop, 1.)), hash(vec2(drop, 2.)), hash(vec2(drop, 3.)));
    vec3 offset = mod(chance * BOX + FALL * frame.seconds * (.9 + chance.x * .2) - frame.eye, BOX) - BOX * .5;
    float far = length(offset);
    vec2 corner = cornerOf(gl_VertexID);
    vAlong = corner.y * .5 + .5;
    vShown = smoothstep(1.7, 2.8, far) * fadeOut(9., 12., far);   // none inside the car, none at the box's edge
    vLight = textureLod(uDiffuse, UP, 0.).rgb * 1.5 + vec3(.085, .075, .07) * frame.night + frame.flash * .4;
    offset += normalize(FALL) * vAlong * .55 + normalize(cross(offset, FALL)) * corner.x * (.0016 + far * .0006);
    gl_Position = frame.viewProjection * vec4(frame.eye + offset, 1.);
}
