using Movaria.Game.City;
using Movaria.Game.City.Props;
using Movaria.Game.City.Rails;
using Movaria.Game.City.Traffic;
using Movaria.Game.Driving.Resources;
using Movaria.Game.FreeRide;
using Movaria.Game.OnFoot.Movement;
using Movaria.Game.States;
using Movaria.Physics.Contacts;
using Movaria.Plays.City;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Plays.Driving;

/// <summary>On all maps leaves each motorway and each road through open land at its limit, and comes back from the land beside it, without being thrown.</summary>
internal sealed class StrayAnywhere : Play
{
    /// <summary>Metres beside the lane from which the car comes back.</summary>
    private const float Beside = 14;

    /// <summary>Metres along the road that it needs; where roads meet it would drive straight up the bank of another.</summary>
    private const float Way = 70;

    /// <summary>Farther above or below the lane there is no way back onto the road.</summary>
    private const float Bank = 3;

    /// <summary>So much room it needs to start: not on a hedge or in a guard rail.</summary>
    private const float CarLength = 5;

    /// <summary>Frames with all wheels off the ground: over a crest a car gets light for a moment.</summary>
    private const int Light = 12;

    public override float TimeLimit => 10_000;

    public override async Task Run(Player player)
    {
        foreach (string map in player.MapsOf(GameStateID.FreeRide))
        {
            await new FreeRideOpening { DayTime = DayTime.Day, Map = map }.Open(player.Game);
            CityMap.Instance.Traffic.Options.VehicleCount = 0;
            TrafficManager.Instance.ClearTrafficOnArea(default, 1e5f);
            // A train that hits the car would throw it.
            player.Game.World.Find<Railways>()?.Enabled = false;
            await player.GetReadyToDrive();
            var (longest, times, where) = (0, 0, "");
            foreach (var road in CityMap.Instance.Network.Roads.Where(road => road.Kind.IsOpen || road.Kind.IsMotorway))
            foreach (var (lane, side) in Edges(road))
            foreach (int tenth in (int[])[2, 3, 4, 5, 6, 7, 8])
            {
                // Elsewhere than it has left the road: there it would run over the fence that it has broken.
                bool comesBack = tenth % 2 == 1;
                float along = lane.Length * tenth / 10;
                if (along > lane.Length - Way || await FramesInAir(player, lane, side, along, comesBack) is not { } frames)
                    continue;
                times++;
                if (frames > longest)
                    (longest, where) = (
                        frames,
                        $", {(comesBack ? "coming back to" : "leaving")} {lane} on its {(side > 0 ? "right" : "left")} at {along:0} m"
                    );
            }
            player.Check($"{map}: {times} times beside the road, {longest} frames in the air at most{where}", times > 0 && longest < Light);
        }
    }

    /// <summary>The outermost lanes, and the side on which the road ends there: 1 is the right, -1 the left.</summary>
    private static IEnumerable<(Lane Lane, int Side)> Edges(RoadSection road) =>
        [(road.Forward[0], 1), road.IsOneWay ? (road.Forward[^1], -1) : (road.Backward[0], 1)];

    /// <summary>The most at a stretch, up to where the car runs into something; none where it can't start.</summary>
    private static async Task<int?> FramesInAir(Player player, Lane lane, int side, float along, bool comesBack)
    {
        var (car, ahead) = (player.Car, lane.Curve.DirectionAt(along));
        var outwards = Ground.Right(ahead) * side;
        var start = lane.Curve.At(along);
        if (comesBack)
        {
            var physics = player.Game.Get<PhysicsModule>();
            if (IsWalled(physics, start, outwards))
                return null;
            var above = start + Vector3.UnitY * Bank;
            if (
                physics.RayCast(above, outwards, Beside, CharacterCapsule.Solids, out _)
                || !physics.RayCast(above + outwards * Beside, -Vector3.UnitY, 2 * Bank, Layers.Roads, out var ground)
                || physics.SphereCast(above + outwards * Beside, CarLength / 2, -Vector3.UnitY, 2 * Bank, Layers.Default, out _)
            )
                return null;
            start = ground.Point;
            if (CityMap.Instance.Scene.Props.Any(prop => Vector3.Distance(prop.Home.Translation, start) < CarLength))
                return null;
        }
        // A broken car would roll off the road with its engine off, and too slowly.
        DamageManager.InstanceOrNull?.TakeResource(1, positive: true);
        // Nor does it roll over posts that an earlier try has knocked down.
        DynamicLoadrixManager.Instance.PutEverythingBack();
        var (body, hasHit) = ((Body)car, false);
        var (inAir, longest) = (0, 0);
        car.Teleport(Pose.Facing(start + Vector3.UnitY * .2f, ahead + outwards * (comesBack ? -.25f : .25f)), lane.SafeSpeedAt(along));
        body.Collided += OnTouched;
        // It may start on a slope, and first finds its feet.
        await player.Wait(.3f);
        for (int i = 0; i < 150 && !hasHit; i++)
        {
            await Wait.NextFrame();
            inAir = car.Wheels.All(wheel => !wheel.IsGrounded) ? inAir + 1 : 0;
            longest = Math.Max(longest, inAir);
        }
        body.Collided -= OnTouched;
        return longest;

        // Also what is too light for a knock, such as the rails of a fence.
        void OnTouched(CollisionReport touch) => hasHit |= touch.Phase != CollisionPhase.Exit && touch.OtherObject?.Layer != Layers.Roads;
    }

    /// <summary>Whether a rail or a wall stands beside the road. Land is never as steep.</summary>
    private static bool IsWalled(PhysicsModule physics, Vector3 lane, Vector3 outwards) =>
        physics.RayCast(lane + Vector3.UnitY * .5f, outwards, Beside, CharacterCapsule.Solids, out var hit) && hit.Normal.Y < .8f;
}
