using Movaria.Game.States;

namespace Movaria.Game.City.Respawn;

/// <summary>Asks for a respawn when the car, or who walks, has fallen off the map or into the water.</summary>
public sealed class DetectionRespawn : Component
{
    public const float FORCED_RESPAWN_HEIGHT = -10;
    public const string OUTSIDE_USA = SceneNames.OUTSIDE_USA;
    public const string OUTSIDE_GERMANY = SceneNames.OUTSIDE_GERMANY;

    private const float WadingDepth = 1.2f;

    private float _respawnHeight;
    private double _lastRespawnTime = -1;

    /// <summary>The sea has a shallow shore, on which a car could drive about under water.</summary>
    private bool IsLost =>
        Transform.Position.Y < _respawnHeight || CityMap.InstanceOrNull?.IsUnderWater(Transform.Position + Vector3.UnitY * WadingDepth) == true;

    protected override void OnCreated() =>
        _respawnHeight = LevelManager.InstanceOrNull?.GameStateConfiguration.MapName is OUTSIDE_USA or OUTSIDE_GERMANY ? -20 : FORCED_RESPAWN_HEIGHT;

    protected override void OnFixedStep()
    {
        if (!IsLost || Time.Now - _lastRespawnTime < 1)
            return;

        _lastRespawnTime = Time.Now;
        if (!RespawnSystem.IsAllowed)
            return;

        Publish(Object.Tag == Tag.Pedestrian ? Topics.Respawn.RESPAWN_CHARACTER : Topics.Respawn.RESPAWN_CAR);
        Publish(Topics.Respawn.CAR_RESCUED);
    }
}
