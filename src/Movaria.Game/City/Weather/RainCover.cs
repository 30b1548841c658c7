using Movaria.Game.States;

namespace Movaria.Game.City.Weather;

/// <summary>Blocks the rain while the player's car is under a tunnel's roof, a bridge or a canopy.</summary>
internal sealed class RainCover : Component
{
    private const float RAY_CAST_HEIGHT = 78,
        Headroom = 2;

    [Inject]
    private PhysicsModule _physics;
    private bool _isCovered;

    protected override void OnFixedStep()
    {
        bool isCovered = LevelManager.InstanceOrNull?.PlayerTransform is { } player && IsCovered(player.Position);
        if (isCovered != _isCovered)
            RainManager.SetExternalRainBlocked(_isCovered = isCovered);
    }

    private bool IsCovered(Vector3 place) =>
        _physics.RayCast(place + Vector3.UnitY * RAY_CAST_HEIGHT, -Vector3.UnitY, RAY_CAST_HEIGHT - Headroom, Layers.Roads | Layers.Default, out _);
}
