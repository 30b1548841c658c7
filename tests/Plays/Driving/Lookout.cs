using Movaria.Game.City.Herds;
using Movaria.Game.Driving;
using Movaria.Game.Lessons.Events.People;
using Movaria.Game.Rules;
using Movaria.Roads.Network;
using Movaria.Traffic;
using Movaria.Traffic.Junctions;

namespace Movaria.Plays.Driving;

/// <summary>Something ahead that must be reached at no more than a speed.</summary>
/// <param name="Distance">From the car's nose.</param>
internal readonly record struct Hazard(string What, float Distance, float Speed);

/// <summary>The scripted driver's eyes: cars and people in the way, lights, signs and right of way.</summary>
internal sealed class Lookout(VehicleController car, Course course, TrafficWorld traffic, DrivingStyle style)
{
    private const float Sight = 70,
        MotorwaySpeed = 18,
        MovingOver = 13;

    private readonly GapSense _gaps = new(car, traffic, style);
    private readonly Herds? _herds = car.Object.World.Find<Herds>();
    private readonly List<CrosswalkStopper> _lessonsCrossings = [.. car.Object.World.FindAll<CrosswalkStopper>()];
    private TurnLane? _waitedAt;
    private float _waited,
        _waitedAtKerb,
        _waitedBeside;

    /// <summary>The turn in which somebody has held him up behind the line, and for how many seconds he still looks again who comes.</summary>
    private (TurnLane? In, float Seconds) _heldUp;

    private bool IsLong => car.Design.Size.Length > 7;

    public IEnumerable<Hazard> Look(float along, float seconds)
    {
        float nose = along + car.Design.Size.NoseZ;
        var onTheRoad = style.MindsOthers
            ? Cars(nose).Concat(People(nose)).Concat(LanesBeside(nose, seconds)).Concat(CrossingCars(nose)).Concat(Corners(along))
            : [];
        return onTheRoad.Concat(Kerb(along, seconds)).Concat(Lines(nose, seconds));
    }

    /// <summary>Before it pulls out from the kerb, it lets those pass who come along the lane.</summary>
    private IEnumerable<Hazard> Kerb(float along, float seconds)
    {
        if (
            !style.MindsOthers
            || course.Legs is not [var (lane, start, entry), ..]
            || along >= entry
            || car.Speed > 1
            || _waitedAtKerb > GapSense.Patience
        )
            yield break;

        float nose = along + car.Design.Size.NoseZ;
        if (!traffic.Vehicles.Any(other => GapSense.AlongOn(lane, other) is { } theirs && _gaps.IsTooClose(other, nose - start - theirs, car.Speed)))
            yield break;

        _waitedAtKerb += seconds;
        yield return new Hazard("those who pass", 0, 0);
    }

    /// <summary>A tram has one for each of its cars.</summary>
    private static IEnumerable<(Vehicle Vehicle, Outline Place)> Outlines(Vehicle vehicle) =>
        Enumerable.Range(0, vehicle.Type.Cars).Select(car => (vehicle, vehicle.OutlineOf(car)));

    private IEnumerable<Hazard> Cars(float nose)
    {
        foreach (var (other, place) in traffic.Vehicles.SelectMany(Outlines).Where(other => IsInSight(other.Place.Middle)))
        {
            for (int end = -1; end <= 1; end++)
            {
                var (along, offset) = course.Project(place.Middle + place.Heading * end * place.Length / 2, nose - 1, nose + Sight);
                float pace = other.Speed * MathF.Max(0, Vector3.Dot(place.Heading, course.Line.DirectionAt(along)));
                if (along > nose - 1 && offset < (car.Design.Size.Width + other.Type.Width) / 2 + 0.25f)
                    yield return new Hazard("a car", along - nose - 2.5f - car.Speed * 0.9f, pace);
            }
        }
    }

