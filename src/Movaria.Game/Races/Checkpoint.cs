using Movaria.Game.Driving;
using Movaria.Physics.Bodies;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Game.Races;

/// <summary>Tells the <see cref="RaceTrackManager"/> when the player's car comes by.</summary>
public sealed class Checkpoint : Component
{
    /// <summary>So many metres of track lie between two of them, at most.</summary>
    private const float Spacing = 70;

    /// <summary>
    /// It stands in a bend if the track has turned by so many degrees over the last metres before it. What follows doesn't
    /// count: where a bend begins, whoever has been carried out of the last one may still be on its inner side.
    /// </summary>
    private const float BendAngle = 8,
        BendLength = 35;

    private const float Depth = 2,
        Height = 12,
        Verge = 4,
        RunOff = 30;

    /// <summary>
    /// Places them round the track, beginning with the start line. They reach over the run-off on both sides, so that
    /// whoever is carried outwards leaves none out: he loses time enough. In a bend he has cut the corner who passes one
    /// beyond the inner kerb.
    /// </summary>
    internal static List<SceneObject> Place(RaceTrackManager race, Circuit circuit)
    {
        int count = Math.Max(3, (int)MathF.Ceiling(circuit.Line.Length / Spacing));
        return [.. Enumerable.Range(0, count).Select(Make)];

        SceneObject Make(int number)
        {
            float along = circuit.Line.Length * number / count;
            var (track, way) = (circuit.Line.At(along), circuit.Line.DirectionAt(along));
            var aside = Ground.Right(way);
            var (left, right) = (circuit.HalfWidth + Verge, circuit.HalfWidth + Verge);
            var inwards = Vector3.Zero;
            if (number > 0)
            {
                (left, right) = (Room(circuit, along, -aside), Room(circuit, along, aside));
                float turn = Ground.Turn(circuit.Line.DirectionAt(along - BendLength), way);
                if (MathF.Abs(turn) > BendAngle)
                    inwards = turn > 0 ? -aside : aside;
            }

            return race.Object.AddChild($"Checkpoint {number}", gate =>
            {
                gate.Transform.Pose = Pose.Facing(track + aside * (right - left) / 2, way);
                gate.Add(new TriggerZone { Shape = new BoxCollider(new Vector3(left + right, Height, Depth)) });
                gate.Add(
                    new Checkpoint
                    {
                        Race = race,
                        InnerKerb = track + inwards * (circuit.HalfWidth + Circuit.KerbWidth),
                        Inwards = inwards,
                    }
                );
            });
        }
    }

    /// <summary>From the middle of the track to the end of the run-off, or to where another part of the track is nearer.</summary>
    private static float Room(Circuit circuit, float along, Vector3 aside)
    {
        float room = circuit.HalfWidth + Verge;
        while (room < circuit.HalfWidth + RunOff && !IsElsewhere(room))
            room++;
        return room;

        bool IsElsewhere(float distance)
        {
            float apart = MathF.Abs(circuit.Line.Project(circuit.Line.At(along) + aside * distance).Along - along);
            return MathF.Min(apart, circuit.Line.Length - apart) > RunOff;
        }
    }

    /// <summary>Where the inner kerb ends.</summary>
    public required Vector3 InnerKerb { get; init; }

    /// <summary>To the inner side of the bend. Zero on a straight, where there is no corner to cut.</summary>
    public required Vector3 Inwards { get; init; }

    public required RaceTrackManager Race { get; init; }

    protected override void OnCreated() => Object.GetRequired<TriggerZone>().Entered += OnEntered;

    private void OnEntered(SceneObject visitor)
    {
        if (visitor.Get<MainCollider>() is not null)
            Race.CheckpointHit(Object, isCut: Vector3.Dot(visitor.Transform.Position - InnerKerb, Inwards) > 0);
    }
}
