using Movaria.Rendering.Lighting;

namespace Movaria.Rendering.Plain;

/// <summary>How wide the eye is open. There is no picture of light for it to adapt to, so it goes by the light on a grey street.</summary>
internal sealed class Eye
{
    private const float SecondsToAdapt = .7f;

    /// <summary>What the lamps of a tunnel give its road, as in plain_light.glsl.</summary>
    private static readonly Vector3 TunnelLight = new(.34f, .28f, .2f);

    private float _inTunnel;
    private float? _adaptedAt;

    /// <param name="fromAbove">The light of the sky on the ground.</param>
    public float Adapt(LightingEnvironment sky, Vector3 fromAbove, bool isUnderRoof)
    {
        if (sky.Room is not null)
        {
            _adaptedAt = null;
            return 1;
        }

        var share = sky.Seconds - _adaptedAt is >= 0 and var passed ? 1 - MathF.Exp(-passed / SecondsToAdapt) : 1;
        _adaptedAt = sky.Seconds;
        _inTunnel = float.Lerp(_inTunnel, isUnderRoof ? 1 : 0, share);
        var outside = fromAbove + sky.LightColour * MathF.Max(sky.LightDirection.Y, 0) / MathF.PI;
        return float.Lerp(WidthIn(outside, sky), WidthIn(TunnelLight * MathF.Pow(1.8f / sky.SceneExposure, .7f), sky), _inTunnel);
    }

    private static float WidthIn(Vector3 light, LightingEnvironment sky)
    {
        var seen = Vector3.Dot(light, new(.3f, .5f, .2f)) * sky.SceneExposure * .28f;
        return Math.Clamp(MathF.Pow(.19f / (seen + .004f), .55f), .75f, float.Lerp(2.4f, 1.2f, sky.LampsLit));
    }
}
