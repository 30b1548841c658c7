// A room behind each window: the ray from the eye goes on through the pane and meets the walls of a box.

// The ray as one sees it who stands before the wall: x to the right, y up, z into the house.
vec3 rayThroughPane(Surface s) {
    vec3 right = normalize(cross(s.smoothNormal, UP) + 1e-6);
    // Bent inwards, or one who drives by would see nothing but side walls.
    return vec3(-dot(s.toEye, right), -s.toEye.y, max(dot(s.toEye, s.smoothNormal), 0.) * 1.1 + .16);
}

// How far a ray goes in a box from the origin to its size, until it meets a side, floor or ceiling, and the back.
vec3 stepsToWalls(vec3 from, vec3 ray, vec3 size) { return mix(from, size - from, step(0., ray)) / max(abs(ray), 1e-4); }

void glaze(inout Surface s, Material material, float chance) {
    vec3 tilt = (fract(chance * vec3(1., 7.7, 23.1)) - .5) * .045;   // no two panes hang quite alike
    s.normal = normalize(mix(s.normal, s.smoothNormal + tilt, s.pane));
    vec3 coating = mix(vec3(1), vColour.rgb, step(.2, material.paneReflection) * .85);   // that of office towers has their colour
    s.specular = mix(s.specular, material.paneReflection * coating, s.pane);
    s.occlusion = mix(s.occlusion, 1., s.pane);
}

// In a box of one bay by one storey.
vec3 furnishedRoom(vec3 ray, float chance, float taste) {
    vec3 from = vec3(fract(vUv), 0.), steps = stepsToWalls(from, ray, vec3(1));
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

void lookIntoRoom(inout Surface s, Material material) {
    vec2 window = floor(vUv) + floor(vColour.gb * 40. + .5) * 3. + floor(vSeed * 91.);
    float chance = hash(window * 1.31), detail = fadeOut(.08, .25, s.uvPixel.x);
    vec3 inside = vec3(.40, .36, .31);
    if (detail > 0.) inside = mix(inside, furnishedRoom(rayThroughPane(s), hash(window + 17.), hash(window * 1.7 + 4.)), detail);

    vec3 lamp = mix(vec3(1., .66, .34), vec3(.82, .92, 1.), step(.72, fract(chance * 57.))) * (.35 + .65 * fract(chance * 31.));
    s.emission += s.pane * inside * lamp * material.roomLight * step(1. - frame.lampsLit * material.litWindows, chance);
    s.diffuse = mix(s.diffuse, inside * inside * .3, s.pane);
    glaze(s, material, chance);
}
