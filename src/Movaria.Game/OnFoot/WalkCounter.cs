namespace Movaria.Game.OnFoot;

/// <summary>Tells how far somebody has walked.</summary>
public sealed class WalkCounter : Component
{
    /// <summary>Metres in one frame from which he has been put elsewhere.</summary>
    private const float Jump = 10;

    private Vector3 _initialPosition;

    protected override void OnEnabled() => _initialPosition = Transform.Position;

    protected override void OnFrame()
    {
        float metres = Vector3.Distance(_initialPosition, Transform.Position);
        _initialPosition = Transform.Position;
        if (metres is > 0 and < Jump)
            Publish(Topics.Character.DISTANCE_WALKED, metres / 1000);
    }
}
