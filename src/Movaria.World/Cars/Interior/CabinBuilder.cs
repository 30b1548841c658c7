using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Geometry;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Interior;

/// <summary>Dashboard, seats, door trims and mirrors, fitted between the inner faces of the body.</summary>
public sealed class CabinBuilder(CarDesign car, BodySurface surface, Seating seat)
{
    private readonly MeshData _mesh = new();
    private readonly float _floor = Floor(car, seat);

    public static float Floor(CarDesign car, Seating seat) => MathF.Max(car.Size.Clearance + 0.06f, seat.Hip.Y - 0.42f);

    public MeshData Build()
    {
        bool bench = car.Side.Cabin && car.Windows.Doors == 4;
        float back = bench ? seat.Hip.Z - 1.25f : seat.Hip.Z - 0.75f;
        back = MathF.Max(back, car.Side.Cabin ? car.Size.RearAxle - car.Side.ScreenFootBehindAxle + 0.2f : car.Size.TailZ + 0.15f);
        float front = seat.Cowl - (car.Side.Cabin ? 0f : 0.3f);
        // Deeply tucked sills leave less room for the floor.
        float width = car.Size.Width - 0.3f;
        for (int i = 0; i <= 4; i++)
        {
            width = MathF.Min(width, 2f * surface.SideAt(_floor - 0.015f, Blend.Lerp(back, front, i / 4f)).X - 0.06f);
        }

        Solids.Box(_mesh, "Interior", new Vector3(0f, _floor, (front + back) / 2f), new Vector3(width, 0.03f, front - back), 0.01f);
        Dashboard();
        SideTrims(back);
        Console();
        Seat(seat.Hip);
        Seat(seat.Hip with { X = -seat.Hip.X });
        if (bench)
        {
            Bench(back + 0.32f);
        }

        // The shelf behind the last seats hides the boot; engines have covers of their own.
        float shelf = surface.Belt(back) - 0.03f;
        float end = car.Side.Bed > 0f ? car.Size.RearAxle - car.Side.ScreenFootBehindAxle + 0.06f : car.Size.TailZ + 0.3f;
        if (car.Side.Open)
        {
            end = back;
        }

        if (back - end > 0.1f && car.Windows.RearGlass)
        {
            Solids.Box(
                _mesh,
                "Interior",
                new Vector3(0f, shelf, (back + 0.1f + end) / 2f),
                new Vector3(car.Size.Width - 0.42f, 0.03f, back + 0.1f - end),
                0.01f
            );
        }

        RearMirror();
        return _mesh;
    }

    private float InnerHalf(float y, float z) => surface.SideAt(y, z).X - 0.075f;

