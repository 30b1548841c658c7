/*
 * Builds the mesh of a car's inside from the design, the skin of the body and the place of the
 * driver. Build settles how far the floor reaches, then adds floor, end walls, dashboard, door
 * trims, seats and mirror, and lifts what hangs too low as its last step. DriversPlaceIn is the
 * shorter way, adding only a dashboard and one seat to a cabin made elsewhere. The private methods
 * return nothing: they write into the shared _mesh and measure from seat.Hip and _floor. X runs to
 * the right, Y up and Z ahead, so "back" is the smaller Z.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Parts;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Interior;

/// <summary>Floor, seats, door trims and mirrors, fitted between the inner faces of the body.</summary>
public sealed class CabinBuilder(CarDesign car, BodySurface surface, Seating seat)
{
    /// <summary>
    /// Both public builders fill this mesh and hand it out, so an instance is good for one call of
    /// one of them; a second call would add the parts again.
    /// </summary>
    private readonly MeshData _mesh = new();
    private readonly float _floor = Floor(car, seat);

    /// <summary>
    /// The floor is 42 cm below the hip, but at least 6 cm above the car's clearance. With a
    /// clearance of 0.12 and a hip at 0.5 the limit wins: 0.18 instead of 0.08.
    /// </summary>
    public static float Floor(CarDesign car, Seating seat) => MathF.Max(car.Size.Clearance + 0.06f, seat.Hip.Y - 0.42f);

    public MeshData Build()
    {
        // Only a roofed car with four doors gets a second row, and its back wall then moves half a
        // metre further from the driver's hip.
        bool bench = car.Side.Cabin && car.Windows.Doors == 4;
        float back = bench ? seat.Hip.Z - 1.25f : seat.Hip.Z - 0.75f;
        // The larger Z wins, so the cabin ends ahead of the foot of the rear screen however far
        // back the seats would like it. With the hip at -0.2, a bench asks for -1.45; a rear axle
        // at -1.3 and a screen foot 0.1 behind it allow only -1.2.
        back = MathF.Max(back, car.Side.Cabin ? car.Size.RearAxle - car.Side.ScreenFootBehindAxle + 0.2f : car.Size.TailZ + 0.15f);
        // In small cars the front wheels reach back beyond the foot of the windscreen.
        float front = car.Side.Cabin ? MathF.Min(seat.Cowl, car.Size.FrontAxle - car.Size.WheelRadius - car.Body.ArchGap - 0.03f) : seat.Cowl - 0.3f;
        // Deeply tucked sills leave less room for the floor.
        float width = car.Size.Width - 0.3f;
        // The body narrows towards its ends, so the narrowest of five places between back and
        // front counts. SideAt gives half the width, measured at the underside of the 3 cm slab,
        // and 3 cm stay free on each side.
        for (int i = 0; i <= 4; i++)
            width = MathF.Min(width, 2f * surface.SideAt(_floor - 0.015f, float.Lerp(back, front, i / 4f)).X - 0.06f);

        // In an open car the floor stops at the cockpit's own rear edge, while back still serves
        // the covers and the bench below.
        float wall = car.Side.Open ? OpenTop.CockpitBack(car) - 0.02f : back;
        Solids.Box(_mesh, "Interior", new Vector3(0f, _floor, (front + wall) / 2f), new Vector3(width, 0.03f, front - wall), 0.01f);
        if (car.Side.Cabin)
        {
            Wall(wall, surface.Belt(wall) - 0.03f);
            Wall(front, seat.DashTop - 0.1f);
        }

        _mesh.Append(new Dashboard(car, surface, seat).Build());
        // The trims run from just behind the cowl to a little past the rear wall in closed cars,
        // so that no slit shows at the corner.
        SideTrims(seat.Cowl - (car.Side.Open ? 0.08f : 0.05f), car.Side.Open ? wall + 0.12f : back - 0.1f);
        Seat(seat.Hip);
        if (car.SingleSeater)
            Covers(back);
        else
        {
            Console();
            Seat(seat.Hip with { X = -seat.Hip.X });
        }

        // The 0.32 brings the bench's head restraints up to the wall: their centres are 0.27
        // behind the given z and they are 0.09 deep, which leaves 0.32 - 0.27 - 0.045 = 0.005.
        if (bench)
            Bench(back + 0.32f);

        // The shelf behind the last seats hides the boot; engines have covers of their own.
        float shelf = surface.Belt(back) - 0.03f;
        // With a bed the shelf ends at the cab's rear, otherwise near the tail. An open car gets
        // end = back, a length of zero, which the test below turns into no shelf.
        float end = car.Side.Bed > 0f ? car.Size.RearAxle - car.Side.ScreenFootBehindAxle + 0.06f : car.Size.TailZ + 0.3f;
        if (car.Side.Open)
            end = back;

        if (back - end > 0.1f && car.Windows.RearGlass)
        {
            // It begins 10 cm ahead of back, so it overlaps the top of the rear wall instead of
            // just meeting it.
            Solids.Box(
                _mesh,
                "Interior",
                new Vector3(0f, shelf, (back + 0.1f + end) / 2f),
                new Vector3(car.Size.Width - 0.42f, 0.03f, back + 0.1f - end),
                0.01f
            );
        }

        // The mirror must come before the loop below, as must any new part: the loop only lifts
        // points that are already in the mesh. Its float.MinValue in X and Z leaves those two as
        // they are.
        RearMirror();
        // In the lowest cars, the seats would hang out below the body.
        for (int i = 0; i < _mesh.Positions.Count; i++)
            _mesh.Positions[i] = Vector3.Max(_mesh.Positions[i], new Vector3(float.MinValue, _floor - 0.015f, float.MinValue));
        return _mesh;
    }

    /// <summary>Dashboard and one seat, for a cabin that has its own floor and rows.</summary>
    public MeshData DriversPlaceIn(MeshData cabin)
    {
        // The given cabin is taken as it is; the lifting to the floor at the end of Build is not
        // done here.
        _mesh.Append(cabin);
        _mesh.Append(new Dashboard(car, surface, seat).Build());
        Seat(seat.Hip);
        return _mesh;
    }

    /// <summary>Without one at each end, the road would show between the seats and the wheels under the dashboard: the body has no inside.</summary>
    private void Wall(float z, float top)
    {
        // As for the floor, the narrowest of five places counts, here taken from the floor up to
        // the top edge.
        float width = car.Size.Width - 0.3f;
        for (int i = 0; i <= 4; i++)
            width = MathF.Min(width, 2f * surface.SideAt(float.Lerp(_floor, top, i / 4f), z).X - 0.06f);
        // A wall between the rear wheels must leave room for their arches, 36 cm on each side. The
        // front wall needs no such test, since Build keeps it behind the front arches.
        if (MathF.Abs(z - car.Size.RearAxle) < car.Size.WheelRadius + car.Body.ArchGap + 0.03f)
            width = MathF.Min(width, car.Size.Width - 0.72f);
        Solids.Box(_mesh, "Interior", new Vector3(0f, (_floor + top) / 2f, z), new Vector3(width, top - _floor, 0.03f), 0.01f);
    }

    /// <summary>The doors' inner faces, and a padded pillar between them.</summary>
    private void SideTrims(float from, float to)
    {
        // Only the right side is made in this method. Whatever belongs on both sides must be in
        // this mesh before BothSides is called at the end.
        var right = DoorTrim.Right(surface, from, to, seat.Hip.Y, _floor);
        var handle = surface.SideAt(MathF.Min(seat.Hip.Y + 0.33f, surface.Belt(seat.Hip.Z) - 0.1f), seat.Hip.Z + 0.45f);
        Solids.Box(right, "Alu", handle - new Vector3(0.088f, 0f, 0f), new Vector3(0.02f, 0.022f, 0.12f), 0.008f);
        if (car.Side is { Cabin: true, Open: false } && car.Windows.Doors == 4)
        {
            var pillar = new List<Vector3[]>();
            for (int i = 0; i <= 8; i++)
            {
                // The pillar leans back as it rises: at y = 1 it stands exactly at the door post,
                // at 1.3 it is 3.6 cm behind it. Since x is asked for at each height, it follows
                // the curve of the side.
                float y = float.Lerp(_floor, car.Size.Height - 0.16f, i / 8f),
                    z = car.Doors.Post - (y - 1f) * 0.12f,
                    x = surface.SideAt(y, z).X;
                pillar.Add([
                    new(x - 0.03f, y, z + 0.05f),
                    new(x - 0.07f, y, z + 0.035f),
                    new(x - 0.07f, y, z - 0.035f),
                    new(x - 0.03f, y, z - 0.05f),
                ]);
            }

            // The same rings are added twice, the second time facing inward, so the pillar has a
            // surface from either side.
            new Shape().Loft(pillar).AddTo(right, "Interior", 40f);
            new Shape().Loft(pillar).AddTo(right, "Interior", 40f, inward: true);
        }

        // It starts 5 cm ahead of where the door trims end, so the two overlap. A bed or a missing
        // rear window leaves no such space to line.
        if (car.Side is { Cabin: true, Open: false, Bed: 0f } && car.Windows.RearGlass)
            right.Append(BootTrim.Right(car, surface, to + 0.05f));
        _mesh.Append(right.BothSides());
    }

    /// <summary>Beside the only seat the cockpit is closed, up to the doors.</summary>
    private void Covers(float back)
    {
        float from = seat.DashEdge + 0.02f,
            middle = (from + back) / 2f,
            y = surface.Belt(middle) - 0.045f,
            outside = surface.SideAt(y - 0.08f, middle).X - 0.06f;
        // Half the width that stays free for the driver. The centre and width below put the inner
        // edge exactly here: with outside at 0.7 the box is 0.27 wide around 0.565, from 0.43 to
        // 0.7.
        const float Elbow = 0.43f;
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Solids.Box(
                _mesh,
                "Carbon",
                new Vector3(side * (outside + Elbow) / 2f, y, middle),
                new Vector3(outside - Elbow, 0.05f, from - back),
                0.02f
            );
        }
    }

    private void Console()
    {
        // Length and z together let the console run from 5 cm ahead of the dashboard's edge to 30
        // cm behind the hip, wherever the seat stands.
        float top = seat.Hip.Y + 0.12f,
            length = seat.DashEdge - seat.Hip.Z + 0.35f,
            z = seat.DashEdge + 0.05f - length / 2f;
        Solids.Box(_mesh, "Interior", new Vector3(0f, (top + _floor) / 2f, z), new Vector3(0.21f, top - _floor, length), 0.03f);
        Solids.Box(_mesh, "PlasticGloss", new Vector3(0f, top, z + 0.16f), new Vector3(0.16f, 0.012f, length * 0.45f), 0.005f);
        Solids.Box(_mesh, "Seat", new Vector3(0f, top + 0.035f, seat.Hip.Z + 0.02f), new Vector3(0.18f, 0.06f, 0.3f), 0.025f);
        var knob = new Vector3(0f, top + 0.085f, seat.Hip.Z + 0.4f);
        // The lever's foot is 1 cm further ahead than its knob, so it leans towards the seats.
        Solids.Tube(_mesh, "Chrome", [knob - new Vector3(0f, 0.08f, -0.01f), knob], 0.014f, 0.014f);
        Solids.Box(_mesh, "Interior", knob, new Vector3(0.046f, 0.05f, 0.06f), 0.02f);
    }

    private void Seat(Vector3 hip)
    {
        // Everything is placed relative to the hip, and the seat is symmetrical, so the
        // passenger's needs only the hip's X turned round. The negative angles raise the front of
        // the cushion and lean the back towards the tail.
        var place = Matrix4x4.CreateTranslation(hip);
        Cushion(place, Matrix4x4.CreateRotationX(-0.14f), new Vector3(0f, -0.13f, 0.2f), new Vector3(0.5f, 0.16f, 0.54f), horizontal: true);
        Cushion(place, Matrix4x4.CreateRotationX(-0.36f), new Vector3(0f, 0.27f, -0.16f), new Vector3(0.49f, 0.66f, 0.15f), horizontal: false);
        var head = Matrix4x4.CreateRotationX(-0.2f) * Matrix4x4.CreateTranslation(hip + new Vector3(0f, 0.66f, -0.29f));
        Solids.Box(_mesh, "Seat", head, new Vector3(0.26f, 0.17f, 0.1f), 0.045f);
        // The rods end 4 cm below the centre of the head restraint, which is 8.5 cm from centre to
        // edge, so their ends stay hidden in it.
        foreach (float x in (ReadOnlySpan<float>)[-0.06f, 0.06f])
            Solids.Tube(_mesh, "Chrome", [hip + new Vector3(x, 0.52f, -0.26f), hip + new Vector3(x, 0.62f, -0.29f)], 0.012f, 0.012f, 6);
    }

    /// <summary>A padded panel between two raised bolsters.</summary>
    private void Cushion(Matrix4x4 place, Matrix4x4 lean, Vector3 centre, Vector3 size, bool horizontal)
    {
        // Matrices apply from left to right: the panel leans about its own centre first, then
        // moves to its place on the seat, then to the hip.
        var at = lean * Matrix4x4.CreateTranslation(centre) * place;
        var middle = size with { X = size.X * 0.62f };
        Solids.Box(_mesh, "Seat", at, middle, 0.045f);
        float raise = 0.035f;
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // The bolsters start slightly inside the panel, at 0.4 - 0.125 = 0.275 of the width
            // against its 0.31, so no gap opens. They are raised towards the sitter: up on the
            // cushion, forward on the back.
            var offset = new Vector3(side * size.X * 0.4f, horizontal ? raise : 0f, horizontal ? 0f : raise);
            // The outer edges tip up, or forward on the back, so the seat holds its sitter from
            // both sides.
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
            Solids.Box(_mesh, "Seat", new Vector3(x, y + 0.5f, z - 0.27f), new Vector3(0.25f, 0.13f, 0.09f), 0.04f);
    }

    private void RearMirror()
    {
        if (!car.Side.Cabin)
            return;

        // The mount exists only for open cars; the default is never used, as both uses of frame
        // ask for Open first.
        var frame = car.Side.Open ? new OpenTop(car, surface).MirrorMount : default;
        // Without a roof it hangs from the windscreen's frame, out of the way of the road.
        var at = car.Side.Open ? frame + new Vector3(0f, -0.055f, -0.075f) : seat.RearMirror(surface);
        var turn = Matrix4x4.CreateRotationY(0.36f) * Matrix4x4.CreateTranslation(at);
        Solids.Box(_mesh, seat.Style.Kind == CabinKind.Classic ? "Rim" : "PlasticBlack", turn, new Vector3(0.222f, 0.062f, 0.028f), 0.012f);
        // The housing's face is 14 mm behind its centre, so the glass at 15 mm lies 1 mm in front
        // of it and isn't swallowed.
        MirrorGlass.Add(_mesh, MirrorGlass.Centre, Matrix4x4.CreateTranslation(0f, 0f, -0.015f) * turn, new Vector2(0.21f, 0.053f));

        if (car.Side.Open)
        {
            Solids.Tube(_mesh, "PlasticBlack", [at + new Vector3(0f, 0.01f, 0.012f), frame], 0.016f, 0.02f);
            return;
        }

        // Its arm runs up along the glass to the roof.
        Vector3 UnderSkin(float behind) => surface.TopAt(at.X, at.Z - behind) - new Vector3(0f, 0.022f, 0f);
        Solids.Tube(_mesh, "PlasticBlack", [at + new Vector3(0f, 0.01f, 0.012f), UnderSkin(0.005f)], 0.016f, 0.016f);
        // Coarser forms of it could come out through the roof.
        var rail = new MeshData();
        // Five points from 2 cm ahead of the mirror to 22 cm behind it, each found under the skin,
        // so the rail bends with the roof.
        Solids.Tube(rail, "PlasticBlack", [.. Enumerable.Range(0, 5).Select(i => UnderSkin(i * 0.06f - 0.02f))], 0.04f, 0.014f);
        _mesh.Append(rail.VanishAfar());
    }
}
