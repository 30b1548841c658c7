/*
 * Builds the dashboard as one mesh, fitted to the inside of the body and styled by the kind of
 * cabin. Build measures the free half width, runs the pad and some straight profiles across the
 * car, then adds the housings of instruments and screen, vents, buttons and the extras of the
 * cabin's kind. Coarse parts go into _mesh and small ones into _fine, which joins it late so that
 * it can vanish at a distance. The last step pulls the points inside the body, so it must follow
 * everything else. Heights count down from seat.DashTop and depths from seat.DashEdge, with
 * smaller Z nearer the driver.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Geometry;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Interior;

/// <summary>The dashboard with its vents and the housings of instruments and screen; the game fills those.</summary>
public sealed class Dashboard(CarDesign car, BodySurface surface, Seating seat)
{
    /// <summary>
    /// Build adds to both and returns the first, so an instance serves for one call.
    /// </summary>
    private readonly MeshData _mesh = new(),
        _fine = new();
    private readonly CabinStyle _style = seat.Style;

    public MeshData Build()
    {
        // With a cabin the body may be narrower at the windscreen than at the driver's edge, so
        // both are measured and the smaller counts, with 3 cm of grace at the front: 0.70 and 0.66
        // give 0.69.
        float top = seat.DashTop,
            edge = seat.DashEdge,
            half = car.Side.Cabin ? MathF.Min(InnerHalf(top - 0.08f, edge), InnerHalf(top - 0.08f, seat.Cowl - 0.02f) + 0.03f) : InnerHalf(top, edge);
        // Upper pad, a decorative band, the lower part above the knees.
        Pad(half + 0.03f);
        // The first point is the last one of the pad's lip and the last is the first of the lower
        // part, so the three surfaces join without a gap. Move such a point in both places.
        Sweep(
            _mesh,
            _style.Fascia,
            half,
            [
                new(edge + 0.05f, top - 0.075f),
                new(edge + 0.022f, top - 0.085f),
                new(edge + 0.01f, top - 0.115f),
                new(edge + 0.018f, top - 0.15f),
                new(edge + 0.045f, top - 0.162f),
            ]
        );
        // This strip covers the seam at top - 0.162 where the fascia meets the lower part.
        Sweep(
            _fine,
            "Alu",
            half,
            [new(edge + 0.045f, top - 0.158f), new(edge + 0.012f, top - 0.163f), new(edge + 0.012f, top - 0.169f), new(edge + 0.045f, top - 0.174f)]
        );
        Sweep(
            _mesh,
            "Interior",
            half,
            [
                new(edge + 0.045f, top - 0.162f),
                new(edge + 0.02f, top - 0.2f),
                new(edge + 0.05f, top - 0.32f),
                new(edge + 0.16f, top - 0.40f),
                new(edge + (car.Side.Cabin ? 0.4f : 0.2f), top - 0.42f),
            ]
        );

        // Where a strip of light would look out of place it hides under the fascia.
        float strip = _style.IsForWork || _style.Kind == CabinKind.Classic ? top - 0.174f : top - 0.079f;
        Sweep(_fine, "CabinLight", half, [new(edge + 0.03f, strip + 0.002f), new(edge + 0.017f, strip), new(edge + 0.016f, strip - 0.003f)]);
        Binnacle();
        CentreScreen();
        // One vent 10 cm from each end and a pair in the middle. Each is up to 12.5 cm wide, so
        // the pair at 7.5 cm from the centre keeps 2.5 cm between them.
        foreach (float x in (ReadOnlySpan<float>)[-half + 0.1f, -0.075f, 0.075f, half - 0.1f])
            Vent(new Vector3(x, top - 0.118f, edge + 0.006f));

        for (int i = 0; i < 5; i++)
        {
            // The buttons' face is at edge + 0.012, exactly where the lights below have their
            // centre, so half of each light's 3 mm stands out.
            Solids.Box(_fine, "PlasticGloss", new Vector3((i - 2) * 0.05f, top - 0.195f, edge + 0.018f), new Vector3(0.044f, 0.018f, 0.012f), 0.003f);
            Solids.Box(_fine, "ButtonLight", new Vector3((i - 2) * 0.05f, top - 0.195f, edge + 0.012f), new Vector3(0.03f, 0.007f, 0.003f), 0.001f);
        }

        // The extras and the fine parts must be in before the loop below, which only moves the
        // points it finds in _mesh.
        _mesh.Append(new DashboardExtras(car, seat).Build());
        _mesh.Append(_fine.VanishAfar());

        // Its corners are square, the car's are round.
        for (int i = 0; i < _mesh.Positions.Count; i++)
            _mesh.Positions[i] = surface.KeptInside(_mesh.Positions[i]);
        return _mesh;
    }

    /// <summary>From the foot of the windscreen to the driver: the bonnet can't be seen from below, so no gap may stay.</summary>
    private void Pad(float half)
    {
        // Pad makes 17 rings from left to right, each a line of eight points from the glass to the
        // lip. Since each finds its own foot, the pad's front edge follows the curve of the
        // windscreen.
        const int Steps = 16;
        var (top, edge) = (seat.DashTop, seat.DashEdge);
        // Wings that stand above the foot of the glass are not followed.
        float highest = surface.Leave(new Vector3(0f, seat.DashTop - 0.2f, seat.Cowl - 0.06f), Vector3.UnitY).Y + 0.015f;
        var rings = new List<Vector3[]>();
        for (int i = 0; i <= Steps; i++)
        {
            float x = float.Lerp(-half, half, i / (float)Steps);
            // The search starts inside the body and goes up until it leaves it. The skin is asked
            // on the right side only, hence the Abs; the next statement puts the sign of x back.
            var foot = car.Side.Cabin
                ? surface.Leave(new Vector3(MathF.Abs(x), car.Side.Cowl - 0.25f, surface.CowlLine(x) - 0.06f), Vector3.UnitY)
                : surface.FrontAt(MathF.Abs(x), car.Side.BeltFront);
            // The foot is kept below the skin and a little behind the cowl, and no higher than the
            // middle of the car allows.
            foot = new Vector3(x, MathF.Min(foot.Y, highest) - (car.Side.Open ? 0.03f : 0.016f), foot.Z - 0.02f);
            var brow = new Vector3(x, top, edge + 0.1f);
            rings.Add([
                // Under the bonnet: between its edge and the dashboard one would see the road.
                foot + new Vector3(0f, -0.03f, 0.12f),
                foot,
                Vector3.Lerp(foot, brow, 0.5f),
                brow,
                new(x, top - 0.004f, edge + 0.03f),
                new(x, top - 0.02f, edge),
                new(x, top - 0.045f, edge + 0.01f),
                new(x, top - 0.075f, edge + 0.05f),
            ]);
        }

        // All that faces up is of one colour: through the windscreen, a bright rear edge would be a row of dashes.
        new Shape().Loft([.. rings.Select(ring => ring[..5])], closedRing: false).AddTo(_mesh, car.Side.Open ? "Interior" : _style.Pad, 42f);
        // Point 4 belongs to both slices, so pad and lip share an edge and stay closed where the
        // material changes.
        new Shape().Loft([.. rings.Select(ring => ring[4..])], closedRing: false).AddTo(_mesh, _style.Lip, 60f);
        // The seam follows point 3, the brow. It is yellow in sports cars only; the other two
        // kinds take "Rim".
        if (_style.Kind is CabinKind.Sports or CabinKind.Luxury or CabinKind.Classic)
            Solids.Tube(_fine, _style.Kind == CabinKind.Sports ? "ToyYellow" : "Rim", [.. rings.Select(ring => ring[3])], 0.004f, 0.003f, 4);

        // The slot that blows on the glass.
        Vector3[] slot = [.. rings[2..^2].Select(ring => Vector3.Lerp(ring[1], ring[2], 0.45f))];
        // Two rings are dropped at each end, so the slot spans 13 of the 17. It lies 45 % of the
        // way to the ring's halfway point, about 22 % of the way from foot to brow.
        Solids.Tube(_fine, "Gap", slot, 0.008f, 0.008f, 4);
    }

    /// <summary>Runs a profile of (z, y) points across the car.</summary>
    private static void Sweep(MeshData mesh, string material, float half, Vector2[] profile)
    {
        var rings = new List<Vector3[]>();
        const int Steps = 2;
        for (int i = 0; i <= Steps; i++)
        {
            float x = float.Lerp(-half, half, i / (float)Steps);
            // In a profile X is the depth and Y the height, so p.X becomes Z here.
            rings.Add(profile.Select(p => new Vector3(x, p.Y, p.X)).ToArray());
        }

        new Shape().Loft(rings, closedRing: false).AddTo(mesh, material, 42f);
    }

    /// <summary>The instruments stand in a housing of their own, under a visor.</summary>
    private void Binnacle()
    {
        var size = Seating.ClusterSize;
        var place = seat.Cluster.Matrix;
        // One outline around the cluster: grow widens it on each side, sink lowers it, and a
        // negative z reaches towards the driver. That reach is full at the top, 65 % at the sides
        // and 30 % at the bottom, so -0.044 becomes -0.029 and -0.013 there.
        Vector3[] Ring(float grow, float z, float sink = 0)
        {
            var ring = new Vector3[32];
            for (int i = 0; i < ring.Length; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / ring.Length);
                // A small power turns the circle into a rounded rectangle: at 45 degrees 0.71
                // becomes 0.90, or 0.95 in working vehicles, whose corners are sharper. The sign
                // is taken off and put back because a broken power of a negative number is NaN.
                float Square(float round) => MathF.CopySign(MathF.Pow(MathF.Abs(round), _style.IsForWork ? 0.16f : 0.3f), round);
                float y = Square(sin) * (size.Y / 2 + grow);
                // The visor reaches out at the top only.
                var point = new Vector3(Square(cos) * (size.X / 2 + grow), y - sink, z < 0 ? z * (0.65f + 0.35f * Square(sin)) : z);
                ring[i] = Vector3.Transform(point, place);
            }

            return ring;
        }

        // The order matters to the loft: from the edge of the instruments out to the visor's rim,
        // over it, and far ahead, where the last ring sinks 9 cm to end in the dashboard.
        Vector3[][] rings =
        [
            Ring(-0.002f, 0.004f),
            Ring(0.001f, -0.04f),
            Ring(0.006f, -0.044f),
            Ring(0.012f, -0.036f),
            Ring(0.016f, 0.06f),
            Ring(0, 0.24f, 0.09f),
        ];
        new Shape().Loft(rings).AddTo(_mesh, _style.Hood, 50f);
        // The second, inward pass gives the housing a surface on its other side too.
        new Shape().Loft(rings).AddTo(_mesh, _style.Hood, 50f, inward: true);
        Pane.Add(_mesh, "Gap", Matrix4x4.CreateTranslation(0f, 0f, 0.003f) * place, size, Pane.Painted, 0.02f);
    }

    private void CentreScreen()
    {
        var size = Seating.ScreenSize;
        var place = seat.Screen.Matrix;
        var (frame, border, depth) = _style.Kind switch
        {
            CabinKind.Classic => ("Walnut", 0.03f, 0.06f),
            _ when _style.IsForWork => (_style.Hood, 0.04f, 0.12f),
            _ => ("PlasticBlack", 0.014f, 0.016f),
        };
        // Half the depth plus 1 mm puts the front of the frame 1 mm behind the screen's pane,
        // however deep the frame is. The border is a total: 0.014 shows 7 mm on each side.
        Solids.Box(
            _mesh,
            frame,
            Matrix4x4.CreateTranslation(0f, 0f, 0.001f + depth / 2) * place,
            new Vector3(size + new Vector2(border), depth),
            border * 0.4f
        );
        Solids.Box(_mesh, "PlasticBlack", Matrix4x4.CreateTranslation(0f, -0.04f, 0.05f) * place, new Vector3(0.14f, 0.07f, 0.09f), 0.01f);
        Pane.Add(_mesh, "Screen", place, size, Pane.Painted, 0.004f);
    }

    private void Vent(Vector3 centre)
    {
        if (_style.Kind is CabinKind.Sports or CabinKind.Classic)
        {
            var place = Matrix4x4.CreateTranslation(centre + new Vector3(0f, 0f, 0.01f));
            // Of the three discs the narrower ones are longer, so each stands out from the wider
            // one around it.
            Solids.Knob(_mesh, "Rim", place, 0.036f, 0.018f);
            Solids.Knob(_mesh, "Gap", place, 0.03f, 0.02f);
            Solids.Knob(_mesh, "Rim", place, 0.009f, 0.026f);
            return;
        }

        Solids.Box(_mesh, "Alu", centre, new Vector3(0.125f, 0.05f, 0.02f), 0.009f);
        // The dark box reaches 1.5 mm nearer to the driver than the metal one, so it shows inside
        // its frame; the slats stand out further still.
        Solids.Box(_mesh, "Gap", centre - new Vector3(0f, 0f, 0.002f), new Vector3(0.115f, 0.041f, 0.019f), 0.006f);
        for (int i = -1; i <= 1; i++)
            Solids.Box(_fine, "PlasticBlack", centre + new Vector3(0f, i * 0.012f, -0.009f), new Vector3(0.112f, 0.003f, 0.012f), 0.001f);
    }

    /// <summary>
    /// Half the room at this height and depth, less 7.5 cm on the side for what lies between skin
    /// and cabin.
    /// </summary>
    private float InnerHalf(float y, float z) => surface.SideAt(y, z).X - 0.075f;
}
