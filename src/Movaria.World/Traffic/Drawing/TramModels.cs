using Movaria.Rendering;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Traffic.Trams;

namespace Movaria.Traffic.Drawing;

/// <summary>The cars of trams. Each stands on the rails at the origin and looks along Z. Joint 0 is the body; the leaves of its doors have one each.</summary>
public static class TramModels
{
    /// <summary>Leaves of the doors, which face the kerb: the one in front first.</summary>
    public const int Leaves = 2;

    private const string Paint = "TramPaint",
        Second = "TramSecond",
        Roof = "TramRoof",
        Cushion = "TramSeat";

    /// <summary>Its walls inside, which are lit at night.</summary>
    public const string Lining = "TramLining";

    private const float Floor = 0.36f,
        Belt = 0.98f,
        WindowTop = 2.34f,
        DoorTop = 2.3f,
        DoorWidth = 1.36f,
        Wire = 5.66f;

    private static readonly Vector2[] CitySection =
    [
        new(1.06f, .16f),
        new(1.15f, .3f),
        new(1.2f, .55f),
        new(1.2f, Belt),
        new(1.19f, 1.7f),
        new(1.15f, WindowTop),
        new(1.08f, 2.7f),
        new(.94f, 2.92f),
        new(.7f, 3.04f),
        new(0, 3.1f),
    ];

    private static readonly Vector2[] OldSection =
    [
        new(.98f, .42f),
        new(1.02f, .5f),
        new(1.08f, 1.02f),
        new(1.08f, 1.1f),
        new(1.08f, 2.2f),
        new(1.08f, 2.38f),
        new(1.14f, 2.42f),
        new(1.02f, 2.56f),
        new(.62f, 2.68f),
        new(.6f, 2.92f),
        new(0, 3f),
    ];

    public static void Define(Renderer renderer)
    {
        var paint = renderer.MaterialNamed("BodyPaint") with { Flakes = 0, Metalness = 0, Roughness = .45f };
        renderer.Define(paint with { Name = Paint, Albedo = Colour.Hex(0xECE9E1) });
        renderer.Define(paint with { Name = Second, Albedo = Colour.Hex(0xA51C24) });
        renderer.Define(new Material(Roof) { Albedo = Colour.Hex(0x8D9296), Roughness = .6f });
        renderer.Define(new Material(Cushion) { Albedo = Colour.Hex(0x24507A), Roughness = .9f });
        renderer.Define(
            new Material("TramSign")
            {
                Albedo = new(.2f, .1f, .02f),
                Emission = new(2.2f, 1.2f, .25f),
                Roughness = .5f,
            }
        );
        renderer.Define(new Material("TramSkin") { Albedo = Colour.Hex(0xC9936C), Roughness = .8f });
        renderer.Define(new Material("TramHair") { Albedo = Colour.Hex(0x2B1D14), Roughness = .8f });
        renderer.Define(new Material("TramShirt") { Albedo = Colour.Hex(0x7FA6C4), Roughness = .9f });
        renderer.Define(new Material(Lining) { Albedo = Colour.Hex(0xC9C6BE), Roughness = .7f });
    }

    /// <summary>All cars of a type, from the front to the back.</summary>
    public static PackedModel[] Of(VehicleType type) =>
        [.. Enumerable.Range(0, type.Cars).Select(car => new PackedModel(type == TramTypes.City ? City(type, car) : Heritage(type, car)))];

    /// <summary>Where a leaf is pushed when the doors are open to a share of 0 to 1: out first, then aside.</summary>
    public static Vector3 Slide(int leaf, float open) =>
        new(.07f * MathF.Min(1, open * 4), 0, (leaf == 0 ? 1 : -1) * (DoorWidth / 2 - .04f) * MathF.Max(0, open - .12f) / .88f);

