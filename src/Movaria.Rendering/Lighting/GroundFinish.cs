using Movaria.Rendering.Materials.Painting;

namespace Movaria.Rendering.Lighting;

/// <summary>How streets and pavements shine, and where the water stands on them when they are wet.</summary>
/// <param name="PuddleTiling">Repeats of the puddles' pattern in a metre.</param>
/// <param name="Smoothness">The share of its roughness that the ground loses.</param>
/// <param name="PuddleSmoothness">1 is a perfect mirror.</param>
/// <param name="Mirrors">Whether wet ground mirrors the street, or only the sky.</param>
public sealed record GroundFinish(float PuddleTiling = .035f, float Smoothness = 0, float PuddleSmoothness = .96f, bool Mirrors = true)
{
    /// <summary>0 on bare ground to 1 in a puddle; the same pattern as in ground.glsl.</summary>
    public float PuddleAt(Vector3 place)
    {
        var uv = new Vector2(place.X, place.Z) * PuddleTiling;
        return Easing.Smooth(.53f, .61f, TextureForge.RedNoise(uv) * .62f + TextureForge.GreenNoise(uv * 4.6f) * .38f);
    }
}
