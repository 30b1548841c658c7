/*
 * Lets the driver leave his car and come back to it in several ways during one free ride. The
 * steps share one world and need their order: those with key and mouse end with him in the car,
 * GetOutOnTheOtherSide leaves him on foot for Walk, CrossTheStreet and TakeATaxi, and the taxi
 * seats him again for the last drive. Whether he is outside is read from feet, and where he stands
 * from Walker.
 */
using Movaria.Game.Cameras;
using Movaria.Game.Characters;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.OnFoot;
using Movaria.Game.OnFoot.Movement;
using Movaria.Game.States;
using Movaria.Game.Towing;
using Movaria.People.Animation.Rig;
using Movaria.Physics.Bodies;
using Movaria.Plays.Cameras;
using Movaria.Plays.City;
using Movaria.Plays.Driving;
using Movaria.Roads.Network;
using Movaria.Traffic;
using static Movaria.Plays.Rules.Practice;

namespace Movaria.Plays.Characters;

/// <summary>Both hands through a full turn of the wheel; out of the car by mouse, beside a trailer as well; out of it, along the street and over it; far away, back by taxi, and on.</summary>
internal sealed class OnFoot : Play
{
    /// <summary>
    /// The same button serves for getting out and in, so UseMouse clicks it in both states.
    /// </summary>
    private const string Door = "GetInOrOutButton";

    /// <summary>
    /// Soles may slide by 0.15 m/s at most. Ahead is how many metres before a car the walker is
    /// put; Coming asks for 15 m of lane beyond that, so the spot lies on the car's own lane with
    /// road to spare.
    /// </summary>
    private const float NoSlip = 0.15f,
        Ahead = 34;

    public override async Task Run(Player player)
    {
        await player.SetOff("tumble", DayTime.Day);
        var feet = player.Game.World.Find<FreeRideEnterExit>()!;
        await TurnTheWheel(player);

        player.Work(0, throttle: 1, brake: 0);
        await player.Wait(2);
        await player.Press(DrivingAction.GetInOrOut);
        // The message is asked for as well, since staying inside would also be true if the key had
        // done nothing.
        await player.Until("nobody gets out of a moving car, and he is told why", () => !feet.IsOutside && player.Sees("Toast"), atMost: 1);
        await player.Stop();
        await GetOutBeforeRespawn(player, feet);
        await UseMouse(player, feet);
        await UseMouseBesideTrailer(player, feet);
        await GetOutOnTheOtherSide(player, feet);
        await Walk(player);
        await CrossTheStreet(player);
        await TakeATaxi(player, feet);

        player.Work(0, throttle: 1, brake: 0);
        await player.Until("he drives on", () => player.Car.Speed > 5, atMost: 10);
        player.Check("the car is seen from behind again", CameraData.Instance.CameraMode == CameraMode.Exterior);
    }

    private static async Task TurnTheWheel(Player player)
    {
        foreach (var view in (CameraMode[])[CameraMode.Interior, CameraMode.Exterior])
        {
            await player.ChangeView(view);
            foreach (float steering in (float[])[0.6f, 1, -1])
            {
                player.Work(steering, throttle: 0, brake: 0);
                await player.Wait(0.7f);
                // The chase camera stands behind the car, so for the outside view the picture is
                // taken from a point 2.6 m ahead in the car's own space, looking back at the
                // wheel.
                if (view == CameraMode.Interior)
                    await player.Picture($"wheel{steering}");
                else
                    await player.PictureFrom(
                        player.Car.Transform.ToWorld(new(-0.9f, 1.35f, 2.6f)),
                        player.Car.Transform.ToWorld(new(-0.3f, 0.9f, 0.2f)),
                        $"wheel{steering}"
                    );
            }
        }

        player.Work(0, 0, 0);
    }

    /// <summary>
    /// A respawn takes effect only some time after its key, so he gets out one second later and the
    /// car is watched for four more. He ends up inside again, as UseMouse needs him.
    /// </summary>
    private static async Task GetOutBeforeRespawn(Player player, FreeRideEnterExit feet)
    {
        // Being 0.6 m off its place gives the respawn something to correct, which would show
        // against the limit of 0.1 m below.
        player.Car.Teleport(player.Car.Transform.Pose with { Position = player.Car.Transform.ToWorld(new(-0.6f, 0, 0)) });
        await player.Press(DrivingAction.Respawn);
        await player.Wait(1);
        var place = player.Car.Transform.Position;
        await player.Press(DrivingAction.GetInOrOut);
        await player.Wait(4);
        player.Check(
            "a car that he has left isn't put back on the road",
            feet.IsOutside && Vector3.Distance(player.Car.Transform.Position, place) < 0.1f
        );
        await player.Press(DrivingAction.GetInOrOut);
        await player.Wait(1);
    }