    private void Dashboard()
    {
        float top = seat.DashTop,
            edge = seat.DashEdge,
            cowl = seat.Cowl + (car.Side.Cabin ? 0.02f : -0.4f);
        float half = MathF.Min(InnerHalf(top - 0.08f, edge), InnerHalf(top - 0.08f, cowl - 0.04f) + (car.Side.Cabin ? 0.03f : -0.12f));
        // Upper pad, a decorative band, the lower part above the knees.
        Sweep("Interior", half, x =>
        {
            float hood = 0.055f * Blend.Hill(x, seat.Eye.X, 0.27f);
            return
            [
                new(cowl, top - 0.03f),
                new(cowl - 0.12f, top - 0.012f),
                new(edge + 0.12f, top + hood * 0.8f),
                new(edge + 0.03f, top - 0.002f + hood),
                new(edge, top - 0.02f + hood),
                new(edge + 0.01f, top - 0.045f + hood * 0.4f),
                new(edge + 0.05f, top - 0.075f),
            ];
        });
        Sweep("Seat", half, _ =>
            [
                new(edge + 0.05f, top - 0.075f),
                new(edge + 0.022f, top - 0.085f),
                new(edge + 0.01f, top - 0.115f),
                new(edge + 0.018f, top - 0.15f),
                new(edge + 0.045f, top - 0.162f),
            ]
        );
        Sweep("Alu", half, _ =>
            [new(edge + 0.045f, top - 0.158f), new(edge + 0.012f, top - 0.163f), new(edge + 0.012f, top - 0.169f), new(edge + 0.045f, top - 0.174f)]
        );
        Sweep("Interior", half, _ =>
            [
                new(edge + 0.045f, top - 0.172f),
                new(edge + 0.02f, top - 0.2f),
                new(edge + 0.05f, top - 0.32f),
                new(edge + 0.16f, top - 0.40f),
                new(edge + (car.Side.Cabin ? 0.4f : 0.2f), top - 0.42f),
            ]
        );

        var tilt = Matrix4x4.CreateRotationX(-0.12f);
        Panel("Screen", new Vector3(0f, top + 0.035f, edge - 0.022f), tilt, 0.31f, 0.175f);
        Panel("Cluster", new Vector3(seat.Eye.X, top + 0.016f, edge - 0.012f), tilt, 0.29f, 0.105f);
        Dials(new Vector3(seat.Eye.X, top + 0.016f, edge - 0.022f), tilt);
        foreach (float x in (ReadOnlySpan<float>)[-half + 0.1f, -0.115f, 0.115f, half - 0.1f])
        {
            Vent(new Vector3(x, top - 0.118f, edge + 0.006f));
        }

        for (int i = 0; i < 5; i++)
        {
            Solids.Box(_mesh, "PlasticGloss", new Vector3((i - 2) * 0.05f, top - 0.195f, edge + 0.018f), new Vector3(0.044f, 0.018f, 0.012f), 0.003f);
        }
    }

    /// <summary>Runs a profile of (z, y) points across the car.</summary>
    private void Sweep(string material, float half, Func<float, Vector2[]> profile)
    {
        var rings = new List<Vector3[]>();
        const int Steps = 28;
        for (int i = 0; i <= Steps; i++)
        {
            float x = Blend.Lerp(-half, half, i / (float)Steps);
            rings.Add(profile(x).Select(p => new Vector3(x, p.Y, p.X)).ToArray());
        }

        new Shape().Loft(rings, closedRing: false).AddTo(_mesh, material, 42f);
    }

    /// <summary>A display with texture coordinates from 0 to 1, so the game can draw on it.</summary>
    private void Panel(string material, Vector3 centre, Matrix4x4 tilt, float width, float height)
    {
        var place = tilt * Matrix4x4.CreateTranslation(centre);
        Solids.Box(_mesh, "PlasticGloss", place, new Vector3(width + 0.012f, height + 0.012f, 0.014f), 0.005f);
        Quad(material, Matrix4x4.CreateTranslation(0f, 0f, -0.0078f) * place, width, height);
    }

