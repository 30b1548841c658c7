// One flat layer of drifting noise.
uniform sampler2D uNoise;

// Above 0 within a cloud.
float thicknessAt(vec2 at) {
    float noise = texture(uNoise, at).r * .55 + texture(uNoise, at * 2.7 + .3).r * .28 + texture(uNoise, at * 7.1).g * .17;
    return noise - .875 + frame.cloudCover * .84;
}

// Alpha is how much of the sky they hide.
vec4 clouds(vec3 ray, vec3 sky) {
    vec2 at = ray.xz / (max(ray.y, 0.) + .16) * .09 + frame.seconds * .0006;
    float thickness = thicknessAt(at), sunwards = thicknessAt(at + frame.toLight.xz * .01);
    float shade = smoothstep(-.02, .2 + frame.cloudCover * .3, sunwards + (sunwards - thickness) * 1.5), rim = pow(max(dot(ray, frame.toLight), 0.), 8.) * (1. - shade);
    vec3 fromSky = sky * .55 + vec3(.9, .95, 1.05) * dot(sky, vec3(.333)) * .5;
    vec3 colour = fromSky + frame.lightColour * (frame.night > .5 ? .5 : .17) * (mix(1., .26, shade) + rim * 1.6);
    colour *= mix(vec3(1), vec3(1.25, .88, .72), fadeOut(.13, .30, frame.toSun.y) * (1. - frame.night));   // lit from below

#ifdef FAIR
    const float rainBellies = 1.;
#else
    float rainBellies = mix(1., mix(1.15, .45, shade * texture(uNoise, at * 2.3).b * 1.5), frame.rain);
#endif
    vec3 overcast = vec3(.86, .97, 1.14) * dot(fromSky, vec3(.36)) * rainBellies;
    colour = mix(colour, overcast, min(squared(frame.cloudCover) * (.75 + frame.rain * .4), 1.));
    colour += vec3(.040, .027, .021) * frame.night * (1. - ray.y * .7);   // they catch the lights of the town
    return vec4(colour, smoothstep(0., .13, thickness) * smoothstep(.01, .16, ray.y) * .94);
}
