// The colour of a livery on paint. Its sheet was painted and stored with colours that are already multiplied by their
// alpha, which the conversion from sRGB has bent: the power undoes both.
vec3 liveryColour(vec4 stored, float dirt) {
    vec3 colour = stored.rgb / max(pow(stored.a, 2.2), .0005);
    return mix(min(colour, 1.), vec3(.13, .10, .065), dirt * .5);
}