    /// <summary>
    /// Starts with him in the car and ends with him in it, so it can be run again beside the
    /// trailer.
    /// </summary>
    private static async Task UseMouse(Player player, FreeRideEnterExit feet)
    {
        await player.PointAt(new Vector2(600, 300));
        await player.Wait(0.5f);
        await player.Picture("way-out");
        await player.Click(Door);
        await player.Until("a click gets him out", () => feet.IsOutside, atMost: 1);
        await player.Wait(1);
        await player.Picture("way-in");
        await player.Click(Door);
        await player.Until("and another one in again", () => !feet.IsOutside, atMost: 1);
        await player.Wait(1);
    }

    /// <summary>Trailer and door have one key, and the engine is running.</summary>
    private static async Task UseMouseBesideTrailer(Player player, FreeRideEnterExit feet)
    {
        var tow = player.Car.Object.GetRequired<TowTrailer>();
        var trailers = player.Game.Get<TrailerFactory>();
        // Z in the car's space, negative towards the back. The trailer is set back from the hook
        // by its drawbar and 0.4 m more: a hook at -2 and a drawbar of 1.5 m give -3.9.
        float behind = tow.Attachment.Z - trailers.DesignOf("box").Spec.DrawbarLength - 0.4f;
        var trailer = await trailers.Bring("box", player.Car.Transform.Pose with { Position = player.Car.Transform.ToWorld(new(0, 0, behind)) });
        await player.Until("the trailer can be coupled", () => player.Sees("TrailerButton"), atMost: 2);
        await player.Picture("beside-a-trailer");

        await UseMouse(player, feet);
        await player.Click(Door);
        await player.Until("he is out once more", () => feet.IsOutside, atMost: 1);
        await player.Press(DrivingAction.GetInOrOut);
        // Both effects are looked at each time, as one press could set off both. On foot it must
        // bring him in without coupling the trailer; in the car it must couple it without letting
        // him out.
        player.Check("on foot the key they share is the door's alone", !feet.IsOutside && !tow.IsAttached);
        await player.Press(DrivingAction.Trailer);
        player.Check("and in the car the trailer's", !feet.IsOutside && tow.IsAttached);
        // The later steps need the space around the car, so the trailer is taken away first.
        trailer.Object.Destroy();
        await player.Wait(1);
    }

    private static async Task GetOutOnTheOtherSide(Player player, FreeRideEnterExit feet)
    {
        var car = player.Car.Transform;
        var wall = player.Game.World.Create("Wall", wall =>
        {
            // Two metres to the left of the car and turned with it, the wall blocks the side on
            // which he would otherwise get out.
            wall.Transform.Pose = car.Pose with { Position = car.ToWorld(new(-2, 1, 0)) };
            wall.Add(
                new Body
                {
                    Definition = new BodyDefinition { Colliders = [new BoxCollider(new(0.4f, 2, 6))], Motion = BodyMotion.Static },
                }
            );
        });
        // The wall has to be there for the physics before the way out is chosen.
        await player.Wait(0.2f);
        await player.Press(DrivingAction.GetInOrOut);
        // The dot product with Right is his distance to the right of the car's middle in metres;
        // more than 1 puts him beside it.
        player.Check("past a wall he gets out on the right", feet.IsOutside && Vector3.Dot(Walker.Position - car.Position, car.Right) > 1);
        // Only the wall goes. He stays outside, as Walk needs him on foot.
        wall.Destroy();
        await player.Wait(1);
        await player.Picture("out");
    }

