/*
 * Turns a car design into meshes and wheel positions. A full car comes from Workshop; the other
 * levels go through Simple, which joins a one-piece body, a single mesh of details, and wheels.
 * The body is a right half that is meshed, cut and finished, then exported twice, the second time
 * mirrored. Most steps change the skin or mesh they are given, so their order matters.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Heavy;
using Movaria.Cars.Parts;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars;

/// <summary>Makes a car from its design. For cars whose parts will be swapped, keep a <see cref="Workshop"/> instead.</summary>
public static class CarBuilder
{
    public static CarModel Build(CarDesign car, Detail detail = Detail.Full) => detail == Detail.Full ? new Workshop(car).Model : Simple(car, detail);

    /// <summary>The bare skin with windows, arches and lamps cut into it.</summary>
    internal static Skin CutSkin(CarDesign car, BodySurface surface, Detail detail, bool kerbSide = true)
    {
        // The cutter works on this same skin, so the builder's grid must be complete before it
        // starts.
        var skin = new SkinBuilder(car, surface, detail).Build();
        new BodyCutter(car, surface, skin, detail, kerbSide).Cut();
        return skin;
    }

    /// <summary>A body in one piece, whose panels are never swapped.</summary>
    internal static MeshData WholeBody(CarDesign car, BodySurface surface, Detail detail)
    {
        var livery = new LiveryMap(car);
        var right = CutSkin(car, surface, detail);
        // The shut lines are taken from the cut skin before Finish changes it, and their mesh is
        // the one both halves are added to. The comparison relies on the order of the Detail
        // values.
        var body = detail <= Detail.Near ? new PanelLines(car, surface, right).ShutLines() : new MeshData();
        // Finish changes the skin in place. Where the left half is this same object it is already
        // finished, and must not go through it again.
        Finish(right);

        // A bus has its doors on one side only.
        var left = car.Category == "bus" && detail <= Detail.Near ? Finish(CutSkin(car, surface, detail, kerbSide: false)) : right;
        SkinExport.AddHalf(body, right, livery, left: false);
        SkinExport.AddHalf(body, left, livery, left: true);
        // Comes last, because it moves points by their place in the whole car. The livery
        // coordinates were already taken from the level floor, so the pattern rises with the
        // panels.
        return new TailRise(car).Apply(body);

        Skin Finish(Skin skin)
        {
            var finish = new PanelFinish(car, surface, skin, detail);
            // The farthest level skips the front and rear work but still gets its recesses.
            if (detail != Detail.Far)
            {
                finish.Front();

                finish.Rear();
            }

            finish.Recess();
            return skin;
        }
    }

    /// <summary>For the street: no interior and no named points.</summary>
    private static CarModel Simple(CarDesign car, Detail detail)
    {
        var surface = new BodySurface(car);
        // Details are gathered in one mesh. The farthest level starts with an empty one, yet an
        // open top or a lorry's chassis and cargo are still added below, as they shape the
        // outline.
        var details = detail switch
        {
            Detail.Near => Trim(car, surface),
            Detail.Traffic => new LampInserts(car, surface, detail).Simple(),
            _ => new MeshData(),
        };
        if (car.Side.Open)
            details.Append(new OpenTop(car, surface).Build(simple: true));
        if (car.Category == "truck")
        {
            details.Append(LorryParts.Chassis(car, simple: detail != Detail.Near));
            details.Append(LorryParts.Cargo(car, simple: detail != Detail.Near));
        }

        if (detail != Detail.Far)
            details.Append(Underbody.Build(car));

        var (front, rear) = Wheels(car, detail);
        // The brake mesh and the anchors are empty rather than null, so code that reads them needs
        // no special case for street cars.
        return new CarModel
        {
            Parts = [new(Slot.Shell, WholeBody(car, surface, detail)), new(Slot.Details, details)],
            Mounts = WheelMounts(car),
            Wheel = front,
            RearWheel = rear,
            Brake = new MeshData(),
            Anchors = new Dictionary<string, Vector3>(),
        };
    }

    /// <summary>What is seen on a car of the street from close by.</summary>
    private static MeshData Trim(CarDesign car, BodySurface surface)
    {
        const Detail Near = Detail.Near;
        var fittings = new Fittings(car, surface);
        var trim = (car.Side.Cabin ? fittings.Mirror(Near) : HeavyParts.Mirror(car, surface)).BothSides();
        trim.Append(fittings.Plates(out _));
        trim.Append(new LampInserts(car, surface, Near).Build(out _));
        trim.Append(new GrilleFill(car, surface, Near).Build());
        // Cars with a cabin get handles, badges, tail trim and reflectors; buses and the rest get
        // one trim mesh of their own.
        if (car.Side.Cabin)
        {
            trim.Append(fittings.Handles(Near));
            trim.Append(fittings.Badges(Near));
            trim.Append(new TailTrim(car, surface, Near).Build());
            trim.Append(new BumperParts(car, surface).Reflectors());
        }
        else
            trim.Append(car.Category == "bus" ? new BusTrim(car, surface).Build() : LorryParts.CabTrim(car, surface));

        return trim;
    }

    /// <summary>
    /// A rear tyre width of 0 means the same as in front. Both results are then one and the same
    /// mesh, so a change to one shows on the other.
    /// </summary>
    internal static (MeshData Front, MeshData Rear) Wheels(CarDesign car, Detail detail)
    {
        var size = car.Size;
        var rim = RimCatalog.Styles[car.Parts.Rims];
        MeshData Make(float width) => new WheelBuilder(size.WheelRadius, car.FittedRimRadius, width, rim, detail, car.Parts.Tyres).Wheel();
        var front = Make(size.TyreWidth);
        return (front, size.RearTyreWidth == 0f ? front : Make(size.RearTyreWidth));
    }

    /// <summary>
    /// Gives the mounts in the order front right, front left, rear right, rear left. The choice of
    /// tyre width must agree with Wheels, or the rear wheels would sit at the wrong track.
    /// </summary>
    internal static List<WheelMount> WheelMounts(CarDesign car)
    {
        var size = car.Size;
        var mounts = new List<WheelMount>();
        foreach (bool rear in (ReadOnlySpan<bool>)[false, true])
        {
            float tyre = rear && size.RearTyreWidth > 0f ? size.RearTyreWidth : size.TyreWidth;
            // Puts the tyre's outer face 0.012 inside the body's width, before any extra track: a
            // width of 1.8 and a tyre of 0.2 give 0.9 - 0.1 - 0.012 = 0.788 for the wheel's
            // centre.
            float track = size.Width / 2f - tyre / 2f - 0.012f + SideParts.ExtraTrack(car);
            // The centre is one wheel radius up, so the tyre touches the ground at Y = 0.
            var right = new Vector3(track, size.WheelRadius, rear ? size.RearAxle : size.FrontAxle);
            mounts.Add(new(right, false, !rear, rear));
            mounts.Add(new(right with { X = -track }, true, !rear, rear));
        }

        return mounts;
    }
}
