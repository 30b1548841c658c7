using Movaria.Game.Cars;
using Movaria.Game.Cockpit;
using Movaria.Game.Loading;
using Movaria.Game.PhotoStudio;
using Movaria.Game.PhotoStudio.Cars;
using Movaria.Game.PhotoStudio.Controls;
using Movaria.Game.PhotoStudio.Photography;
using Movaria.Game.States;

namespace Movaria.Game.Tests.PhotoStudio;

public sealed class PhotoStudioTests : IDisposable
{
    private readonly StartedGame _game = new(new PhotoStudioOpening());

    public void Dispose() => _game.Dispose();

    [Fact]
    public void TheCameraStopsAtItsLimitsAndTurnsTheShortWay()
    {
        var camera = Find<PhotoStudioCameraController>();
        camera.SetAltitude(true, up: true);
        camera.SetRoll(true, right: true);
        _game.Host.StepFor(0.5f);
        Assert.Equal((0.5f, 6), (camera.Altitude, camera.Roll), (a, b) =>
            MathF.Abs(a.Item1 - b.Item1) < 0.05f && MathF.Abs(a.Item2 - b.Item2) < 0.5f
        );
        _game.Host.StepFor(2);
        Assert.Equal((1, 10), (camera.Altitude, camera.Roll));
        camera.SetAltitude(false, up: false);
        camera.SetRoll(false, right: false);
        _game.Host.StepFor(0.5f);
        Assert.Equal((1, 10), (camera.Altitude, camera.Roll));

        // The sticks on the screen would answer for it.
        Find<PhotoStudioUI>().Enabled = false;
        // Over the front of the car: from 0 degrees to just under 360.
        camera.OrbitStick = new(1, -1);
        _game.Host.StepFor(0.2f);
        Assert.InRange(camera.Yaw, 340, 360);
        _game.Host.StepFor(2);
        Assert.Equal(60, camera.Pitch, 0.5f);
        camera.OrbitStick = new(0, 1);
        _game.Host.StepFor(3);
        Assert.Equal(-10, camera.Pitch, 0.5f);
    }

    [Fact]
    public void TheCarStandsThereOnceSilentlyAndWithoutADriver()
    {
        var spawner = Find<PhotoStudioCarSpawner>();
        int spawned = 0;
        spawner.CarSpawned += _ => spawned++;
        Assert.True(CarsManager.Instance.GetCarAddressSinglePlayer(spawner.ActiveCar!.VariationId, out string address));
        Assert.False(spawner.SpawnCar(address, raiseEvent: true));
        _game.Host.StepFor(3);

        Assert.Equal(0, spawned);
        Assert.Equal(LevelManager.Instance.SelectedCarName(), spawner.ActiveCar!.VehicleId);
        Assert.Null(_game.Host.World.Find<CharacterPlacer>());
        Assert.Empty(_game.Complaints);
    }

    [Fact]
    public void TheSecondSetIsReachedFromTheFirstAndFromItself()
    {
        for (int i = 0; i < 2; i++)
        {
            var before = Find<PhotoStudioUI>();
            _game.Host.Get<UiRoot>().Layers.Select(layer => layer.Content.Find<Button>("nextScene")).OfType<Button>().First().Click();
            _game.Host.Finish(SceneLoaderManager.Settled());
            Assert.NotSame(before, Find<PhotoStudioUI>());
            Assert.Equal(PhotoStudioMaps.PHOTO_STUDIO_2, LevelManager.Instance.GameStateConfiguration.SceneName);
        }

        Assert.Empty(_game.Complaints);
    }

    private T Find<T>()
        where T : class => _game.Host.World.Find<T>()!;
}
