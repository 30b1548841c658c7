using Movaria.Game.Cameras;
using Movaria.Game.Cockpit;
using Movaria.Game.Cockpit.Gauges;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Resources;
using Movaria.Game.Hud.Instruments;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Game.Tests.Driving;

public sealed class CockpitTests
{
    [Fact]
    public void GaugesAndLampsFollowTheCarAndComeBackAfterARestartOfTheEngine()
    {
        using var game = new StartedGame(new ProvingGround());
        var car = LevelManager.Instance.PlayerCar!;
        var cluster = car.Object.GetInChildren<DashboardElementsContainer>()!;
        var (lamps, gear, speed) = (cluster.DashboardLights, cluster.Get<GearDisplay>()!, cluster.Get<TextGauge>()!);
        var revs = cluster.Gauges.OfType<OrbitalGauge>().Single(gauge => gauge.Type == GaugeType.RPM);
        CameraData.Instance.SetCameraMode(CameraMode.Interior);
        foreach (bool runs in (bool[])[true, false, true])
        {
            car.Engine.StartStop();
            game.Host.StepFor(3);
            Assert.Equal(runs ? ("1", "0") : ("", ""), (gear.Text, speed.Text));
            Assert.Equal(float.Lerp(-125, 125, runs ? car.Engine.Rpm / revs.ValueInterval.Y : 0), revs.CurrentAngle, 2f);
        }

        var needle = new OrbitalGauge
        {
            Type = GaugeType.RPM,
            RotationAxis = Vector3.UnitX,
            MinMaxAngle = new(30, 60),
        };
        cluster.Object.AddChild("Needle").Add(needle);
        Assert.Equal(Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.PI / 6).X, needle.Transform.LocalRotation.X, 1e-5f);

        DamageManager.Instance.UpdateResourceValue(0.4f);
        FuelManager.Instance.UpdateResourceValue(0.15f);
        game.Host.StepFor(0.1f);
        Assert.Equal((true, false, true), (lamps.Oil.IsLit, lamps.Engine.IsLit, lamps.LowFuel.Light!.Active));
        UIFuelAndDamage.Repair();
        UIFuelAndDamage.Refill();
        Assert.Equal((1f, 1f), (DamageManager.Instance.GetResourceValue(), FuelManager.Instance.GetResourceValue()));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void WipersChangeSpeedAndStopWithoutAJump()
    {
        var wiper = new Wiper();
        Run(step: 1, seconds: 1);
        Assert.Equal(70, wiper.Angle, 0.1f);
        Run(step: 2, seconds: 0.75f);
        Assert.Equal(35, wiper.Angle, 0.1f);
        Run(step: 0, seconds: 0.3f);
        Assert.Equal(0, wiper.Angle);

        void Run(int step, float seconds)
        {
            for (int i = 0; i < MathF.Round(seconds * 100); i++)
            {
                float before = wiper.Angle;
                wiper.Advance(step, 0.01f);
                Assert.Equal(before, wiper.Angle, 2.3f);
            }
        }
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(75, 2 / 3f)]
    [InlineData(120, 0.5f)]
    public void TheWheelTurnsLessAtSpeed(float kmh, float ratio) => Assert.Equal(ratio, SteeringWheelController.InteriorRatio(kmh), 1e-5f);
}
