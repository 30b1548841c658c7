// A room behind each window: the ray from the eye goes on through the pane and meets the walls of a box.

// The ray as one sees it who stands before the wall: x to the right, y up, z into the house.
vec3 rayThroughPane(vec3 toEye, vec3 normal) {
    vec3 right = normalize(cross(normal, UP) + 1e-6);
    // Bent inwards, or one who drives by would see nothing but side walls.
    return vec3(-dot(toEye, right), -toEye.y, max(dot(toEye, normal), 0.) * 1.1 + .16);
}

// Windows stand 20 cm behind the wall. From the mask's value on one looks into their opening, and this far beside the place
// in the wall is what one sees in it: the window, or at a slant the side of the opening.
const float IN_OPENING = .56;
vec2 behindWall(vec3 ray) {
    vec2 aside = ray.xy / ray.z * .065;
    return aside / max(1., length(aside) / .17);
}

// How far a ray goes in a box from the origin to its size, until it meets a side, floor or ceiling, and the back.
vec3 stepsToWalls(vec3 from, vec3 ray, vec3 size) { return mix(from, size - from, step(0., ray)) / max(abs(ray), 1e-4); }

// In a box of one bay by one storey.
vec3 furnishedRoom(vec2 uv, vec3 ray, float chance, float taste) {
    vec3 from = vec3(fract(uv), 0.), steps = stepsToWalls(from, ray, vec3(1));
    float nearest = min(min(steps.x, steps.y), steps.z);
    vec3 hit = from + ray * nearest, colour;
    if (nearest == steps.y) {
        colour = ray.y < 0. ? vec3(.24, .17, .11) : vec3(.66) + 1.4 * fadeOut(.06, .16, distance(hit.xz, vec2(.5, .4)));
    } else {
        float along = nearest == steps.z ? hit.x : hit.z;
        colour = mix(vec3(.58, .50, .41), vec3(.44, .49, .52), taste) * (nearest == steps.z ? 1. : .8);
        float cupboard = step(.45, fract(along * 1.3 + chance)) * step(hit.y, .35 + chance * .4);
        float picture = step(abs(fract(along * 1.3 + chance) - .22), .12) * step(abs(hit.y - .58), .09);
        colour *= 1. - .55 * max(cupboard, picture);
    }
    colour *= .45 + .75 * exp(-distance(hit, vec3(.5, .9, .45)) * 1.6);

    float fromEdge = min(from.x, 1. - from.x) * 2.;
    float curtain = step(taste, .38) * fadeOut(0., .02, fromEdge - .55 - chance * .25), blind = step(.75, taste) * step(.5 + chance * .3, from.y);
    return mix(colour, vec3(.56, .50, .43) * (.88 + .12 * sin(from.x * 70.) * curtain), max(curtain, blind));
}
