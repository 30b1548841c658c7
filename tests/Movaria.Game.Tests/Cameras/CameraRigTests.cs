using Movaria.Game.Cameras;
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Cameras.Turning;
using Movaria.Game.Cameras.Views;
using Movaria.Game.Driving;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Cameras;

public sealed class CameraRigTests : IDisposable
{
    private readonly GameHost _game = GameSetup.Create();
    private readonly CameraData _data;
    private readonly Transform _eye;
    private readonly VirtualCamera _orbit;

    public CameraRigTests()
    {
        _data = _game.Get<CameraData>();
        _data.ResetState();
        var eye = _game.World.Create("Eye");
        eye.Add(new Viewpoint());
        _eye = eye.Add(new CameraBrain()).Transform;
        var target = _game.World.Create("Target").Transform;
        _orbit = _game
            .World.Create("Orbit")
            .Add(
                new VirtualCamera
                {
                    Follow = target,
                    LookAt = target,
                    FollowOffset = new(0, 0, -10),
                }
            );
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void AShotTakesOverByPriorityAndTheViewBlendsBackEvenIfItIsDestroyed()
    {
        var shot = _game.World.Create("Shot", at: Pose.At(new Vector3(0, 20, -10))).Add(new VirtualCamera { Priority = 50, BlendOut = 2 });
        _game.StepFor(0.1f);
        Assert.Equal(20, _eye.Position.Y);

        shot.Object.Destroy();
        _game.StepFor(1);
        Assert.Equal(10, _eye.Position.Y, 0.5f);
        _game.StepFor(1.1f);
        Assert.Equal(0, _eye.Position.Y);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void AGestureCountsOnceAndStopsAtTheLimits(int rate)
    {
        var turn = _orbit.Object.Add(new CamrigCamerasRotationController());
        var zoom = _orbit.Object.Add(new CamrigCameraZoomController());
        (_data.RotationDelta, _data.PinchDelta) = (new Vector2(90, -200), 0.5f);
        for (int i = 0; i < 3 * rate; i++)
            _game.Step(1f / rate);

        // Dragged to the right and down, the view looks to the right from 60 degrees above.
        Assert.Equal(0, Vector3.Distance(_eye.Position, new Vector3(-6, 10.392f, 0)), 0.01f);
        Assert.Equal(1, Vector3.Dot(_eye.Forward, Vector3.Normalize(-_eye.Position)), 0.001f);

        _data.Recenter();
        _game.Step(0.1f);
        Assert.Equal(315, turn.Rotation.X, 0.1f);
        _game.Step(0.11f);
        Assert.Equal((0, 1), (turn.Rotation.Length(), zoom.Zoom));
    }

    [Fact]
    public void ACameraSlidesAsideAtItsSpeed()
    {
        var aside = new CamrigPathOffset { Speed = 2 };
        _orbit.Object.Add(aside);
        aside.SetOffset(Vector3.UnitY * 3);
        _game.StepFor(1);
        Assert.Equal(2, _eye.Position.Y, 0.1f);
        _game.StepFor(1);
        Assert.Equal(3, _eye.Position.Y, 1e-3f);
    }

    [Fact]
    public void TheCamerasOfACarAreFoundAndLedByTheirNames()
    {
        VirtualCamera[] views = [.. ((string[])["Exterior", "ExteriorFar"]).Select(name => _game.World.Create(name).Add(new VirtualCamera()))];
        var cameras = new CamrigSystem(views);
        var live = new List<(string, string)>();
        cameras.OnCameraLive += (now, before) => live.Add((now, before));
        cameras.SetCurrentCamera(CameraMode.Exterior);
        cameras.SetCurrentCamera(CameraMode.ExteriorFar);
        Assert.Equal([("Exterior", ""), ("ExteriorFar", "Exterior")], live);

        cameras.SetCameraPosition("ExteriorFar", Vector3.UnitX);
        Assert.Equal(Vector3.UnitX, views[1].Update(0).Position);
        cameras.SetTargetOverride("ExteriorFar", _orbit.Follow!);
        cameras.SetTargetFollowOffset("ExteriorFar", Vector3.UnitY);
        cameras.SetTargetOverride("Nobody", _orbit.Transform);
        Assert.Equal((Vector3.UnitY, null), (views[1].Update(0).Position, views[0].Follow));
        cameras.SetGlobalTarget(_orbit.Transform);
        Assert.All(views, view => Assert.Equal((_orbit.Transform, _orbit.Transform), (view.Follow, view.LookAt)));

        var cabin = _game.World.Create("Car").AddChild("Cabin");
        CameraController.SetLayerRecursively(cabin.Parent!, Layers.CarInterior);
        Assert.Equal(Layers.CarInterior, cabin.Layer);
    }

    [Fact]
    public void BetweenTwoSpeedsTheViewsMixByTheCurveOfTheSlowerOne()
    {
        CamrigSpeedCamBlender.SpeedCamera At(float speed, Func<float, float>? blend = null) =>
            new(_game.World.Create($"At{speed}", at: Pose.At(Vector3.UnitX * speed)).Add(new VirtualCamera { Enabled = false }), speed, blend);

        var mix = _game.World.Create("Mix").Add(new CamrigSpeedCamBlender { Cameras = [At(0, share => share * share), At(100), At(200)] });
        foreach (var (speed, place) in ((float, float)[])[(0, 0), (50, 25), (150, 150), (300, 200)])
        {
            mix.Speed = speed;
            Assert.Equal(place, mix.Update(0).Position.X, 0.01f);
        }
    }

    [Theory]
    [InlineData(150, 300, true)]
    [InlineData(90, 300, false)]
    [InlineData(920, 300, false)]
    [InlineData(150, 30, false)]
    [InlineData(150, 600, true)]
    public void AMarginIsAShareOfTheWindowOrPixels(float x, float y, bool isFree) =>
        Assert.Equal(isFree, new Padding(Left: 0.1f, Right: 100, Up: 50, Down: 0).Leaves(new(x, y), new(1000, 600)));

    [Fact]
    public void TheOutlineOfTheMarginsTakesNoClicks()
    {
        var root = _game.Get<UiRoot>();
        _orbit.Object.Add(new UICameraInputs { InputPadding = new(0.1f, 100, 50, 0), ShowDebugGUI = true });
        _game.StepFor(0.1f);
        Assert.NotNull(root.Overlay.Content.Find<Element>("TurningArea"));
        Assert.Null(root.HitTest(root.FromPixels(400, 300)));
    }

    [Fact]
    public void ACameraThatChangesSidesTurnsAsFarOnTheOtherOne()
    {
        var turn = _orbit.Object.Add(new CamrigCamerasRotationController { YawAngleInterval = new(20, 120) });
        turn.SetDefaultRotation(60, 10);
        turn.ResetToDefault();
        Assert.Equal(new Vector2(60, 10), turn.Rotation);
        turn.SwapYawInterval();
        Assert.Equal((new(-120, -20), -20f), (turn.YawAngleInterval, turn.Rotation.X));

        turn.YawAngleInterval = AngleInterval.FullCircle;
        turn.SwapYawInterval();
        Assert.Equal(AngleInterval.FullCircle, turn.YawAngleInterval);
    }

    [Theory]
    [InlineData(0, 360, 365, 5)]
    [InlineData(0, 360, -10, 350)]
    [InlineData(-170, 170, 175, 170)]
    public void AFullCircleWrapsAndAnyOtherIntervalEnds(float minimum, float maximum, float angle, float limited) =>
        Assert.Equal(limited, new AngleInterval(minimum, maximum).Limit(angle));

    [Theory]
    [InlineData(0, 1, false, 0.18f)]
    [InlineData(100, 0.04f, false, 0)]
    [InlineData(20, 1, true, 0)]
    public void OnlyBrakingForwardsShudders(float kmh, float brake, bool reverses, float gain) =>
        Assert.Equal(gain, CamrigCameraDecorator.BrakingGain(kmh, brake, reverses), 1e-5f);

    [Fact]
    public void FingersTurnAndZoomOnlyWhileTheyMove()
    {
        var gestures = new FingerGestures();
        Gesture Read(double now, params float[] xs) => gestures.Read([.. xs.Select((x, i) => new Finger(i + 1, new(x, 0), false))], now);

        Assert.Equal(default, Read(0, 100));
        Assert.Equal(new Vector2(40, 0), Read(0.02, 140).Drag);
        Assert.Equal(default, Read(0.04, 140));
        Assert.Equal(default, Read(0.06, 140, 300));
        Assert.Equal(-0.03f, Read(0.08, 90, 350).Pinch, 1e-5f);
        Assert.Equal(default, Read(0.1, 90, 350));
        Read(0.12);
        Assert.True(Read(0.15, 100).IsDoubleTap);
        Read(0.2);
        Assert.False(Read(0.4, 100).IsDoubleTap);
    }
}
