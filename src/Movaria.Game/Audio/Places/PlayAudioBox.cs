using Movaria.Game.States;

namespace Movaria.Game.Audio.Places;

/// <summary>An ambience that is all around while the player's car is in a box, and fades within some metres of it.</summary>
public sealed class PlayAudioBox : PlayAudioSource
{
    public PlayAudioBox() => Curve = null;

    /// <summary>Of the box around the object, in metres.</summary>
    public required Vector3 Size { get; init; }

    public float FalloffDistance { get; init; } = 10;

    public float BaseVolume { get; init; } = 1;

    public float VolumeAt(Vector3 point)
    {
        var outside = Vector3.Max(Vector3.Abs(Transform.ToLocal(point)) - Size / 2, Vector3.Zero);
        return BaseVolume * MathF.Max(0, 1 - outside.LengthSquared() / (FalloffDistance * FalloffDistance));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Source.Volume = 0;
    }

    protected override void OnFixedStep()
    {
        if (Source.IsPlaying && LevelManager.InstanceOrNull?.PlayerCar.Alive is { } car)
            Source.Volume = VolumeAt(car.Transform.Position);
    }
}