    /// <summary>In a junction its own corners swing wide of its line, and others stand askew: it tries whether it fits past them.</summary>
    private IEnumerable<Hazard> Corners(float along)
    {
        var size = car.Design.Size;
        foreach (var (other, place) in traffic.Vehicles.Where(other => other.Lane is TurnLane || other.Tail < 0).SelectMany(Outlines))
        {
            if (car.Transform.ToLocal(place.Middle) is not { Z: > 0 and < 20, X: > -15 and < 15 })
                continue;

            // The tail of a bus cuts the corner beside it, and swings out on the other side: it stays back until all of it has passed.
            bool cutsIn = Vector3.Dot(place.Heading, car.Transform.Forward) > 0.3f,
                swingsOut = other is { Speed: > 0.5f, Lane: TurnLane { Direction: not TurnDirection.Straight } },
                isWide = other.Type.NeedsRoom && (cutsIn || swingsOut);
            var theirs = place.Swept(MathF.Min(other.Speed, 1.5f)).Grown(isWide ? 0.6f : 0.15f);
            foreach (var (ahead, own) in OwnWay(along, 3 + car.Speed * 1.2f))
                if (theirs.Touches(own))
                    yield return new Hazard(
                        "a car",
                        ahead - (isWide ? 4 : 1.5f),
                        isWide ? 0 : other.Speed * MathF.Max(0, Vector3.Dot(place.Heading, own.Heading))
                    );
        }
    }

    /// <summary>What it will cover of the road. A car keeps its rear axle on the line, a bus its front one, and the rear follows.</summary>
    private IEnumerable<(float Ahead, Outline Place)> OwnWay(float along, float metres)
    {
        var size = car.Design.Size;
        var rear = car.Transform.ToWorld(new Vector3(0, 0, size.RearAxle));
        for (float ahead = 0.5f; ahead < metres; ahead += 0.5f)
        {
            float rearAxle = along + ahead + size.RearAxle;
            var heading = IsLong ? Vector3.Normalize(course.Line.AtExtended(rearAxle + size.Wheelbase) - rear) : course.Line.DirectionAt(rearAxle);
            rear = IsLong ? course.Line.AtExtended(rearAxle + size.Wheelbase) - heading * size.Wheelbase : course.Line.AtExtended(rearAxle);
            if (ahead >= 1)
                yield return (ahead, new Outline(rear + heading * (size.NoseZ - size.Length / 2 - size.RearAxle), heading, size.Length, size.Width));
        }
    }

    /// <summary>The look over the shoulder: it holds back until the lane that it wants is free beside and behind it.</summary>
    private IEnumerable<Hazard> LanesBeside(float nose, float seconds)
    {
        _waitedBeside = car.Speed < 1 ? _waitedBeside + seconds : 0;
        foreach (var (before, (lane, start, entry)) in course.Legs.Zip(course.Legs.Skip(1)))
        {
            // Where one change of lane follows another, each begins with a look.
            float distance = MathF.Max(entry - MovingOver, before.Entry + 2) - nose;
            // The bend between them slows him down, so that somebody may catch up: he can still stop a little later.
            float latest = entry - before.Entry < 2 * MovingOver ? -4 : -1;
            bool isFast = car.Speed > MotorwaySpeed;
            if (distance < latest || distance > Sight + (isFast ? 8 * car.Speed : 0) || (before.Lane.Left != lane && before.Lane.Right != lane))
                continue;

            var close = traffic.Vehicles.FirstOrDefault(other =>
                GapSense.AlongOn(lane, other) is { } along
                && _gaps.IsTooClose(other, nose - start - along, car.Speed, _waitedBeside > GapSense.Patience)
            );
            if (close is not null && distance < Sight)
                yield return new Hazard("the lane beside", distance, 0);
            else if (close is not null)
                // Who stops on a motorway finds no gap any more: he lets them pass while there is time.
                yield return new Hazard("the lane beside", 0, MathF.Max(MotorwaySpeed, close.Speed - 3));
        }
    }

    /// <summary>Inside a junction it keeps looking: a car with the right of way may come after it has set off.</summary>
    private IEnumerable<Hazard> CrossingCars(float nose)
    {
        foreach (var (lane, start, _) in course.Legs.Where(leg => leg.Start < nose && leg.Start + leg.Lane.Length > nose))
        {
            // Who has begun to join a motorway goes through with it: to stop there would be the danger.
            foreach (var conflict in lane is TurnLane { JoinsMotorway: false } turn ? turn.Conflicts : [])
            {
                float distance = start + conflict.Start - nose;
                bool comes = traffic.Vehicles.Any(other => other.Lane == conflict.Other && other.Speed > 0.3f && other.Tail < conflict.OtherEnd);
                if (conflict.MustYield && comes && distance > -1)
                    yield return new Hazard("right of way", distance, 0);
            }
        }
    }

    private IEnumerable<Hazard> People(float nose)
    {
        foreach (var walker in traffic.People.Walkers.Where(walker => walker.IsWalking && IsInSight(walker.Position)))
        {
            foreach (float steps in (float[])[0, 2, 4])
            {
                var (along, offset) = course.Project(walker.Position + walker.Heading * steps, nose, nose + Sight);
                bool crosses = MathF.Abs(Vector3.Dot(walker.Heading, course.Line.DirectionAt(along))) < 0.7f;
                if (crosses && along > nose && offset < car.Design.Size.Width / 2 + 0.5f)
                    yield return new Hazard("people", along - nose - 3, 0);
            }
        }
    }