    private static async Task Walk(Player player)
    {
        Walker.Object.GetRequired<CharacterCapsule>().Teleport(player.Car.Transform.ToWorld(new(-2, 0, 3)));
        player.Hold(Key.W);
        await player.Wait(1);
        float slip = await player.Slip(1.5f);
        await player.Picture("running");
        player.Release(Key.W);
        // Less than half of the stick's way makes him walk, where the key made him run.
        player.Move(PadAxis.LeftY, -0.45f);
        await player.Wait(0.6f);
        // The larger value counts, so both paces have to stay below NoSlip: 0.05 running and 0.12
        // walking give 0.12.
        slip = MathF.Max(slip, await player.Slip(2));
        await player.Picture("walking");
        player.Move(PadAxis.LeftY, 0);
        player.Check($"his feet don't slide ({slip:0.00} m/s)", slip < NoSlip);

        // Over the kerb and against the houses.
        Walker.Object.GetRequired<CharacterCapsule>().Teleport(player.Car.Transform.ToWorld(new(0, 0, 9)));
        float street = Walker.Position.Y;
        player.Hold(Key.D);
        // Height shows that he has climbed the kerb: 8 cm above the street he left is enough.
        await player.Until("he is on the pavement", () => Walker.Position.Y > street + 0.08f, atMost: 6);
        await player.Wait(4);
        await player.Picture("at-the-houses");
        var place = Walker.Position;
        await player.Wait(1);
        player.Check("he passes through no wall", MathF.Abs(Walker.Position.Y - place.Y) < 0.5f);
        player.Release(Key.D);

        place = Walker.Position;
        await player.Press(DrivingAction.Respawn);
        await player.Wait(1);
        player.Check("the way back to the street is announced first", Vector3.Distance(Walker.Position, place) < 0.5f);
        await player.Until("he is back on the street", () => Vector3.Distance(Walker.Position, place) > 1, atMost: 4);
        await player.Wait(0.1f);
        // Joints are given in the body's own space, so toes far from its origin would have been
        // left behind at the old place. Height is left out, as only the way along the ground
        // counts.
        var toes = Walker.Object.GetRequired<CharacterBuilder>().Posture!.Joints[(int)Bone.LeftToes];
        player.Check("his feet have come along", (toes with { Y = 0 }).Length() < 0.5f);
    }

    private static async Task CrossTheStreet(Player player)
    {
        await player.Until("a car comes along", () => Coming() is not null, atMost: 60);
        var car = Coming()!;
        // Along is measured in metres on the lane's curve, so this spot lies 34 m in front of the
        // car and in its path.
        Walker.Object.GetRequired<CharacterCapsule>().Teleport(car.Lane.Curve.At(car.Along + Ahead));
        await player.Until("it stops for him", () => car.Speed < 0.1f, atMost: 25);
        // Taken from the car's middle, so half its length comes off: 10 m with a car of 4 m leave
        // a gap of 8 m.
        float gap = Vector3.Distance(car.Pose.Position, Walker.Position) - car.Length / 2;
        player.Check($"it has kept its distance ({gap:0.0} m)", gap is > 0.5f and < 12);
        await player.PictureFrom(Walker.Position + new Vector3(5, 2.2f, 5), Walker.Position + Vector3.UnitY, "a-car-waits");

        Walker.Position -= Vector3.UnitY * 40;
        // He was lowered by 40 m, so a height above -5 can only mean that he was brought up again.
        await player.Until("from below the map he is put back on a street", () => Walker.Position.Y > -5, atMost: 3);
    }

    private static async Task TakeATaxi(Player player, FreeRideEnterExit feet)
    {
        GameEconomyManager.Instance.SetMoney(5000);
        Walker.Object.GetRequired<CharacterCapsule>().Teleport(player.Car.Transform.ToWorld(new(0, 0, -20)));
        await player.Wait(0.2f);
        // Only beyond this distance does the key offer a taxi instead of the door, so the steps
        // below depend on it.
        player.Check("the car is far", feet.DistanceToCar > feet.FreeRideEnterDistance);
        await player.Press(DrivingAction.GetInOrOut);
        await player.Until("a taxi is offered", () => player.Sees("Travel"), atMost: 3);
        await player.Wait(0.5f);
        await player.Picture("taxi");
        await player.Press(Key.Enter);
        await player.Wait(0.5f);
        // Enter has closed the offer without a ride. The key is therefore pressed once more, and
        // only the click on Travel pays.
        player.Check("a press too many pays for nothing", feet.IsOutside && !player.Sees("Travel"));
        await player.Press(DrivingAction.GetInOrOut);
        await player.Click("Travel");
        await player.Until("he is in the car", () => !feet.IsOutside, atMost: 3);
        // The money was set to 5000 above, so one ride costs 1000.
        player.Check("the taxi is paid for", GameEconomyManager.Instance.GetMoney() == 4000);
        await player.Wait(1.5f);
        await player.Picture("back");
    }

    /// <summary>One with nobody before it, who would stop first, and no second lane on which to pass him.</summary>
    private static Vehicle? Coming() =>
        Streets.Vehicles.FirstOrDefault(car =>
            car is { Speed: > 5, IsInLane: true, Lane: { Left: null, Right: null } and not TurnLane }
            && car.Remaining > Ahead + 15
            && Vector3.Distance(car.Pose.Position, Walker.Position) < 250
            && !Streets.Vehicles.Any(other => other.Lane == car.Lane && other.Along > car.Along && other.Along < car.Along + Ahead + other.Length)
        );

    /// <summary>
    /// Fails when the level has no walker, so it is used only in the steps where he has got out. It
    /// is looked up anew at each use and not kept.
    /// </summary>
    private static Transform Walker => LevelManager.Instance.Walker!.Transform;
}
