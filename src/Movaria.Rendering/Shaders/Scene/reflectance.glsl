// How much of a light a surface gives back to the eye.

// The highlight of a rough mirror (GGX).
vec3 glint(vec3 normal, vec3 toEye, vec3 toLight, float roughness, vec3 specular) {
    vec3 between = normalize(toEye + toLight);
    float a = max(roughness * roughness, .002), k = a * .5;
    float facets = a * a / (PI * squared(squared(max(dot(normal, between), 0.)) * (a * a - 1.) + 1.) + 1e-6);
    float unshaded = 1. / (mix(max(dot(normal, toLight), 0.), 1., k) * mix(max(dot(normal, toEye), 1e-3), 1., k) * 4. + 1e-4);
    return mix(specular, vec3(1), pow(1. - saturate(dot(toEye, between)), 5.)) * min(facets * unshaded, 60.);
}

// The share of its surroundings that it mirrors: a fit to the sum of all glints.
vec3 mirrored(Surface s) {
    vec4 r = s.roughness * vec4(-1, -.0275, -.572, .022) + vec4(1, .0425, 1.04, -.04);
    float grazing = min(r.x * r.x, exp2(-9.28 * max(dot(s.normal, s.toEye), 1e-3))) * r.x + r.y;
    return s.specular * (r.z - 1.04 * grazing) + r.w + 1.04 * grazing;
}

// The same for the smooth layer on top of paint.
float mirroredByCoat(Surface s) { return mix(.07, 1., pow(1. - saturate(dot(s.smoothNormal, s.toEye)), 4.)) * s.clearCoat; }

// How squarely a light meets it. In skin the light spreads a little way round.
float facingOf(Surface s, vec3 toLight) {
    float facing = dot(s.normal, toLight);
    return s.kind == SKIN ? squared(saturate((facing + .35) / 1.35)) : max(facing, 0.);
}

// facing: see above. size: the least roughness, since no light is a point.
vec3 answerTo(Surface s, vec3 toLight, float facing, float size) {
    vec3 diffuse = s.kind == SKIN ? s.diffuse * pow(vec3(facing + 1e-4), vec3(-.14, .04, .08)) : s.diffuse;   // red light spreads furthest
    vec3 answer = facing * (diffuse / PI + min(glint(s.normal, s.toEye, toLight, max(s.roughness, size), s.specular), s.glare));
    if (s.clearCoat == 0.) return answer;
    vec3 onCoat = max(dot(s.smoothNormal, toLight), 0.) * glint(s.smoothNormal, s.toEye, toLight, .095, vec3(.04));
    return answer * (1. - mirroredByCoat(s)) + onCoat * s.clearCoat;
}
