/*
 * Subscribes to the collisions of each car announced as spawned and answers those with a dynamic
 * prop. Hit cars get an alarm, made at the first knock and found again later, while hit trees draw
 * on one shared pool of leaf effects.
 */
using Movaria.City.Drawing;
using Movaria.Game.City.Effects;
using Movaria.Game.City.Props;
using Movaria.Game.Driving;

namespace Movaria.Game.City.Ambient;

/// <summary>What the street answers when the player runs into it: a tree sheds leaves, a parked car sounds its alarm.</summary>
internal sealed class StreetKnocks : Component
{
    private TreeEffectObjectPool _trees = null!;

    protected override void OnCreated()
    {
        _trees = Object.AddChild("TreeEffectPool").Add(new TreeEffectObjectPool());
        Listen(Topics.Garage.CAR_SPAWNED, OnCarSpawned);
    }

    private void OnCarSpawned(SceneObject car) => car.Get<VehicleController>()?.Collided += OnCollided;

    private void OnCollided(VehicleCollision collision)
    {
        // Walls, ground and anything else without a prop end here.
        if (collision.Other?.Get<DynamicObject>() is not { Prop: { } prop } hit)
            return;

        if (prop.IsCar)
            AlarmOf(prop).StartAlarm();
        else if (hit.IsTree && collision.RelativeVelocity.Length() >= DynamicObject.HitSpeed)
            _trees.SpawnEffects(prop);
    }

    /// <summary>
    /// The search comes first so that a car knocked twice restarts its own alarm instead of gaining
    /// a second one.
    /// </summary>
    private ParkedCarAlarm AlarmOf(PlacedProp car) =>
        World.FindAll<ParkedCarAlarm>().FirstOrDefault(alarm => alarm.Car == car) ?? Object.AddChild("Alarm").Add(new ParkedCarAlarm { Car = car });
}
