/*
 * Checks that detailed land tiles appear and vanish around a player on the lowest quality and all
 * stay on a higher one. The constructor starts a level, makes a manager and a player object of its
 * own, and tells the scene that no tile is near, so that later changes in Shown come from the
 * manager under test. Initialize comes before Update, and tiles change in Update, not when time
 * passes or the player moves.
 */
using Movaria.Game.City;
using Movaria.Game.City.Terrain;
using Movaria.Game.States;

namespace Movaria.Game.Tests.City;

public sealed class TerrainTests : IDisposable
{
    private const string Map = SceneNames.RACE_TRACK_01;

    private readonly StartedGame _game = new(new CityOpening { Map = Map });
    private readonly TerrainsManager _terrains;
    private readonly Transform _player;

    public TerrainTests()
    {
        _terrains = new(_game.Host.Get<Assets>(), _game.Host.Time, _game.Host.Log);
        _player = _game.Host.World.Create("Player").Transform;
        for (int i = 0; i < Land.TerrainAssets.Count; i++)
            CityMap.Instance.Scene.ShowLand(i, isNear: false);
    }

    private static SceneTerrains Land => SceneTerrains.Of(CityMap.Instance.Generated);

    private static int Shown => Enumerable.Range(0, Land.TerrainAssets.Count).Count(CityMap.Instance.Scene.ShowsLandInDetail);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void OnTheLowestQualityTilesComeAndGoWithThePlayer()
    {
        // Some tiles may show in detail even when none is near, so later counts are compared with
        // this one and not with zero.
        int always = Shown;
        _terrains.Initialize(Map, _player, Land, quality: 0);
        Assert.Equal(always, Shown);
        _terrains.Update();
        int near = Shown;
        Assert.True(near > always);

        // Far away, but they haven't been there for long.
        _game.Host.StepFor(10);
        _player.Position = new(0, 0, 6000);
        _terrains.Update();
        Assert.Equal(near, Shown);
        // Now the tiles have been there long enough, but the player hasn't moved since the last
        // Update, so they stay. The further 21 is what lets them go.
        _game.Host.StepFor(10);
        _terrains.Update();
        Assert.Equal(near, Shown);
        _player.Position += new Vector3(0, 0, 21);
        _terrains.Update();
        Assert.Equal(always, Shown);

        _player.Position = default;
        _terrains.Update();
        Assert.Equal(near, Shown);
        // Clearing takes back the tiles that the manager has shown, without another Update.
        _terrains.ClearData();
        Assert.Equal(always, Shown);
    }

    [Fact]
    public void AnyOtherQualityKeepsAllTiles()
    {
        _terrains.Initialize(Map, _player, Land, quality: 2);
        _game.Host.StepFor(20);
        _player.Position = new(0, 0, 6000);
        _terrains.Update();
        Assert.Equal(Land.TerrainAssets.Count, Shown);
    }
}
