/*
 * Chooses the colliders, mass and hold of a prop from its model's name, or of a parked car from
 * its measurements. Exact names are tried first, then beginnings of names; what is left gets a box
 * around its lower part, or nothing if it has no point below 2 metres. Small helpers make the
 * shapes, standing on height 0.
 */
using Movaria.Physics.Bodies;
using Movaria.Rendering.Meshes;
using Movaria.Traffic.Drawing;

namespace Movaria.City.Solids;

/// <summary>What a car meets when it drives into a prop.</summary>
/// <param name="Mass">In kg; 0 for what nothing moves.</param>
/// <param name="IsRooted">Stands like a wall against a slow car, and breaks off under a fast one.</param>
public sealed record PropShape(IReadOnlyList<ColliderShape> Colliders, float Mass = 0, bool IsRooted = false)
{
    /// <summary>
    /// Beginnings of model names. "SignalPost" begins with "Sign" too, so the signals must be
    /// matched by their full names before these are tried.
    /// </summary>
    private static readonly string[] RoadSigns = ["Sign", "French", "Round"];

    /// <summary>None for what one drives through or can't reach.</summary>
    public static PropShape? Of(string model, MeshData mesh) =>
        model switch
        {
            "MarkerPost" or "TreeGrate" or "FlowerBed" or "Bush" or "Sage" or "DryTuft" or "MeadowTuft" or "Herbs" or "Boat" or "BarrierArm" => null,
            "Lamp" => new([Post(.26f, 8.2f)], 140, IsRooted: true),
            "Lantern" => new([Post(.26f, 4.3f)], 80, IsRooted: true),
            "Floodlight" => new([Post(.5f, 12)]),
            "PowerPole" => new([Post(.32f, 8)]),
            "Bollard" or "Meter" or "Hydrant" or "Letterbox" => new([Around(mesh)], 35, IsRooted: true),
            "Fence" or "GardenFence" => new([Around(mesh)], 45, IsRooted: true),
            "Bin" or "NewsBox" or "Mailbox" or "RedMailbox" => new([Around(mesh)], 25),
            "CafeTable" => new([Post(1.3f, .8f), Box(2.2f, .4f, 2.2f) with { Offset = new Vector3(0, 2.3f, 0) }], 30),
            "Bench" or "BikeRack" or "PicnicTable" or "Tub" => new([Around(mesh)], 60),
            "Dumpster" => new([Around(mesh)], 180),
            "SignalArm" or "SignalWide" or "SignalPost" or "FlagPole" or "Barrier" => new([Post(.3f, 3.6f)]),
            "Fountain" => new([Drum(5.2f, .9f)]),
            "Crane" => new([Leg(-8, -7), Leg(-8, 7), Leg(8, -7), Leg(8, 7)]),
            "TyresRed" or "TyresWhite" => new([Around(mesh)], 160, IsRooted: true),
            _ when model.StartsWith("Crop", StringComparison.Ordinal) => null,
            _ when model.StartsWith("Tree", StringComparison.Ordinal) => new([Post(.42f, 4)]),
            _ when model.StartsWith("BrakeBoard", StringComparison.Ordinal) => new([Around(mesh)], 20, IsRooted: true),
            _ when RoadSigns.Any(kind => model.StartsWith(kind, StringComparison.Ordinal)) => new([Post(.16f, 2.8f)], 20, IsRooted: true),
            _ when !mesh.Positions.Exists(p => p.Y < 2) => null,
            _ => new([Around(mesh)]),
        };

    /// <summary>A parked car slides on its locked wheels; its lower edges slope, so that it can be shoved up a kerb.</summary>
    public static PropShape Of(StreetCar car)
    {
        // Half the width and half the length, a little less than the real car: 1.8 by 4.5 metres
        // gives .864 and 2.205.
        var (side, end) = (car.Type.Width * .48f, car.Type.Length * .49f);
        static Vector3[] Corners(float x, float y, float z) => [new(-x, y, -z), new(x, y, -z), new(-x, y, z), new(x, y, z)];
        // Four rings of four corners, from the ground up. The lowest is drawn in by .4 and .5
        // metres and widens up to a height of .2, which makes the slope; the highest is narrowed
        // to the roof.
        Vector3[] hull =
        [
            .. Corners(side - .4f, 0, end - .5f),
            .. Corners(side, .2f, end),
            .. Corners(side, .85f, end),
            .. Corners(side * .8f, car.Design.Size.Height, end * .6f),
        ];
        return new([new ConvexCollider(hull)], car.Design.Data.Weight);
    }

    /// <summary>
    /// The offset lifts the box by half its height to stand on the ground. Replacing it by "with"
    /// replaces this lift too, so a new offset must give the height of the middle.
    /// </summary>
    private static BoxCollider Box(float width, float height, float length) =>
        new(new Vector3(width, height, length)) { Offset = new Vector3(0, height / 2, 0) };

    private static BoxCollider Post(float width, float height) => Box(width, height, width);

    private static BoxCollider Leg(float x, float z) => Box(3.6f, 12, 1.2f) with { Offset = new Vector3(x, 6, z) };

    /// <summary>
    /// A prism with 14 sides. Whole division makes pairs: 0 and 1 share a corner, one at the foot
    /// and one at the top, and 2 and 3 are a fourteenth of a turn further.
    /// </summary>
    private static ConvexCollider Drum(float radius, float height) =>
        new([
            .. Enumerable
                .Range(0, 28)
                .Select(i => new Vector3(MathF.Cos(i / 2 * MathF.Tau / 14) * radius, i % 2 * height, MathF.Sin(i / 2 * MathF.Tau / 14) * radius)),
        ]);

    /// <summary>Around all that is low enough for a car to touch.</summary>
    private static BoxCollider Around(MeshData mesh)
    {
        // Only points below 2 metres set the width and length, so a wide top doesn't block the way
        // beneath; the height is that of the whole mesh. At least one point must be that low,
        // since Aggregate throws on an empty sequence.
        var low = mesh.Positions.Where(p => p.Y < 2).Aggregate(Vector3.Min) with { Y = 0 };
        var high = mesh.Positions.Where(p => p.Y < 2).Aggregate(Vector3.Max) with { Y = mesh.Positions.Max(p => p.Y) };
        // No side is thinner than .16 metres: a panel of .02 grows evenly about its middle.
        return new BoxCollider(Vector3.Max(high - low, new Vector3(.16f))) { Offset = (low + high) / 2 };
    }
}
