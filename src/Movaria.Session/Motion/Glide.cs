namespace Movaria.Session.Motion;

/// <summary>
/// A difference that fades: a critically damped spring. It goes on with the speed that was seen before, so nothing jerks,
/// and doesn't swing over.
/// </summary>
internal readonly record struct Glide(Vector3 Gap, Vector3 Speed)
{
    private const float Time = 0.12f;

    public (Vector3 Gap, Vector3 Speed) After(float seconds)
    {
        float fade = MathF.Exp(-seconds / Time);
        Vector3 push = Speed + Gap / Time;
        Vector3 gap = (Gap + push * seconds) * fade;
        return (gap, push * fade - gap / Time);
    }
}

/// <summary>Rotations as vectors: the axis, as long as the angle in radians. Small ones can be added and scaled.</summary>
internal static class Turns
{
    public static Vector3 Between(Quaternion from, Quaternion to)
    {
        Quaternion turn = to * Quaternion.Conjugate(from);
        if (turn.W < 0)
            turn = -turn;
        var axis = new Vector3(turn.X, turn.Y, turn.Z);
        float sine = axis.Length();
        return sine < 1e-6f ? Vector3.Zero : axis * (2 * MathF.Atan2(sine, turn.W) / sine);
    }

    public static Quaternion ToRotation(Vector3 turn)
    {
        float angle = turn.Length();
        return angle < 1e-6f ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(turn / angle, angle);
    }
}
