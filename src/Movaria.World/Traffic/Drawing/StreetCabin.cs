using Movaria.Cars;
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Interior;
using Movaria.Rendering.Meshes;

namespace Movaria.Traffic.Drawing;

/// <summary>As much of the inside of a car as shows through its glass from the street.</summary>
internal sealed class StreetCabin
{
    public const string Shirt = "DriverShirt",
        Skin = "DriverSkin",
        Hair = "DriverHair";

    /// <summary>Nobody looks further down than this below the windows.</summary>
    private const float Depth = .2f;

    private readonly CarDesign _car;
    private readonly BodySurface _surface;
    private readonly Seating _seating;
    private readonly float _front,
        _back;

    public StreetCabin(CarDesign car)
    {
        (_car, _surface) = (car, new BodySurface(car));
        _seating = Seating.For(car, _surface);
        _front = _seating.Cowl;
        _back = MathF.Max(car.Size.TailZ + .15f, car.Side.Cabin ? car.Size.RearAxle - car.Side.ScreenFootBehindAxle : float.MinValue);
    }

    /// <summary>Lining, dashboard and seats.</summary>
    /// <param name="shell">The body, whose faces are seen from outside only.</param>
    public MeshData Furniture(MeshData shell, Detail detail)
    {
        var mesh = _car.Side.Open ? new MeshData() : Lining(shell);
        var (eye, round) = (_seating.Eye, detail == Detail.Near ? 1 : 0);
        AddSeat(eye);
        if (_car.Category == "bus")
        {
            for (float z = eye.Z - 2; z > _back + .4f; z -= .82f)
                foreach (float x in (ReadOnlySpan<float>)[-.75f, .75f])
                    Solids.Box(mesh, "Seat", new Vector3(x, _surface.Belt(z) + .05f, z), new Vector3(.82f, .6f, .08f), 0);
        }
        else
            AddSeat(eye with { X = -eye.X });

        if (_car.Side.Cabin && _car.Windows is { Doors: 4, Panelled: false } && eye.Z - 1.1f > _back)
            Solids.Box(
                mesh,
                "Seat",
                new Vector3(0, _surface.Belt(eye.Z - 1) - .12f, eye.Z - 1.05f),
                new Vector3(_car.Size.Width - .5f, .4f, .14f),
                .05f * round
            );

        if (!_car.Side.Open)
            AddTub(mesh);
        if (detail == Detail.Near)
            mesh.Append(Wheel());
        return mesh;

        void AddSeat(Vector3 eye)
        {
            Solids.Box(mesh, "Seat", eye + new Vector3(0, -.46f, -.27f), new Vector3(.46f, .6f, .13f), .06f * round);
            Solids.Box(mesh, "Seat", eye + new Vector3(0, -.05f, -.27f), new Vector3(.23f, .17f, .09f), .04f * round);
        }
    }

    public MeshData Driver()
    {
        var mesh = new MeshData();
        var (eye, wheel) = (_seating.Eye, _seating.WheelCentre);
        Solids.Box(mesh, Skin, eye + new Vector3(0, -.03f, -.06f), new Vector3(.15f, .21f, .18f), .07f);
        Solids.Box(mesh, Hair, eye + new Vector3(0, .025f, -.095f), new Vector3(.17f, .16f, .18f), .075f);
        Solids.Box(mesh, Skin, eye + new Vector3(0, -.15f, -.08f), new Vector3(.09f, .12f, .09f), .04f);
        Solids.Box(mesh, Shirt, eye + new Vector3(0, -.42f, -.09f), new Vector3(.42f, .48f, .22f), .1f);
        foreach (float side in (float[])[-1, 1])
        {
            var (shoulder, hand) = (eye + new Vector3(side * .18f, -.26f, -.08f), wheel + new Vector3(side * .16f, .06f, 0));
            var arm = Matrix4x4.CreateWorld((shoulder + hand) / 2, shoulder - hand, Vector3.UnitY);
            Solids.Box(mesh, Shirt, arm, new Vector3(.09f, .09f, Vector3.Distance(shoulder, hand)), .04f);
            Solids.Box(mesh, Skin, hand, new Vector3(.08f), .035f);
        }

        return mesh;
    }

    private MeshData Lining(MeshData shell)
    {
        var lining = new MeshData();
        var known = new Dictionary<int, int>();
        int Inner(int outer) =>
            known.TryGetValue(outer, out int inner)
                ? inner
                : known[outer] = lining.AddVertex(shell.Positions[outer] - shell.Normals[outer] * .01f, -shell.Normals[outer]);
        bool Shows(int corner) => shell.Positions[corner] is var p && p.Z < _front + .1f && p.Z > _back - .2f && p.Y > _surface.Belt(p.Z) - Depth;

        var faces = lining.Part("Interior").Indices;
        foreach (var (material, corners) in shell.SubMeshes)
        {
            for (int i = 0; material != "Glass" && i < corners.Count; i += 3)
            {
                if (Shows(corners[i]) || Shows(corners[i + 1]) || Shows(corners[i + 2]))
                    faces.AddRange([Inner(corners[i]), Inner(corners[i + 2]), Inner(corners[i + 1])]);
            }
        }

        return lining;
    }

    /// <summary>One sheet from side to side: the dashboard, a false floor between the doors, the shelf under the rear window.</summary>
    private void AddTub(MeshData mesh)
    {
        float dash = _seating.DashEdge,
            shelf = Math.Clamp(_seating.Eye.Z - 1.1f, _back + .05f, _back + .7f);
        Vector3[] Across(float z, float y)
        {
            var side = _surface.SideAt(MathF.Min(y, _surface.Belt(z) - .03f), z) with { Y = y } - new Vector3(.04f, 0, 0);
            return [_surface.KeptInside(side), _surface.KeptInside(side with { X = -side.X })];
        }

        Vector3[] Below(float z, float depth) => Across(z, _surface.Belt(z) - depth);
        new Shape()
            .Loft(
                [
                    Below(_front + .05f, .03f),
                    Across(dash, _seating.DashTop),
                    Below(dash, Depth),
                    Below(shelf, Depth),
                    Below(shelf, .04f),
                    Below(_back, .04f),
                ],
                closedRing: false
            )
            .AddTo(mesh, "Interior", inward: true);
    }

    private MeshData Wheel()
    {
        var mesh = new MeshData();
        var rim = Enumerable.Range(0, 12).Select(i => MathF.SinCos(i * MathF.Tau / 12));
        Solids.Tube(
            mesh,
            "Interior",
            [.. rim.Select(a => _seating.WheelCentre + new Vector3(a.Cos, a.Sin, a.Sin * .4f) * .17f)],
            .03f,
            .03f,
            4,
            closed: true
        );
        return mesh;
    }
}