    private static MeshData City(VehicleType type, int car)
    {
        var half = type.CarLength / 2;
        bool isFirst = car == 0,
            isLast = car == type.Cars - 1;
        // The last car is the first one turned round, but its doors open to the same side.
        float turn = isLast ? -1 : 1,
            door = isFirst ? -.5f
            : isLast ? .5f
            : 0,
            joint = half - .28f,
            nose = isFirst || isLast ? half - 1.25f : joint;
        float Reach(float y) => y < .5f ? 1.1f + (y - .16f) * .4f : float.Lerp(1.24f, .3f, MathF.Pow(Math.Clamp((y - .7f) / 2.4f, 0, 1), 1.5f));

        var mesh = new MeshData();
        var hull = new TramHull(CitySection, (-joint, nose), 2.7f, null, isFirst || isLast ? Reach : null);
        float doorway = turn * door;
        float[] posts = [.. Enumerable.Range(0, 5).Select(i => -joint + .05f + i * (nose + joint) / 4.6f)];
        var cuts = posts
            .SelectMany(z => (float[])[z - .05f, z + .05f])
            .Concat([doorway - DoorWidth / 2, doorway + DoorWidth / 2, nose - .05f])
            .ToList();
        bool IsDoorway(Vector3 p) => p.X * turn > .9f && MathF.Abs(p.Z - doorway) < DoorWidth / 2 && p.Y > .3f && p.Y < WindowTop;
        string Skin(Vector3 p)
        {
            if (IsDoorway(p))
                return "";
            if (p.Y > 2.72f)
                return Roof;
            if (p.Y > WindowTop)
                return Paint;
            if (p.Y > Belt)
                return p.Z < nose && posts.Any(post => MathF.Abs(post - p.Z) < .05f) ? "PlasticGloss" : "StreetGlass";
            return p.Y < .3f ? "PlasticBlack"
                : p.Y < .55f || p.Z > nose ? Second
                : Paint;
        }
        hull.AddTo(mesh, cuts, Skin);
        hull.AddTo(mesh, cuts, p => IsDoorway(p) || p.Y > Belt && p.Y < WindowTop ? "" : Lining, isLining: true);

        if (isFirst || isLast)
            Lamps(mesh, hull, isFirst);
        Furnish(mesh, -joint + .1f, nose - .25f, doorway, turn);
        if (isFirst)
            Cab(mesh, nose);
        // The bellows reach half-way to the next car.
        foreach (var end in isFirst || isLast ? (float[])[-1] : [-1, 1])
            for (var fold = 0; fold < 4; fold++)
                Box(
                    "PlasticBlack",
                    new Vector3(0, 1.6f, end * (joint + .035f + fold * .07f)),
                    new Vector3(2.1f - fold % 2 * .1f, 2.5f - fold % 2 * .1f, .072f)
                );
        Box("PlasticBlack", new Vector3(0, .3f, 0), new Vector3(1.9f, .24f, 2 * joint - 1));
        if (!isFirst && !isLast)
            Pantograph(mesh, 3.08f);
        else
            Box(Roof, new Vector3(0, 3.14f, -.5f), new Vector3(1.3f, .26f, 2.6f), .07f);

        var whole = new MeshData();
        whole.Append(mesh, isLast ? Matrix4x4.CreateRotationY(MathF.PI) : Matrix4x4.Identity);
        return WithLeaves(whole, door);

        void Box(string material, Vector3 middle, Vector3 size, float soft = 0) => Solids.Box(mesh, material, middle, size, soft);
    }