    private IEnumerable<Hazard> Lines(float nose, float seconds)
    {
        foreach (var (lane, start, _) in course.Legs.Where(leg => leg.Start < nose + Sight && leg.Start + leg.Lane.Length > nose))
        {
            if (
                style.MindsOthers
                && _herds.Alive?.All.FirstOrDefault(herd => herd.Crossing.IsClosed && herd.Pasture.Road.Section == lane.Road) is { } herd
                && start + lane.Curve.Project(herd.Pasture.Crossing).Along is var way
                && way - 12 > nose
            )
                yield return new Hazard("a herd", way - 14 - nose, 0);
            if (
                style.MindsOthers
                && _lessonsCrossings.Find(people => people is { IsAlive: true, IsHolding: true } && people.Crossing.Road == lane.Road) is { } people
                && start + lane.Crossings.Find(point => point.Crossing == people.Crossing).At is var zebra
                && zebra - 2 > nose
            )
                yield return new Hazard("people", zebra - 5 - nose, 0);
            if (style.HeedsSigns && traffic.IsRailwayClosed(lane) && lane.RailwayAt is { } rails && start + rails - 7 > nose)
                yield return new Hazard("a train", start + rails - 9 - nose, 0);
            if (lane is not TurnLane turn)
                continue;
            if (start + style.OverLine + 1 < nose)
            {
                // Next time it stops here again.
                _waitedAt = _waitedAt == turn ? null : _waitedAt;
                if (style.MindsOthers && SecondLook(turn, start, nose, seconds) is { } coming)
                    yield return coming;
                continue;
            }

            float distance = start + style.OverLine - nose;
            if (distance < 2.5f && car.Speed < 0.1f)
                (_waited, _waitedAt) = (turn == _waitedAt ? _waited + seconds : 0, turn);
            if (ReasonToWait(turn, start, distance, turn == _waitedAt ? _waited : 0) is { } reason)
                yield return new Hazard(reason, distance, 0);
        }
    }

    /// <summary>While he has let somebody cross behind the line, the gap that he had seen may have gone.</summary>
    private Hazard? SecondLook(TurnLane turn, float start, float nose, float seconds)
    {
        float passed = nose - start - 1;
        float[] ahead = [.. turn.Conflicts.Where(conflict => conflict.MustYield && conflict.Start >= passed).Select(conflict => conflict.Start)];
        if (turn.JoinsMotorway || ahead is [])
            return null;

        if (car.Speed < 2 && People(nose).Concat(CrossingCars(nose)).Any(other => other.Distance < 1))
            _heldUp = (turn, GapSense.Patience / 2);
        else if (_heldUp.In == turn)
            _heldUp.Seconds -= seconds;
        bool looks = _heldUp.In == turn && _heldUp.Seconds > 0;
        return looks && _gaps.IsTaken(turn, traffic.SignalsAt(turn.Junction), 0, passed)
            ? new Hazard("right of way", start + ahead.Min() - nose, 0)
            : null;
    }

    private string? ReasonToWait(TurnLane turn, float start, float distance, float waited)
    {
        var signals = traffic.SignalsAt(turn.Junction);
        bool canStop = car.Speed * car.Speed < 2 * 4 * (distance + 1);
        if (style.HeedsSigns && signals?.ColourOf(turn) is { } colour && (colour == SignalColour.Red || (colour == SignalColour.Yellow && canStop)))
        {
            _waited = turn == _waitedAt ? 0 : _waited;
            return "a red light";
        }

        if (style.HeedsSigns && turn.FromArm.Regulation == Regulation.Stop && waited < style.StopSeconds)
            return "a stop sign";

        if (turn.JoinsMotorway)
        {
            float bend = Enumerable.Range(0, (int)turn.Length).Min(metre => course.BendSpeedAt(start + metre, style.Cornering));
            return style.MindsOthers && canStop && !_gaps.FindsGap(turn, distance, bend, waited > 2 * GapSense.Patience) ? "right of way" : null;
        }

        return style.MindsOthers && canStop && _gaps.IsTaken(turn, signals, waited) ? "right of way" : null;
    }

    private bool IsInSight(Vector3 point) => Vector3.Distance(point, car.Transform.Position) < Sight;
}
