using Movaria.Game.Options;
using Movaria.Game.States;

namespace Movaria.Game.City.Terrain;

/// <summary>Lets the map's land follow the player, in the car or on foot, as the quality asks for.</summary>
internal sealed class StreamedLand : Component
{
    private TerrainsManager _terrains = null!;
    private bool _isFollowing;

    protected override void OnCreated() => _terrains = new(GameHost.Current.Get<Assets>(), Time, Log);

    protected override void OnFrame()
    {
        if (LevelManager.InstanceOrNull?.PlayerTransform is { } player)
        {
            Transform.Position = player.Position;
            if (!_isFollowing)
                Begin();
        }

        _terrains.Update();
    }

    protected override void OnDestroyed() => _terrains.ClearData();

    private void Begin()
    {
        _isFollowing = true;
        var map = CityMap.Instance;
        int quality = LevelDetail.Current.Quality;
        if (quality == 0)
            for (int i = 0; i < map.Generated.Land.Count; i++)
                map.Scene.ShowLand(i, isNear: false);
        _terrains.Initialize(Object.Scene.Name, Transform, SceneTerrains.Of(map.Generated), quality);
    }
}
