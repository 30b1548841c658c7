using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Heavy;
using Movaria.Cars.Parts;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars;

public enum Detail
{
    Full,

    /// <summary>Traffic that the player stands beside: a smooth shell with mirrors and plates.</summary>
    Near,
    Traffic,
    Far,
}

/// <summary>Makes a car from its design. For cars whose parts will be swapped, keep a <see cref="Workshop"/> instead.</summary>
public static class CarBuilder
{
    public static CarModel Build(CarDesign car, Detail detail = Detail.Full) => detail == Detail.Full ? new Workshop(car).Model : Simple(car, detail);

    /// <summary>Traffic: one closed shell without an interior.</summary>
    private static CarModel Simple(CarDesign car, Detail detail)
    {
        var surface = new BodySurface(car);
        var skin = new SkinBuilder(car, surface, SkinDensity.For(car, detail)).Build();
        new BodyCutter(car, surface, skin, LevelOf(detail), kerbSide: false).Cut();
        var finish = new PanelFinish(car, surface, skin, LevelOf(detail));
        if (detail != Detail.Far)
        {
            finish.Front();
            finish.Rear();
        }

        finish.Recess();
        var body = SkinExport.Mesh(skin, new LiveryMap(car.Size), _ => true);
        if (detail != Detail.Far)
        {
            body.Append(new LampInserts(car, surface).Simple());
        }

        if (detail == Detail.Near)
            AddFittings(body, car, surface);

        var anchors = new Dictionary<string, Vector3>();
        if (car.Side.Open)
        {
            body.Append(new OpenTop(car, surface).Build(simple: true));
        }

        if (car.Category == "truck")
        {
            body.Append(LorryParts.Chassis(car, simple: true, out var hitch));
            body.Append(LorryParts.Cargo(car, simple: true));
            anchors["hitch"] = hitch;
        }

        var parts = new List<CarPart> { new(Slot.Shell, "standard", body) };
        if (detail != Detail.Far)
        {
            parts.Add(new(Slot.Underbody, "standard", Underbody.Build(car)));
        }

        var mounts = WheelMounts(car);
        foreach (var mount in mounts.Where(m => !m.Left))
        {
            Pair(anchors, mount.Rear ? "wheel.rear" : "wheel.front", mount.Centre);
        }

        var (front, rear) = Wheels(car, detail);
        return new CarModel
        {
            Parts = parts,
            Mounts = mounts,
            Wheel = front,
            RearWheel = rear,
            Brake = new MeshData(),
            Anchors = anchors,
        };
    }

    /// <summary>How coarse the parts are that have three grades.</summary>
    private static int LevelOf(Detail detail) =>
        detail switch
        {
            Detail.Full => 0,
            Detail.Far => 2,
            _ => 1,
        };

    private static void AddFittings(MeshData body, CarDesign car, BodySurface surface)
    {
        var fittings = new Fittings(car, surface);
        var side = car.Side.Cabin ? fittings.Mirror() : HeavyParts.Mirror(car, surface);
        if (car.Side.Cabin)
            side.Append(fittings.Handle(rearDoor: false));
        if (car.Side.Cabin && car.Windows.Doors == 4)
            side.Append(fittings.Handle(rearDoor: true));
        body.Append(side);
        body.Append(side.Mirrored());
        body.Append(fittings.Plates(out _, out _));
    }

    internal static (MeshData Front, MeshData Rear) Wheels(CarDesign car, Detail detail)
    {
        var size = car.Size;
        var rim = RimCatalog.Named(car.Parts.Rims);
        MeshData Make(float width) => new WheelBuilder(size.WheelRadius, car.FittedRimRadius, width, rim, LevelOf(detail), car.Parts.Tyres).Wheel();
        var front = Make(size.TyreWidth);
        return (front, size.RearTyreWidth == 0f ? front : Make(size.RearTyreWidth));
    }

    internal static List<WheelMount> WheelMounts(CarDesign car)
    {
        var size = car.Size;
        var mounts = new List<WheelMount>();
        foreach (bool rear in (ReadOnlySpan<bool>)[false, true])
        {
            float tyre = rear && size.RearTyreWidth > 0f ? size.RearTyreWidth : size.TyreWidth;
            float track = size.Width / 2f - tyre / 2f - 0.012f + SideParts.ExtraTrack(car);
            var right = new Vector3(track, size.WheelRadius, rear ? size.RearAxle : size.FrontAxle);
            mounts.Add(new(right, false, !rear, rear));
            mounts.Add(new(right with { X = -track }, true, !rear, rear));
        }

        return mounts;
    }

    internal static void Pair(Dictionary<string, Vector3> anchors, string name, Vector3 right)
    {
        anchors[name + ".right"] = right;
        anchors[name + ".left"] = right with { X = -right.X };
    }
}