    /// <summary>Open platforms, sash windows, and a lantern roof.</summary>
    private static MeshData Heritage(VehicleType type, int car)
    {
        var half = type.CarLength / 2 - .35f;
        float side = half - .75f,
            saloon = side - .75f;
        var mesh = new MeshData();
        var hull = new TramHull(OldSection, (-side, side), 3.4f, _ => .72f, _ => .72f);
        float[] posts = [.. Enumerable.Range(0, 7).Select(i => float.Lerp(-saloon, saloon, i / 6f))];
        var cuts = posts.SelectMany(z => (float[])[z - .06f, z + .06f]).Concat([-side + .05f, side - .05f]).ToList();
        string Skin(Vector3 p)
        {
            var isPlatform = MathF.Abs(p.Z) > saloon + .06f;
            // The platforms are open at both sides, and closed by a dash at the ends.
            if (isPlatform && MathF.Abs(p.Z) < side && p.Y < 2.38f)
                return "";
            if (p.Y is > 2.68f and < 2.9f)
                return "StreetGlass";
            if (p.Y > 2.4f)
                return Roof;
            if (p.Y is > 1.1f and < 2.2f)
                return isPlatform
                    ? MathF.Abs(p.X) is > .5f and < .62f
                        ? Second
                        : "StreetGlass"
                    : posts.Any(post => MathF.Abs(post - p.Z) < .06f)
                        ? Second
                        : "StreetGlass";
            return p.Y is > 1.02f and < 1.1f ? "Walnut"
                : p.Y > 1.1f ? Paint
                : Second;
        }
        hull.AddTo(mesh, cuts, Skin);
        hull.AddTo(mesh, cuts, p => Skin(p) is "" or "StreetGlass" ? "" : "Walnut", isLining: true);

        Box("Walnut", new Vector3(0, .56f, 0), new Vector3(2, .08f, 2 * half - .2f));
        foreach (var end in (float[])[-1, 1])
        {
            Box("Walnut", new Vector3(0, .98f, end * saloon), new Vector3(2, .8f, .05f));
            foreach (var x in (float[])[-.98f, -.42f, .42f, .98f])
            {
                Box("Walnut", new Vector3(x, 1.5f, end * saloon), new Vector3(.07f, 1.8f, .06f));
                if (MathF.Abs(x) > .9f)
                    Tube("Chrome", new Vector3(x, .6f, end * (side - .05f)), new Vector3(x, 2.36f, end * (side - .05f)), .02f);
            }
            Box("PlasticBlack", new Vector3(0, .46f, end * (half + .12f)), new Vector3(.22f, .12f, .5f));
            foreach (var x in (float[])[-1, 1])
                Box("PlasticBlack", new Vector3(x * .98f, .36f, end * (side - .38f)), new Vector3(.24f, .05f, .6f));
        }
        for (var z = -saloon + .5f; z < saloon - .3f; z += .95f)
            foreach (var x in (float[])[-.62f, .62f])
            {
                Box("Walnut", new Vector3(x, .92f, z), new Vector3(.78f, .07f, .42f), .02f);
                Box("Walnut", new Vector3(x, 1.22f, z - .2f), new Vector3(.78f, .6f, .05f), .02f);
            }
        foreach (var z in (float[])[-1.05f, 1.05f])
        {
            Box("PlasticBlack", new Vector3(0, .36f, z), new Vector3(1.5f, .2f, .9f));
            foreach (var x in (float[])[-.76f, .68f])
                Solids.Lathe(
                    mesh,
                    "PlasticBlack",
                    Matrix4x4.CreateTranslation(x, .36f, z),
                    [new(.08f, 0), new(.08f, .36f), new(0, .36f), new(0, 0)],
                    18
                );
        }
        if (car == 0)
        {
            Lamp(mesh, "HeadLight", hull.OnFront(0, .84f), .15f);
            Lamp(mesh, "DayLight", hull.OnFront(0, .84f), .09f);
            foreach (var x in (float[])[-.72f, .72f])
                Lamp(mesh, "Indicator", hull.OnFront(x, .62f), .05f);
            Tube("PlasticBlack", new Vector3(0, 3, -.4f), new Vector3(0, Wire, -3), .035f);
            Box("PlasticBlack", new Vector3(0, 3.04f, -.4f), new Vector3(.5f, .14f, .9f), .04f);
            People(mesh, [(0, saloon + .55f, 0, true)], .6f);
        }
        else
        {
            foreach (var x in (float[])[-.72f, .72f])
            {
                Lamp(mesh, "TailLight", hull.OnFront(x, .84f) * new Vector3(1, 1, -1), .07f);
                Lamp(mesh, "BrakeLight", hull.OnFront(x * .75f, .84f) * new Vector3(1, 1, -1), .06f);
                Lamp(mesh, "Indicator", hull.OnFront(x, .62f) * new Vector3(1, 1, -1), .05f);
            }
        }
        People(mesh, [(-.62f, -.4f, 3, false), (.62f, .55f, 1, false), (.62f, -1.3f, 2, false), (-.62f, 1.5f, 4, false)], .6f);
        return WithLeaves(mesh, door: null);

        void Box(string material, Vector3 middle, Vector3 size, float soft = 0) => Solids.Box(mesh, material, middle, size, soft);
        void Tube(string material, Vector3 from, Vector3 to, float radius) => Solids.Tube(mesh, material, [from, to], 2 * radius, 2 * radius, 6);
    }

