namespace Movaria.Game.Cameras.Views;

/// <summary>Where a chase camera is and what it looks at, on the car.</summary>
/// <param name="Overlook">Where the camera goes from there at town speeds, to see the road before something long and high.</param>
public readonly record struct Framing(Vector3 FollowOffset, Vector3 AimOffset, Vector2 ScreenPosition, Vector3 Overlook)
{
    /// <summary>Added to a trailer's height: over its roof the driver has to see his car too, not only the road.</summary>
    public const float OverTrailer = 0.5f;

    /// <summary>Traffic lights over the road reach up to 6.8 m.</summary>
    private const float OverLights = 7.5f;

    /// <summary>From behind and over the roof, with the tail low in the picture: the upper half is left to the city and the sky.</summary>
    /// <param name="rearEnd">Of what may hide the road. A lorry's own tail is that of its cab.</param>
    /// <param name="reach">1 is close; more shows more of the road.</param>
    public static Framing Behind(float noseZ, float tailZ, float rearEnd, float height, float reach, float fieldOfView)
    {
        float gap = (1.75f + 2.15f * height) * reach,
            eye = EyeOver(height) * (0.15f + 0.85f * reach);
        // Above the roof, so that whatever pulls the camera along this line can't pull it into the cabin.
        var aim = new Vector3(0, height + 0.1f, (noseZ + tailZ) / 2);
        float half = float.DegreesToRadians(fieldOfView / 2),
            pitch = MathF.Atan2(eye, gap) - half * 0.87f / MathF.Pow(reach, 0.25f),
            toAim = MathF.Atan2(eye - aim.Y, aim.Z - tailZ + gap);
        var onScreen = new Vector2(0.5f, 0.5f + MathF.Tan(pitch - toAim) / MathF.Tan(half) / 2);
        return new(new Vector3(0, eye, tailZ - gap), aim, onScreen, OverlookOf(noseZ - rearEnd, height));
    }

    public static Framing Lerp(in Framing from, in Framing to, float share) =>
        new(
            Vector3.Lerp(from.FollowOffset, to.FollowOffset, share),
            Vector3.Lerp(from.AimOffset, to.AimOffset, share),
            Vector2.Lerp(from.ScreenPosition, to.ScreenPosition, share),
            Vector3.Lerp(from.Overlook, to.Overlook, share)
        );

    /// <summary>Behind a bus, a lorry or a loaded trailer: out to the left, and above the traffic lights.</summary>
    private static Vector3 OverlookOf(float length, float height) =>
        new Vector3(-3.4f, OverLights - EyeOver(height), 0) * Math.Clamp((length * height - 14) / 14, 0, 1);

    private static float EyeOver(float height) => 0.55f + 1.3f * height;
}