    /// <summary>A flat rectangle that faces the driver.</summary>
    private void Quad(string material, Matrix4x4 place, float width, float height)
    {
        var normal = Vector3.Normalize(Vector3.TransformNormal(-Vector3.UnitZ, place));
        int first = _mesh.Positions.Count;
        foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(-1f, -1f), (-1f, 1f), (1f, 1f), (1f, -1f)])
        {
            _mesh.AddVertex(
                Vector3.Transform(new Vector3(x * width / 2f, y * height / 2f, 0f), place),
                normal,
                new Vector2(0.5f + x / 2f, 0.5f - y / 2f)
            );
        }

        _mesh.Part(material).Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }

    private void Dials(Vector3 centre, Matrix4x4 tilt)
    {
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var place = tilt * Matrix4x4.CreateTranslation(centre + new Vector3(side * 0.078f, 0f, 0f));
            for (int i = 0; i <= 24; i++)
            {
                float a = (i / 24f - 0.5f) * 4.2f;
                bool major = i % 4 == 0;
                var tick = Matrix4x4.CreateTranslation(0f, 0.0425f, 0f) * Matrix4x4.CreateRotationZ(-a) * place;
                Quad(i > 19 ? "GaugeNeedle" : "Gauge", tick, major ? 0.0022f : 0.0012f, major ? 0.009f : 0.005f);
            }

            var needle = Matrix4x4.CreateTranslation(0f, 0.018f, -0.002f) * Matrix4x4.CreateRotationZ(side * 0.7f + 0.6f) * place;
            Solids.Box(_mesh, "GaugeNeedle", needle, new Vector3(0.0028f, 0.04f, 0.0012f), 0.0004f);
        }
    }

    private void Vent(Vector3 centre)
    {
        Solids.Box(_mesh, "Alu", centre, new Vector3(0.125f, 0.05f, 0.02f), 0.009f);
        Solids.Box(_mesh, "Gap", centre - new Vector3(0f, 0f, 0.002f), new Vector3(0.115f, 0.041f, 0.019f), 0.006f);
        for (int i = -1; i <= 1; i++)
        {
            Solids.Box(_mesh, "PlasticBlack", centre + new Vector3(0f, i * 0.012f, -0.009f), new Vector3(0.112f, 0.003f, 0.012f), 0.001f);
        }
    }

    /// <summary>Trims between and beyond the doors, and a padded pillar between them.</summary>
    private void SideTrims(float back)
    {
        var right = new MeshData();
        float start = seat.Cowl - 0.05f,
            end = back - 0.1f;
        if (!car.Side.Cabin)
        {
            right.Append(DoorTrim.Right(surface, start, end, seat.Hip.Y, _floor, closed: false));
        }
        else
        {
            var (front, post, rear) = Doors(car);
            right.Append(DoorTrim.Right(surface, start, front, seat.Hip.Y, _floor, closed: false));
            right.Append(DoorTrim.Right(surface, rear, end, seat.Hip.Y, _floor, closed: false));
            if (rear < post && !car.Side.Open)
            {
                var pillar = new List<Vector3[]>();
                for (int i = 0; i <= 8; i++)
                {
                    float y = Blend.Lerp(_floor, car.Size.Height - 0.16f, i / 8f),
                        z = post - (y - 1f) * 0.12f,
                        x = surface.SideAt(y, z).X;
                    pillar.Add([
                        new(x - 0.055f, y, z + 0.05f),
                        new(x - 0.1f, y, z + 0.035f),
                        new(x - 0.1f, y, z - 0.035f),
                        new(x - 0.055f, y, z - 0.05f),
                    ]);
                }

                new Shape().Loft(pillar).AddTo(right, "Interior", 40f);
                new Shape().Loft(pillar).AddTo(right, "Interior", 40f, inward: true);
            }
        }

        _mesh.Append(right);
        _mesh.Append(right, Matrix4x4.CreateScale(-1f, 1f, 1f));
    }

    /// <summary>Positions along the car: front edge of the first door, the post behind it, the end of the last door.</summary>
    public static (float Front, float Post, float Rear) Doors(CarDesign car)
    {
        float front = car.Size.FrontAxle - car.Windows.FrontDoorFrom,
            post = front - car.Windows.FrontDoorLength;
        return (front, post, car.Windows.Doors == 4 ? post - car.Windows.RearDoorLength + 0.14f : post);
    }

    private void Console()
    {
        float top = seat.Hip.Y + 0.12f,
            length = seat.DashEdge - seat.Hip.Z + 0.35f,
            z = seat.DashEdge + 0.05f - length / 2f;
        Solids.Box(_mesh, "Interior", new Vector3(0f, (top + _floor) / 2f, z), new Vector3(0.21f, top - _floor, length), 0.03f);
        Solids.Box(_mesh, "PlasticGloss", new Vector3(0f, top, z + 0.16f), new Vector3(0.16f, 0.012f, length * 0.45f), 0.005f);
        Solids.Box(_mesh, "Seat", new Vector3(0f, top + 0.035f, seat.Hip.Z + 0.02f), new Vector3(0.18f, 0.06f, 0.3f), 0.025f);
        var knob = new Vector3(0f, top + 0.085f, seat.Hip.Z + 0.4f);
        Solids.Tube(_mesh, "Chrome", [knob - new Vector3(0f, 0.08f, -0.01f), knob], 0.014f, 0.014f);
        Solids.Box(_mesh, "Interior", knob, new Vector3(0.046f, 0.05f, 0.06f), 0.02f);
    }

    private void Seat(Vector3 hip)
    {
        var place = Matrix4x4.CreateTranslation(hip);
        Cushion(place, Matrix4x4.CreateRotationX(-0.14f), new Vector3(0f, -0.13f, 0.2f), new Vector3(0.5f, 0.16f, 0.54f), horizontal: true);
        Cushion(place, Matrix4x4.CreateRotationX(-0.36f), new Vector3(0f, 0.27f, -0.16f), new Vector3(0.49f, 0.66f, 0.15f), horizontal: false);
        var head = Matrix4x4.CreateRotationX(-0.2f) * Matrix4x4.CreateTranslation(hip + new Vector3(0f, 0.66f, -0.29f));
        Solids.Box(_mesh, "Seat", head, new Vector3(0.26f, 0.17f, 0.1f), 0.045f);
        foreach (float x in (ReadOnlySpan<float>)[-0.06f, 0.06f])
        {
            Solids.Tube(_mesh, "Chrome", [hip + new Vector3(x, 0.52f, -0.26f), hip + new Vector3(x, 0.62f, -0.29f)], 0.012f, 0.012f, 6);
        }
    }

    /// <summary>A padded panel between two raised bolsters.</summary>
    private void Cushion(Matrix4x4 place, Matrix4x4 lean, Vector3 centre, Vector3 size, bool horizontal)
    {
        var at = lean * Matrix4x4.CreateTranslation(centre) * place;
        var middle = size with { X = size.X * 0.62f };
        Solids.Box(_mesh, "Seat", at, middle, 0.045f);
        float raise = 0.035f;
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var offset = new Vector3(side * size.X * 0.4f, horizontal ? raise : 0f, horizontal ? 0f : raise);
            var yaw = horizontal ? Matrix4x4.CreateRotationZ(side * 0.25f) : Matrix4x4.CreateRotationY(-side * 0.3f);
            Solids.Box(
                _mesh,
                "Interior",
                yaw * Matrix4x4.CreateTranslation(offset) * at,
                new Vector3(size.X * 0.25f, size.Y * (horizontal ? 1f : 0.94f), size.Z),
                0.05f
            );
        }
    }

    private void Bench(float z)
    {
        float y = seat.Hip.Y + 0.02f,
            width = car.Size.Width - 0.48f;
        Solids.Box(_mesh, "Seat", new Vector3(0f, y - 0.12f, z + 0.18f), new Vector3(width, 0.17f, 0.5f), 0.06f);
        Solids.Box(
            _mesh,
            "Seat",
            Matrix4x4.CreateRotationX(-0.4f) * Matrix4x4.CreateTranslation(0f, y + 0.2f, z - 0.16f),
            new Vector3(width, 0.6f, 0.14f),
            0.05f
        );
        foreach (float x in (ReadOnlySpan<float>)[-0.36f, 0.36f])
        {
            Solids.Box(_mesh, "Seat", new Vector3(x, y + 0.5f, z - 0.27f), new Vector3(0.25f, 0.13f, 0.09f), 0.04f);
        }
    }

    private void RearMirror()
    {
        if (car.Side.Open)
        {
            return;
        }

        float z = seat.Eye.Z + 0.5f;
        float roof = surface.Leave(new Vector3(0f, seat.Eye.Y - 0.2f, z), Vector3.UnitY).Y;
        float y = MathF.Min(seat.Eye.Y + 0.1f, roof - 0.085f);
        var turn = Matrix4x4.CreateRotationY(0.28f) * Matrix4x4.CreateTranslation(0f, y, z);
        Solids.Box(_mesh, "PlasticBlack", turn, new Vector3(0.25f, 0.066f, 0.028f), 0.012f);
        Solids.Box(_mesh, "Mirror", Matrix4x4.CreateTranslation(0f, 0f, -0.0095f) * turn, new Vector3(0.236f, 0.054f, 0.012f), 0.005f);
        Solids.Tube(_mesh, "PlasticBlack", [new(0f, y + 0.01f, z + 0.01f), new(0f, roof - 0.045f, z + 0.02f)], 0.024f, 0.024f);
    }
}