    private static void Lamps(MeshData mesh, TramHull hull, bool isFront)
    {
        foreach (var side in (float[])[-1, 1])
        {
            Lamp(mesh, isFront ? "HeadLight" : "TailLight", hull.OnFront(side * .78f, .74f), .11f);
            Lamp(mesh, isFront ? "DayLight" : "BrakeLight", hull.OnFront(side * .5f, .72f), .07f);
            Lamp(mesh, "Indicator", hull.OnFront(side * 1, .76f), .06f);
        }
        // The board that tells where it goes.
        for (var i = 0; i < 7; i++)
            Lamp(mesh, "TramSign", hull.OnFront((i - 3) * .13f, 2.5f), .05f);
    }

    private static void Lamp(MeshData mesh, string material, Vector3 place, float radius)
    {
        var outwards = Matrix4x4.CreateRotationY(MathF.Atan2(place.X * .35f, place.Z)) * Matrix4x4.CreateTranslation(place);
        Solids.Box(mesh, material, outwards, new Vector3(2 * radius, 1.4f * radius, .1f), radius * .5f);
    }

    private static void Furnish(MeshData mesh, float from, float to, float door, float turn)
    {
        Box("PlasticBlack", new Vector3(0, Floor - .02f, (from + to) / 2), new Vector3(2.28f, .05f, to - from));
        Box("TramSign", new Vector3(0, 2.86f, (from + to) / 2), new Vector3(.14f, .04f, to - from - .3f));
        var people = new List<(float X, float Z, int Look, bool Stands)>();
        for (var z = from + .55f; z < to - .2f; z += .86f)
            foreach (var x in (float[])[-.74f, .74f])
            {
                if (MathF.Abs(z - door) < DoorWidth / 2 + .35f && x * turn > 0)
                    continue;
                Box(Cushion, new Vector3(x, .82f, z), new Vector3(.78f, .1f, .42f), .04f);
                Box(Cushion, new Vector3(x, 1.14f, z - .22f), new Vector3(.78f, .62f, .08f), .03f);
                if ((int)(MathF.Abs(z * 7 + x * 5 + from)) % 3 == 0)
                    people.Add((x, z, people.Count + (int)MathF.Abs(z * 3), false));
            }
        people.Add((-turn * .2f, door + .5f, 4, true));
        People(mesh, people, Floor);
        foreach (var z in (float[])[door - DoorWidth / 2 - .1f, door + DoorWidth / 2 + .1f])
            Solids.Tube(mesh, "MarkingYellow", [new(turn * .8f, Floor, z), new(turn * .8f, 2.75f, z)], .035f, .035f, 6);

        void Box(string material, Vector3 middle, Vector3 size, float soft = 0) => Solids.Box(mesh, material, middle, size, soft);
    }

    private static void Cab(MeshData mesh, float nose)
    {
        Solids.Box(mesh, "Interior", new Vector3(0, .98f, nose + .5f), new Vector3(1.7f, .2f, .5f), .06f);
        Solids.Box(mesh, Lining, new Vector3(-.55f, 1.4f, nose - .3f), new Vector3(1, 2, .04f), 0);
        People(mesh, [(0, nose + .05f, 2, false)], Floor + .12f);
    }

