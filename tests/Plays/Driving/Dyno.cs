/*
 * Measures three cars in three states each, as delivered, with each engine part at its highest
 * tier, and with the most powerful combustion engine upgraded likewise. One car goes through its
 * three states in turn, so every measurement builds on the changes before it and their order can't
 * be swapped. Each result must beat the previous one, and the power on display must grow in step
 * with the engine's own. A last part compares how far two suspension set-ups let a car lean.
 */
using Movaria.Game.Cars.Performance;
using Movaria.Game.Cars.Suspension;

namespace Movaria.Plays.Driving;

/// <summary>Three cars as delivered, fully upgraded and with the strongest engine: each step makes them quicker, and none undrivable.</summary>
internal sealed class Dyno : Play
{
    public override float TimeLimit => 900;

    public override async Task Run(Player player)
    {
        foreach (string id in (string[])["tumble", "sarissa", "parcel"])
        {
            await new ProvingGround { Car = id }.Open(player.Game);
            await player.GetReadyToDrive();
            var manager = player.Car.Get<CarPerformanceManager>()!;
            var stock = await Measure(player, manager);
            foreach (var part in manager.Rig.InstalledEngine.EngineUpgrades)
                part.Upgrade(part.MaxTier);
            manager.ApplyCarUpgrades();
            var upgraded = await Measure(player, manager);
            // Electric engines are left out, and the choice goes by base power, before upgrades.
            // Equipping changes which engine is installed, so the upgrade parts are fetched again
            // below and raised for the new one.
            var engine = manager.Rig.Engines.Where(option => !option.Engine.IsElectric).MaxBy(option => option.Engine.BaseCarValues.PowerInKW).Engine;
            engine.Owned = true;
            manager.Equip(engine);
            foreach (var part in manager.Rig.InstalledEngine.EngineUpgrades)
                part.Upgrade(part.MaxTier);
            manager.ApplyCarUpgrades();
            var strongest = await Measure(player, manager);

            player.Check(
                $"{id}: {stock}; upgraded {upgraded}; strongest engine {strongest}",
                stock.IsWorseThan(upgraded) && upgraded.IsWorseThan(strongest)
            );
            // Compares the two growth factors. Shown power from 100 to 150 and driven from 80 to
            // 120 both give 1.5 and pass; driven only to 116 gives 1.45, which is 3.4 % apart and
            // fails.
            player.Check(
                $"{id}: shown and driven power keep their proportion",
                MathF.Abs(upgraded.Shown / stock.Shown / (upgraded.Driven / stock.Driven) - 1) < 0.02f
            );
        }

        await LeanInABend(player);
    }

    /// <summary>
    /// Sprint, top speed and a corner, one after the other from the same spot. The gas key stays
    /// down from the sprint into the top speed run.
    /// </summary>
    private static async Task<Figures> Measure(Player player, CarPerformanceManager manager)
    {
        var car = player.Car;
        car.Teleport(Pose.Origin);
        await player.Wait(1);
        double start = player.Game.Time.Now;
        player.Hold(Key.W);
        await Wait.Until(() => car.SpeedKmh >= 100, atMost: 30);
        float sprint = (float)(player.Game.Time.Now - start);
        car.Teleport(Pose.Origin, 40);
        float top = 0;
        // The highest speed is never below zero, so the first half never holds: it only records
        // the maximum at each poll. The run ends past 1800 m or when the time is up.
        await Wait.Until(() => (top = MathF.Max(top, car.SpeedKmh)) < 0 || car.Transform.Position.Z > 1800, atMost: 30);
        player.Release(Key.W);

        // Round a corner by keys: braked to town speed first, as anybody would.
        car.Teleport(Pose.Origin, 12);
        float slide = 0;
        player.Hold(Key.W);
        player.Hold(Key.D);
        for (int i = 0; i < 30; i++)
        {
            await player.Wait(0.1f);
            // Turns the velocity into the car's own axes, so the angle is that between nose and
            // travel. With 10 m/s ahead and 1 m/s sideways it is 5.7 degrees, the same to the left
            // as to the right.
            var way = Vector3.Transform(car.Velocity, Quaternion.Conjugate(car.Transform.Rotation));
            slide = MathF.Max(slide, float.RadiansToDegrees(MathF.Abs(MathF.Atan2(way.X, way.Z))));
        }

        player.Release(Key.D);
        player.Release(Key.W);
        player.Check($"round a corner by keys it slides {slide:0} degrees at most", slide < 25);
        return new Figures(sprint, top, manager.Rig.ShownHorsePower, car.Engine.PeakPower);
    }

    private static async Task LeanInABend(Player player)
    {
        var lean = new List<float>();
        // The order counts: the check at the end takes the first lean as the soft car's and the
        // second as the stiff one's.
        foreach (var (name, length, scale) in ((string, float, float)[])[("soft-high", 0.35f, 0.67f), ("stiff-low", 0.15f, 1.5f)])
        {
            await new ProvingGround { Car = "veyle" }.Open(player.Game);
            await player.GetReadyToDrive();
            player
                .Game.Get<SuspensionRuntimeApplier>()
                .Apply(
                    player.Car.Get<CarSuspension>()!,
                    new Movaria.Game.Cars.SuspensionTuningState
                    {
                        FrontSpringLength = length,
                        RearSpringLength = length,
                        FrontForceScale = scale,
                        RearForceScale = scale,
                    }
                );
            player.Car.Teleport(Pose.Origin, 17);
            player.Hold(Key.W);
            player.Hold(Key.D);
            await player.Wait(1.6f);
            await player.Picture(name);
            // The height of the unit vector to the right is the sine of the lean: 0.05 means 2.9
            // degrees.
            lean.Add(float.RadiansToDegrees(MathF.Asin(MathF.Abs(player.Car.Transform.Right.Y))));
            player.Release(Key.D);
            player.Release(Key.W);
        }

        player.Check($"a soft, high car leans {lean[0]:0.0} degrees, a stiff, low one {lean[1]:0.0}", lean[0] > 1.4f * lean[1]);
    }

    private readonly record struct Figures(float Sprint, float Top, float Shown, float Driven)
    {
        /// <summary>
        /// Strict in all three, so a tie in any of them fails. A shorter sprint is better, hence
        /// its reversed comparison.
        /// </summary>
        public bool IsWorseThan(Figures other) => Sprint > other.Sprint && Top < other.Top && Shown < other.Shown;

        public override string ToString() => $"0-100 in {Sprint:0.0} s, {Top:0} km/h, {Shown} hp";
    }
}
