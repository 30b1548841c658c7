// What a pixel shows before light falls on it.
//include livery.glsl
uniform sampler2DArray uSurface;
uniform sampler2D uNoise, uCustom0, uCustom1, uCustom2, uCustom3;

struct Surface {
    int kind;
    vec3 toEye; float distance;
    vec3 normal;
    vec3 smoothNormal;       // without the pattern's bumps
    vec3 albedo, emission;
    vec3 diffuse, specular;  // the albedo, shared out between the two ways of giving light back
    float roughness, clearCoat, occlusion;
    float cover;             // the share of the pixel that it fills
    float pane;              // 1 on the glass of a facade
    float mirror;            // how far it shows the mirror image of the street
    float glare;             // the brightest that a glint may be
    float curvatureBlur;     // on tight curves a thin lamp shrinks below a pixel, and its reflection would break into dots
    vec2 uvPixel;            // the size of this pixel in UVs
};

// From screen derivatives: meshes carry no tangents.
vec3 bumped(vec3 normal, vec2 bump) {
    vec3 right = dFdx(vWorld), up = dFdy(vWorld), a = cross(up, normal), b = cross(normal, right);
    vec3 alongU = a * dFdx(vUv.x) + b * dFdy(vUv.x), alongV = a * dFdx(vUv.y) + b * dFdy(vUv.y);
    float scale = sign(dot(right, a)) * inversesqrt(max(max(dot(alongU, alongU), dot(alongV, alongV)), 1e-12));
    return normalize((alongU * bump.x + alongV * bump.y) * scale + normal * sqrt(max(1. - dot(bump, bump), .01)));
}

void applyPattern(inout Surface s, Material material) {
    vec3 at = vec3(vUv * material.uvScale, material.pattern), tint = vColour.rgb;
    vec4 relief = texture(uSurface, at);
#ifdef CUTOUT
    // Pictures repeat: at the upper end of a tuft its roots would show again, and beside a leaf dots of another.
    if (s.kind == PLANT) at.xy = mix(at.xy, clamp(at.xy, s.uvPixel * .5, 1. - s.uvPixel * .5), lessThan(abs(at.xy - .5), .5 + s.uvPixel));
    vec4 colour = texture(uAlbedo, at, -.9);   // crisp leaves
    // Seen edge-on a spray of leaves would smear into streaks: it thins out as it turns away.
    if (s.kind == PLANT) colour.a *= smoothstep(.14, .34, abs(dot(normalize(cross(dFdx(vWorld), dFdy(vWorld))), s.toEye)));
    s.cover = saturate((colour.a - .5) / max(fwidth(colour.a), .0001) + .5);
    if (s.kind == PLANT && frame.samples < 1.5) s.cover = step(.5, s.cover);   // a whole pixel for a bit of a leaf would be a dark dot
    if (s.kind == PLANT) s.cover *= step(dither(gl_FragCoord.xy), treeAt(vWorld, material.pattern));
#else
    vec4 colour = texture(uAlbedo, at);
#if defined(BARS)
    s.cover = barsSeenFrom(abs(dot(s.smoothNormal, s.toEye)), colour.a);
#elif defined(DECAL)
    s.cover = colour.a;
#endif
    if (s.kind == FACADE) {
        vec2 across = dFdx(at.xy), up = dFdy(at.xy);
        if (colour.a > IN_OPENING && s.distance < 70.) {
            colour = textureGrad(uAlbedo, at + vec3(behindWall(rayThroughPane(s.toEye, s.smoothNormal)), 0), across, up);
            if (colour.a < IN_OPENING) {
                colour.rgb *= .55;
                relief = vec4(.5, .5, .42, .7);
            }
        }
    }
    if (s.kind == FACADE || s.kind == SHOP) {
        // From afar a pixel holds wall, frame and pane at once, and the mask is their mean.
        float mixed = smoothstep(.05, .25, max(s.uvPixel.x, s.uvPixel.y));
        s.pane = mix(smoothstep(.7, .95, colour.a), smoothstep(.1, 1., colour.a), mixed);
        tint = mix(tint, vec3(1), mix(smoothstep(.2, .45, colour.a), colour.a, mixed));   // only the wall has the house's colour
    }
#endif
#ifdef CUTOUT
    if (s.kind != PLANT && !gl_FrontFacing) {   // the plain back of a sign
        colour.rgb = vec3(.5);
        s.emission = vec3(0);
    }
#endif
    s.albedo *= colour.rgb * tint;
    s.emission *= colour.rgb * tint;
    s.roughness = clamp(s.roughness * relief.b * 2., .03, 1.);
    s.occlusion = relief.a;
    s.normal = bumped(s.normal, (relief.rg * 2. - 1.) * material.bumpiness);
}

void applyLivery(inout Surface s, inout Material material, vec4 picture) {
    float metalness = material.roomLight, smoothness = material.paneReflection, dirt = material.litWindows;
    s.albedo = mix(s.albedo, liveryColour(picture, dirt), picture.a);
    s.roughness = mix(s.roughness, mix(.5 - metalness * mix(.12, .29, smoothness), .85, dirt), picture.a);
    s.clearCoat *= mix(1., smoothness, picture.a);
    material.metalness = mix(material.metalness, metalness * (1. - dirt * .7), picture.a);
    material.flakes *= 1. - picture.a;
}

// One that the object brings: lettering, a plate, a screen, a livery.
void applyPicture(inout Surface s, inout Material material) {
    vec2 uv = vUv * material.uvScale;
    vec4 colour = material.picture < .5 ? texture(uCustom0, uv)
        : material.picture < 1.5 ? texture(uCustom1, uv)
        : material.picture < 2.5 ? texture(uCustom2, uv)
        : texture(uCustom3, uv);
    if (s.kind == PAINT) {
        applyLivery(s, material, colour);
        return;
    }
    if (s.kind != SCREEN) s.albedo = mix(s.albedo, colour.rgb, colour.a);
    s.emission *= colour.rgb;
}

Surface surfaceOf(inout Material material) {
    Surface s;
    s.kind = material.kind;
    s.distance = distance(frame.eye, vWorld);
    s.toEye = (frame.eye - vWorld) / s.distance;
    s.normal = s.smoothNormal = normalize(gl_FrontFacing || s.kind == PLANT ? vNormal : -vNormal);
    s.albedo = material.albedo;
    s.emission = material.emission * mix(1., frame.lampsLit, material.nightOnly);
    s.roughness = material.roughness;
    s.clearCoat = material.clearCoat;
    s.occlusion = s.cover = 1.;
    s.pane = 0.;
    s.mirror = s.kind == POLISHED ? 1. : 0.;
    s.glare = s.kind == PLANT ? 0. : 60.;   // glints would give the flat sprays of leaves away
    s.uvPixel = fwidth(vUv);
    vec3 ray = reflect(-s.toEye, s.normal);
    s.curvatureBlur = min(.2 * log2(max(max(length(dFdx(ray)), length(dFdy(ray))) * 200., 1.)), .9);

    if (material.pattern >= 0.) {
        applyPattern(s, material);
    } else {
        s.albedo *= vColour.rgb;
        s.emission *= vColour.rgb;
    }
    if (material.picture >= 0.) applyPicture(s, material);
    return s;
}
