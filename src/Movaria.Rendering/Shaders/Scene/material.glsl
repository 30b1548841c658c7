// What lit.vert hands over, and the row of MaterialTable.cs that it names.
in vec3 vWorld, vOwn, vNormal;
in vec2 vUv;
in vec4 vColour;
flat in int vMaterial, vFade;
flat in float vSeed;
uniform samplerBuffer uMaterials;
uniform sampler2DArray uAlbedo;

// As in MaterialKind.
const int FACADE = 1, GROUND = 2, PLANT = 3, PAINT = 4, WATER = 5, POLISHED = 6, SCREEN = 7, WEAVE = 8, PLATE = 9, SHOP = 10;
const int SHUT_LINE = 11, FALLING_WATER = 12, SKIN = 13, DROPS = 14;

struct Material {
    vec3 albedo; float opacity;
    float roughness, metalness, clearCoat, uvScale;
    vec3 emission; float bumpiness;
    float pattern; int kind; float picture, nightOnly;   // pattern and picture are below 0 where there is none
    float flakes, roomLight, paneReflection, litWindows;   // of paint: flakes, metalness and smoothness of the livery, dirt on it; of ground: how much rain seeps away
};

Material readMaterial() {
    int at = vMaterial * 5;
    vec4 a = texelFetch(uMaterials, at), b = texelFetch(uMaterials, at + 1), c = texelFetch(uMaterials, at + 2);
    vec4 d = texelFetch(uMaterials, at + 3), e = texelFetch(uMaterials, at + 4);
    return Material(a.rgb, a.a, b.x, b.y, b.z, b.w, c.rgb, c.a, d.x, int(d.y), d.z, d.w, e.x, e.y, e.z, e.w);
}

// Under the mirror's plane, or lost in a dissolve: there two levels of detail share the pixels between them.
bool isLeftOut() {
    float chance = dither(gl_FragCoord.xy) * 63.;
    return vWorld.y < frame.clipBelow || vFade != 0 && (vFade < 64 ? chance >= float(vFade) : chance < float(vFade - 64));
}
