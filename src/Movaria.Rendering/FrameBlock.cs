using System.Runtime.InteropServices;

namespace Movaria.Rendering;

/// <summary>
/// What all shaders know about the frame: the block in frame.glsl, member by member. Every four numbers make a row, and
/// a <see cref="Vector3"/> must begin one. Truths are 0 or 1.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
internal struct FrameBlock
{
    public Matrix4x4 ViewProjection,
        InverseViewProjection,
        Cascade0,
        Cascade1,
        Cascade2;
    public Vector3 Eye;
    public float Seconds;
    public Vector3 Ahead;

    /// <summary>Radians that a pixel covers.</summary>
    public float PixelAngle;

    /// <summary>Towards the sun, or the moon.</summary>
    public Vector3 ToLight;
    public float SunIsUp;
    public Vector3 LightColour;
    public float Night;

    /// <summary>Also when it is below the horizon.</summary>
    public Vector3 ToSun;
    public float CloudCover;
    public Vector3 RoomLow;
    public float Indoors;
    public Vector3 RoomHigh;

    /// <summary>Of each pixel of the target.</summary>
    public float Samples;
    public Vector3 RoomCentre;

    /// <summary>How far lamps and windows are lit, 0 to 1.</summary>
    public float LampsLit;
    public Vector2 GridCorner;
    public float CellSize,
        GridSide;
    public Vector2 PoolsCorner;

    /// <summary>From metres to the UVs of the far lamps' pools; 0 while there are none.</summary>
    public float PoolsScale;
    public float Exposure;

    /// <summary>As shares of the target.</summary>
    public Vector2 PixelSize;
    public float ShadowReach,
        ShadowTexel;
    public float FogDensity,
        Rain,
        Wetness,
        PuddleTiling;
    public float GroundSmoothness,
        PuddleSmoothness,
        SkyLight,
        PaintLight;
    public float MirrorShare,
        MirrorHeight,
        ClipBelow,
        Flash;
    public float HasBolt,
        BoltBearing,
        ShadowMaps;

    /// <summary>The row in the table of lamps at which the cells of their grid begin.</summary>
    public float LampCells;

    /// <summary>Of the fog that stands before the background, and of the mist on the ground.</summary>
    public Vector3 FogColour;
    public float FogEnd;
    public Vector3 RoomTint;
    public float Mist;

    /// <summary>The foot of what the camera follows.</summary>
    public Vector3 Subject;
    public float HasSubject;

    /// <summary>How strongly drops ruffle the puddles.</summary>
    public float Ripples;

    /// <summary>Fills the last row.</summary>
    public Vector3 Unused;
}
