namespace Movaria.Rendering.Gl;

/// <summary>Texture units, fixed for the whole renderer. On <see cref="Scratch"/> textures are made and changed; no shader reads it.</summary>
internal static class Units
{
    public const int Albedo = 0,
        Surface = 1,
        Shadows = 2,
        Specular = 3,
        Diffuse = 4,
        Noise = 5,
        Reflection = 6,
        Custom = 7,
        Objects = 11,
        Visible = 12,
        Materials = 13,
        Lights = 14,
        Spots = 15,
        Joints = 16,
        Pools = 17,
        Roofs = 18,
        Scratch = 19;

    public static readonly (string, int)[] Samplers =
    [
        ("uAlbedo", Albedo),
        ("uSurface", Surface),
        ("uShadows", Shadows),
        ("uSpecular", Specular),
        ("uDiffuse", Diffuse),
        ("uNoise", Noise),
        ("uReflection", Reflection),
        ("uCustom0", Custom),
        ("uCustom1", Custom + 1),
        ("uCustom2", Custom + 2),
        ("uCustom3", Custom + 3),
        ("uObjects", Objects),
        ("uVisible", Visible),
        ("uMaterials", Materials),
        ("uLights", Lights),
        ("uSpots", Spots),
        ("uJoints", Joints),
        ("uPools", Pools),
        ("uRoofs", Roofs),
    ];
}
