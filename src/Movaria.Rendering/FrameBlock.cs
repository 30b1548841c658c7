using System.Runtime.InteropServices;

namespace Movaria.Rendering;

/// <summary>Mirror of the "Frame" block in frame.glsl; System.Numerics rows arrive there as GL columns.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct FrameBlock
{
    public Matrix4x4 ViewProjection,
        View,
        InverseViewProjection,
        Cascade0,
        Cascade1,
        Cascade2;
    public Vector4 CascadeEnds,
        Camera,
        SunDirection,
        SunColour,
        RealSun,
        Fog,
        Grid,
        Viewport,
        Options,
        RoomLow,
        RoomHigh,
        RoomCentre,
        Ground,
        Fill,
        Lightning;
}

/// <summary>Texture units, fixed for the whole renderer.</summary>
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
        LightCells = 15,
        Joints = 16;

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
        ("uLightCells", LightCells),
        ("uJoints", Joints),
    ];
}
