//include frame.glsl
in vec3 vPlaceAndStrength;
flat in vec4 vWheels;
flat in vec2 vHalf;
layout(location = 0) out vec4 result;

void main() {
    vec2 place = vPlaceAndStrength.xy, inside = 1. - smoothstep(vHalf - .62, vHalf, abs(place));
    float dark = .5 * inside.x * inside.y;
    vec2 toTyre = vec2(abs(place.x) - vWheels.x, min(abs(place.y - vWheels.y), abs(place.y - vWheels.z))) / vec2(.25, .34);
    dark = max(dark, .95 * (1. - smoothstep(.35, 1., length(toTyre))));
#ifdef PLAIN
    dark *= 1. - .3 * dark;   // finished colours are darker than the light that they stand for
#endif
    result = vec4(0, 0, 0, dark * vPlaceAndStrength.z);
}
