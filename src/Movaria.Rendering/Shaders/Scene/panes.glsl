// The panes of facades, and what lies behind them.

void glaze(inout Surface s, Material material, float chance) {
    vec3 tilt = (fract(chance * vec3(1., 7.7, 23.1)) - .5) * .045;   // no two panes hang quite alike
    s.normal = normalize(mix(s.normal, s.smoothNormal + tilt, s.pane));
    vec3 coating = mix(vec3(1), vColour.rgb, step(.2, material.paneReflection) * .85);   // that of office towers has their colour
    s.specular = mix(s.specular, material.paneReflection * coating, s.pane);
    s.occlusion = mix(s.occlusion, 1., s.pane);
}

void lookIntoRoom(inout Surface s, Material material) {
    vec2 window = floor(vUv) + floor(vColour.gb * 40. + .5) * 3. + floor(vSeed * 91.);
    float chance = hash(window * 1.31), detail = fadeOut(.08, .25, s.uvPixel.x);
    vec3 inside = vec3(.40, .36, .31);
    if (detail > 0.) inside = mix(inside, furnishedRoom(vUv, rayThroughPane(s.toEye, s.smoothNormal), hash(window + 17.), hash(window * 1.7 + 4.)), detail);

    vec3 lamp = mix(vec3(1., .66, .34), vec3(.82, .92, 1.), step(.72, fract(chance * 57.))) * (.35 + .65 * fract(chance * 31.));
    s.emission += s.pane * inside * lamp * material.roomLight * step(1. - frame.lampsLit * material.litWindows, chance);
    s.diffuse = mix(s.diffuse, inside * inside * .3, s.pane);
    glaze(s, material, chance);
}

void lookIntoShop(inout Surface s, Material material) {
    vec3 inside = lookIntoShop(vUv, s.uvPixel, rayThroughPane(s.toEye, s.smoothNormal));
    // Shops are lit by day too, and as brightly as the eye needs it to see into them.
    s.emission += s.pane * inside * material.roomLight * mix(.42, .68, frame.lampsLit) / frame.exposure;
    s.diffuse = mix(s.diffuse, inside * .03, s.pane);
    glaze(s, material, hash(floor(vUv)));
}
