namespace Movaria.Game.Cameras.Views;

/// <summary>Where a chase camera is and what it looks at, on the car.</summary>
public readonly record struct Framing(Vector3 FollowOffset, Vector3 AimOffset, Vector2 ScreenPosition)
{
    /// <summary>Traffic lights over the road reach up to 6.8 m.</summary>
    private const float OverLights = 7.5f;

    /// <summary>From behind and over the roof, with the tail low in the picture: the upper half is left to the city and the sky.</summary>
    /// <param name="reach">1 is close; more shows more of the road.</param>
    public static Framing Behind(float noseZ, float tailZ, float height, float reach, float fieldOfView)
    {
        float gap = (1.75f + 2.15f * height) * reach,
            eye = EyeOver(height) * (0.15f + 0.85f * reach);
        // Above the roof, so that whatever pulls the camera along this line can't pull it into the cabin.
        var aim = new Vector3(0, height + 0.1f, (noseZ + tailZ) / 2);
        float half = float.DegreesToRadians(fieldOfView / 2),
            pitch = MathF.Atan2(eye, gap) - half * 0.87f / MathF.Pow(reach, 0.25f),
            toAim = MathF.Atan2(eye - aim.Y, aim.Z - tailZ + gap);
        return new(new Vector3(0, eye, tailZ - gap), aim, new Vector2(0.5f, 0.5f + MathF.Tan(pitch - toAim) / MathF.Tan(half) / 2));
    }

    public static Framing Lerp(in Framing from, in Framing to, float share) =>
        new(
            Vector3.Lerp(from.FollowOffset, to.FollowOffset, share),
            Vector3.Lerp(from.AimOffset, to.AimOffset, share),
            Vector2.Lerp(from.ScreenPosition, to.ScreenPosition, share)
        );

    /// <summary>Where the camera has to go from there to see the road before a bus or a lorry: out to the left, and above the traffic lights.</summary>
    public static Vector3 OverlookOf(float length, float height) =>
        new Vector3(-3.4f, OverLights - EyeOver(height), 0) * Math.Clamp((length * height - 14) / 14, 0, 1);

    private static float EyeOver(float height) => 0.55f + 1.3f * height;
}