    /// <summary>Passengers, as much of them as shows through a window.</summary>
    private static void People(MeshData mesh, IEnumerable<(float X, float Z, int Look, bool Stands)> people, float floor)
    {
        foreach (var (x, z, look, stands) in people)
        {
            var seat = new Vector3(x, floor + (stands ? .88f : .5f), z);
            var coat = (look % 5) switch
            {
                0 => "TramShirt",
                1 => Cushion,
                2 => "Interior",
                3 => "DashSand",
                _ => Second,
            };
            Solids.Box(mesh, coat, seat + new Vector3(0, .27f, -.04f), new Vector3(.42f, .56f, .24f), .1f);
            Solids.Box(mesh, "TramSkin", seat + new Vector3(0, .68f, 0), new Vector3(.16f, .22f, .19f), .075f);
            Solids.Box(mesh, "TramHair", seat + new Vector3(0, .74f, -.03f), new Vector3(.18f, .16f, .2f), .075f);
            if (stands)
                Solids.Box(mesh, "Interior", new Vector3(x, floor + .44f, z), new Vector3(.3f, .88f, .2f), .06f);
            else
                Solids.Box(mesh, "Interior", seat + new Vector3(0, .04f, .2f), new Vector3(.36f, .15f, .44f), .06f);
        }
    }

    private static void Pantograph(MeshData mesh, float roof)
    {
        Solids.Box(mesh, Roof, new Vector3(0, roof + .08f, -2), new Vector3(1.4f, .3f, 1.8f), .08f);
        foreach (var x in (float[])[-.45f, .45f])
        {
            Vector3 foot = new(x, roof + .1f, .3f),
                knee = new(x * .8f, roof + 1.35f, 1.5f),
                top = new(x * .9f, Wire - .05f, .35f);
            Solids.Tube(mesh, "PlasticBlack", [foot, knee], .05f, .05f, 6);
            Solids.Tube(mesh, "PlasticBlack", [knee, top], .035f, .035f, 6);
        }
        Solids.Tube(mesh, "PlasticBlack", [new(-.36f, roof + 1.35f, 1.5f), new(.36f, roof + 1.35f, 1.5f)], .04f, .04f, 6);
        Solids.Tube(
            mesh,
            "Chrome",
            [new(-.75f, Wire - .14f, .35f), new(-.5f, Wire - .03f, .35f), new(.5f, Wire - .03f, .35f), new(.75f, Wire - .14f, .35f)],
            .05f,
            .05f,
            6
        );
        Solids.Box(mesh, "PlasticBlack", new Vector3(0, roof + .06f, .5f), new Vector3(1.2f, .08f, 1), 0);
    }

    private static MeshData WithLeaves(MeshData body, float? door)
    {
        var mesh = new MeshData();
        Add(body, 0);
        for (var leaf = 0; leaf < Leaves && door is not null; leaf++)
        {
            var part = new MeshData();
            var middle = new Vector3(1.17f, (Floor + DoorTop) / 2, door.Value + (leaf == 0 ? 1 : -1) * DoorWidth / 4);
            var size = new Vector3(.04f, DoorTop - Floor, DoorWidth / 2 - .015f);
            Solids.Box(part, "StreetGlass", middle + new Vector3(0, .1f, 0), new Vector3(.015f, size.Y - .3f, size.Z - .1f), 0);
            foreach (var (y, height) in new[] { (-size.Y / 2 + .12f, .24f), (size.Y / 2 - .04f, .08f) })
                Solids.Box(part, Second, middle + new Vector3(0, y, 0), size with { Y = height }, .01f);
            foreach (var z in (float[])[-1, 1])
                Solids.Box(part, Second, middle + new Vector3(0, 0, z * (size.Z / 2 - .03f)), size with { Z = .06f }, .01f);
            Add(part, leaf + 1);
        }
        return Cars.Drawing.LampSides.Split(mesh);

        void Add(MeshData part, int joint)
        {
            mesh.Append(part);
            mesh.Joints.AddRange(Enumerable.Repeat((uint)joint, part.Positions.Count));
            mesh.JointWeights.AddRange(Enumerable.Repeat(255u, part.Positions.Count));
        }
    }
}
