// Everything that is seen and takes light. It is compiled once for each DrawPass: OPAQUE, CUTOUT, DECAL (for Glow, too), BARS, GLASS.
//include frame.glsl
//include material.glsl
//include rooms.glsl
//include surface.glsl
//include car_surfaces.glsl
//include ground.glsl
//include shops.glsl
//include panes.glsl
//include reflectance.glsl
//include daylight.glsl
#ifdef GLASS
//include drops.glsl
#endif
//include lamp.glsl
//include lamplight.glsl
layout(location = 0) out vec4 result;

void main() {
    // Textures and derivatives ask the neighbouring pixels, so all of them come before any pixel is discarded.
    Material material = readMaterial();
    Surface s = surfaceOf(material);
#ifndef CUTOUT
    finishCarSurface(s, material);
    finishGround(s, material);
#endif
#ifdef GLASS
    if (s.kind == DROPS) {
        vec3 water = waterOn(vUv, vColour.r, material.flakes > .5);
        vec3 ray = throughDrop(s.toEye, s.smoothNormal, water.xy);
        s.cover = water.z;
        s.albedo = vec3(0);
        s.emission = frame.indoors > .5 ? roomTowards(ray, 1.) : textureLod(uSpecular, vec3(ray.x, abs(ray.y) + .2, ray.z), 3.).rgb * skyShare(ray);
        s.normal = normalize(s.smoothNormal - ray * .5);
    }
#endif
    s.specular = mix(vec3(s.kind == PLANT ? .012 : .04), s.albedo, material.metalness);
    s.diffuse = s.albedo * (1. - material.metalness);
#ifndef OPAQUE   // those were left out of the depth already, and without this line cards skip what is hidden
    if (s.cover < .02 || isLeftOut()) discard;
#endif
#ifdef CUTOUT
    gl_SampleMask[0] = frame.samples > 1.5 ? int((1u << uint(s.cover * frame.samples + .5)) - 1u) : -1;
#endif
#ifdef OPAQUE
    if (s.pane > .01 && s.kind == FACADE) lookIntoRoom(s, material);
    if (s.pane > .01 && s.kind == SHOP) lookIntoShop(s, material);
#endif

    float underRoof;
    vec3 lamplight = lamplightOn(s, underRoof), direct = sunlightOn(s) + paintLightOn(s);
    vec3 ambient = mix(skyLightOn(s) + lampBounceOn(s), s.diffuse * s.occlusion * tunnelGlow(), underRoof * .95);
    ambient += lamplight;   // lamps throw no shadows: darkened corners must stand in for them
    if (s.kind == SCREEN) {
        ambient *= .1;
        direct *= .05;
    }
    // A single broken pixel would spread through the blurred pictures until everything is black.
    vec3 light = ambient + direct + s.emission;
    if (any(isnan(light))) light = ambient = vec3(0);
    light = clamp(light, 0., 6e4);

    float haze = hazeTo(vWorld) * (1. - underRoof * .8);
    vec3 air = airTowards(-s.toEye);
    if (frame.fogEnd + frame.mist > 0.) {
        float fog = fogBefore(vWorld);
        air = mix(air, frame.fogColour, fog / max(haze + fog, 1e-4));
        haze = 1. - (1. - haze) * (1. - fog);
    }
#if defined(GLASS)
    float alpha = saturate(material.opacity + mirrored(s).r);
    result = s.kind == SHUT_LINE ? vec4(0, 0, 0, shutLine(s) * .95) : vec4(mix(light, air * alpha, haze), alpha) * s.cover;   // premultiplied
#elif defined(DECAL) || defined(BARS)
    result = vec4(mix(light, air, haze), material.opacity * vColour.a * s.cover);
#else
    // Alpha is the share of ambient light: only that is darkened in corners later.
    result = vec4(mix(light, air, haze), saturate(brightness(ambient) / (brightness(light) + 1e-4)) * (1. - haze));
#endif
}
