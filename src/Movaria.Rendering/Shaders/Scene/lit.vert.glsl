// Places the copies of a mesh, for every pass.
//include frame.glsl
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec4 aNormalAndSlot;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColour;
layout(location = 4) in uvec4 aJoints;
layout(location = 5) in vec4 aWeights;
uniform samplerBuffer uObjects, uJoints;
uniform usamplerBuffer uVisible;
uniform int uFirst;
uniform mat4 uShadowMatrix;

invariant gl_Position;
out vec3 vWorld, vOwn, vNormal;
out vec2 vUv;
out vec4 vColour;
flat out int vMaterial, vFade;
flat out float vSeed;

void bend(int firstRow, inout vec4 place, inout vec3 normal) {
    ivec4 rows = ivec4(aJoints) * 3 + firstRow;
    vec4 x = vec4(0), y = vec4(0), z = vec4(0);
    for (int i = 0; i < 4; i++) {
        if (aWeights[i] == 0.) continue;
        x += texelFetch(uJoints, rows[i]) * aWeights[i];
        y += texelFetch(uJoints, rows[i] + 1) * aWeights[i];
        z += texelFetch(uJoints, rows[i] + 2) * aWeights[i];
    }
    place = vec4(dot(x, place), dot(y, place), dot(z, place), 1.);
    normal = vec3(dot(x.xyz, normal), dot(y.xyz, normal), dot(z.xyz, normal));
}

void main() {
    uint seen = texelFetch(uVisible, uFirst + gl_InstanceID).r;
    int object = int(seen & 0xFFFFFu) * 4;
    vec4 x = texelFetch(uObjects, object), y = texelFetch(uObjects, object + 1), z = texelFetch(uObjects, object + 2);
    vec4 look = texelFetch(uObjects, object + 3);   // first material, seed, first joint plus one

    vec4 place = vec4(aPosition, 1.);
    vec3 normal = aNormalAndSlot.xyz;
    if (look.z > .5) bend(int(look.z - .5), place, normal);
    vWorld = vec3(dot(x, place), dot(y, place), dot(z, place));
#ifdef CUTOUT
    vec2 wind = vec2(sin(frame.seconds * 1.3 + vWorld.x * .35 + vWorld.y * .4), cos(frame.seconds * 1.1 + vWorld.z * .4));
    vWorld.xz += wind * .12 * (1. - aColour.a);
#endif
    // Cofactors keep normals right under uneven scaling.
    vNormal = vec3(dot(cross(y.xyz, z.xyz), normal), dot(cross(z.xyz, x.xyz), normal), dot(cross(x.xyz, y.xyz), normal));
    vOwn = aPosition;
    vUv = aUv;
    vColour = aColour;
#if !defined(CUTOUT) && !defined(DECAL)
    widenWire(vWorld, vNormal, vColour);
#endif
    vSeed = look.y;
    vFade = int(seen >> 20u);
    vMaterial = int(look.x) + int(aNormalAndSlot.w * 32767. + .25);   // OpenGL 4.1 unpacks half a step higher than 4.2

#if defined(SHADOW)
    gl_Position = uShadowMatrix * vec4(vWorld, 1.);
    gl_Position.z = max(gl_Position.z, -gl_Position.w);   // casters behind the near plane still throw shadows
#elif defined(DECAL)
    gl_Position = frame.viewProjection * vec4(lifted(vWorld, vNormal), 1.);
#else
#ifdef CUTOUT
    gl_Position = frame.viewProjection * vec4(vWorld, 1.);
#else
    gl_Position = frame.viewProjection * vec4(onTop(vWorld, aColour.a), 1.);
#endif
    if (vFade > 63) gl_Position.z -= 4e-7 * gl_Position.w;   // of two levels of detail that dissolve into each other, no pixel may have the same depth
#endif
}
