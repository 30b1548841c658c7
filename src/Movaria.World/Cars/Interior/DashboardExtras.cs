/*
 * Adds the parts around the dashboard that depend on the kind of cabin. Build picks them by
 * seat.Style.Kind, and the private methods write them into the shared _mesh, which it returns.
 * OnDash places most parts relative to the driver's eye and the dashboard's edge, Leaning turns
 * panels to face the driver, and Bank repeats a control given to it as a method. Panels are laid
 * out with their face at z = 0 and negative z towards the driver. Dashboard appends the result
 * before fitting it into the body, so nothing here needs to check the walls.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Interior;

/// <summary>What only one kind of cabin has around its dashboard: bezels, switch banks, a ticket machine, the driver's coffee.</summary>
public sealed class DashboardExtras(CarDesign car, Seating seat)
{
    /// <summary>
    /// Button steps through these by their count, so a colour can be added or removed here alone.
    /// </summary>
    private static readonly string[] ButtonColours = ["ToyRed", "ToyYellow", "ToyGreen", "ToyWhite", "ButtonLight"];

    private readonly MeshData _mesh = new();

    public MeshData Build()
    {
        // Everyday and luxury cabins have no case and get an empty mesh.
        switch (seat.Style.Kind)
        {
            case CabinKind.Classic:
                Bezels("Rim");
                for (int i = 0; i < 3; i++)
                    Solids.Knob(_mesh, "ToyWhite", Matrix4x4.CreateTranslation(OnDash(-0.23f - i * 0.04f, -0.035f, 0.006f)), 0.012f, 0.025f);
                break;
            case CabinKind.Sports:
                Bezels("Caliper");
                break;
            case CabinKind.Van:
                Cup(OnDash(-0.27f, 0, 0.09f));
                Tray(OnDash(0.72f, 0, 0.17f));
                break;
            case CabinKind.Lorry:
                // The turns have opposite signs because one bank is left of the driver and the
                // other right: a negative angle turns the face to the right, a positive one to the
                // left.
                Bank(OnDash(-0.38f, 0.01f, -0.03f), turn: -24, columns: 4, Rocker);
                Bank(OnDash(0.66f, 0f, -0.08f), turn: 32, columns: 6, Rocker);
                Cup(OnDash(0.68f, 0.075f, 0f));
                Radio();
                break;
            case CabinKind.Bus:
                Bank(OnDash(-0.39f, 0.01f, -0.03f), turn: -24, columns: 4, Button);
                TicketMachine();
                Blind();
                break;
        }

        return _mesh;
    }

    /// <summary>From the dashboard's upper edge straight ahead of the driver.</summary>
    private Vector3 OnDash(float right, float up, float ahead) => new(seat.Eye.X + right, seat.DashTop + up, seat.DashEdge + ahead);

    /// <summary>
    /// The rotation comes before the move, so a panel turns about its own middle and stays at the
    /// given point. The pitch of 0.5, about 29 degrees, lets its face look up.
    /// </summary>
    private static Matrix4x4 Leaning(Vector3 at, float turn) =>
        Matrix4x4.CreateFromYawPitchRoll(float.DegreesToRadians(turn), 0.5f, 0f) * Matrix4x4.CreateTranslation(at);

    /// <summary>Rings around the two dials that the game paints onto the cluster.</summary>
    private void Bezels(string material)
    {
        var rings = new MeshData();
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // The quarter turn points the lathe's axis at the driver, so the rings rise 6 mm from
            // the cluster. The offsets must agree with where the dials are painted.
            var place = Matrix4x4.CreateRotationY(MathF.PI / 2f) * Matrix4x4.CreateTranslation(side * 0.0858f, -0.0058f, 0f) * seat.Cluster.Matrix;
            Solids.Lathe(rings, material, place, [new(0f, 0.0495f), new(0.006f, 0.051f), new(0.006f, 0.0535f), new(0f, 0.055f)], 40, 70f);
        }

        _mesh.Append(rings.VanishAfar());
    }

    /// <summary>A panel with two rows of controls, turned towards the driver.</summary>
    private void Bank(Vector3 at, float turn, int columns, Action<Matrix4x4, int> control)
    {
        const float Pitch = 0.038f;
        var place = Leaning(at, turn);
        // The width follows the number of columns: four give 0.192, six 0.268.
        var size = new Vector3(columns * Pitch + 0.04f, 0.14f, 0.12f);
        // Moved ahead by half its depth, the box has its face at z = 0, where the black plate and
        // the controls sit.
        Solids.Box(_mesh, seat.Style.Lip, Matrix4x4.CreateTranslation(0f, 0f, size.Z / 2) * place, size, 0.014f);
        Solids.Box(_mesh, "PlasticBlack", place, new Vector3(size.X - 0.026f, size.Y - 0.026f, 0.004f), 0f);
        // Numbers run down the columns: i / 2, a whole number, is the column and i % 2 the row.
        // With four columns, number 5 is in column 2 of 0 to 3, at x = 0.019, in the upper row.
        for (int i = 0; i < columns * 2; i++)
            control(Matrix4x4.CreateTranslation((i / 2 - (columns - 1) / 2f) * Pitch, i % 2 * 0.052f - 0.026f, 0f) * place, i);
    }

    private void Rocker(Matrix4x4 place, int number)
    {
        // Numbers 0, 3, 6 and so on are tipped the other way, so the bank looks used. The light is
        // placed relative to the tipped switch and moves with it.
        var tipped = Matrix4x4.CreateRotationX(number % 3 == 0 ? 0.25f : -0.25f) * place;
        Solids.Box(_mesh, number == 5 ? "ToyRed" : "DashGrey", tipped, new Vector3(0.026f, 0.04f, 0.02f), 0.005f);
        Solids.Box(_mesh, "ButtonLight", Matrix4x4.CreateTranslation(0f, 0.009f, -0.01f) * tipped, new Vector3(0.012f, 0.005f, 0.002f), 0f);
    }

    private void Button(Matrix4x4 place, int number)
    {
        Solids.Knob(_mesh, "Rim", place, 0.017f, 0.006f);
        // Steps of two through five colours reach them all before repeating: 0, 2, 4, 1, 3. The
        // two buttons of a column thus differ.
        Solids.Knob(_mesh, ButtonColours[number * 2 % ButtonColours.Length], place, 0.013f, 0.012f);
    }

    private void Cup(Vector3 at)
    {
        // The lathe turns around X, so this quarter turn sets the axis upright. In the profiles
        // the first number is then the height and the second the radius.
        var upright = Matrix4x4.CreateRotationZ(MathF.PI / 2f) * Matrix4x4.CreateTranslation(at - new Vector3(0f, 0.03f, 0f));
        Solids.Lathe(_mesh, "PlasticBlack", upright, [new(0.036f, 0.03f), new(0.036f, 0.043f), new(0f, 0.045f)], 20);
        // The sleeve starts at 0.03, below the holder's rim at 0.036, so its open lower end is
        // hidden. The lid closes its top at 0.085.
        Solids.Lathe(_mesh, "ToyBrown", upright, [new(0.085f, 0.037f), new(0.03f, 0.031f)], 20);
        Solids.Lathe(_mesh, "ToyWhite", upright, [new(0.108f, 0f), new(0.108f, 0.032f), new(0.1f, 0.04f), new(0.085f, 0.0365f)], 20);
    }

    /// <summary>With the day's delivery notes in it.</summary>
    private void Tray(Vector3 at)
    {
        var place = Matrix4x4.CreateRotationX(-0.16f) * Matrix4x4.CreateTranslation(at + new Vector3(0f, 0.008f, 0f));
        Solids.Box(_mesh, "PlasticBlack", place, new Vector3(0.34f, 0.03f, 0.15f), 0.012f);
        var notes = new MeshData();
        // Notes and tray share a centre, and 36 mm against 30 mm of thickness lets the paper show
        // 3 mm above it.
        Solids.Box(notes, "ToyWhite", Matrix4x4.CreateRotationY(0.12f) * place, new Vector3(0.26f, 0.036f, 0.11f), 0f);
        _mesh.Append(notes.VanishAfar());
    }

    /// <summary>Under the roof, with its microphone on a coiled lead.</summary>
    private void Radio()
    {
        // The radio hangs 26 cm above the eye, or just under the top of the glazing where that is
        // lower.
        var at = new Vector3(seat.Eye.X + 0.55f, MathF.Min(BoxGlazing.Top(car) - 0.02f, seat.Eye.Y + 0.26f), seat.DashEdge + 0.02f);
        // The shelf's underside is 2 cm above the radio's centre and the radio reaches 2.75 cm up,
        // so it is sunk into the shelf and doesn't float.
        Solids.Box(_mesh, "DashSand", new Vector3(0f, at.Y + 0.1f, at.Z + 0.1f), new Vector3(car.Size.Width - 0.4f, 0.16f, 0.3f), 0.03f);
        Solids.Box(_mesh, "PlasticBlack", at, new Vector3(0.2f, 0.055f, 0.14f), 0.006f);
        Solids.Box(_mesh, "ButtonLight", at - new Vector3(0.02f, 0f, 0.07f), new Vector3(0.07f, 0.02f, 0.004f), 0f);
        Solids.Knob(_mesh, "Rim", Matrix4x4.CreateTranslation(at + new Vector3(0.06f, 0f, -0.07f)), 0.013f, 0.012f);

        // Each point is one radian further on, so 90 of them make about 14 coils of six points
        // each. They fall 89 * 0.0012 = 0.107, just past the microphone's top at 0.105; change the
        // count or the step and the lead no longer ends in it.
        var lead = Enumerable.Range(0, 90).Select(i => at + new Vector3(0.11f + 0.007f * MathF.Cos(i), -0.0012f * i, -0.05f + 0.007f * MathF.Sin(i)));
        Solids.Tube(_mesh, "PlasticBlack", [.. lead], 0.004f, 0.004f, 4);
        Solids.Box(_mesh, "PlasticBlack", at + new Vector3(0.11f, -0.14f, -0.05f), new Vector3(0.042f, 0.07f, 0.028f), 0.012f);
    }

    /// <summary>Beside the pole that those who get on hold on to.</summary>
    private void TicketMachine()
    {
        var place = Leaning(OnDash(0.64f, 0.03f, -0.06f), turn: 35);
        Solids.Box(_mesh, "ToyRed", Matrix4x4.CreateTranslation(0f, 0f, 0.07f) * place, new Vector3(0.17f, 0.21f, 0.14f), 0.02f);
        Solids.Box(_mesh, "ButtonLight", Matrix4x4.CreateTranslation(0f, 0.06f, 0f) * place, new Vector3(0.12f, 0.03f, 0.004f), 0f);
        // Four keys across and three down: key 6 is in column 2 and row 1, at x = 0.015 and y =
        // -0.017.
        for (int key = 0; key < 12; key++)
            Solids.Box(
                _mesh,
                "ToyWhite",
                Matrix4x4.CreateTranslation(key % 4 * 0.031f - 0.047f, 0.015f - key / 4 * 0.032f, 0f) * place,
                new Vector3(0.024f, 0.024f, 0.01f),
                0f
            );

        var pole = OnDash(0.86f, 0f, 0.06f);
        // Only X and Z come from the dashboard; the pole's height is that of the vehicle, from
        // near the floor to below the roof.
        Solids.Tube(_mesh, "ToyYellow", [pole with { Y = car.Size.Clearance + 0.1f }, pole with { Y = car.Size.Height - 0.18f }], 0.034f, 0.034f, 12);
    }

    /// <summary>Half drawn against the sun, on the driver's side of the tall windscreen.</summary>
    private void Blind()
    {
        // The cloth ends 28 cm above the driver's eye, which leaves the view ahead free, and the
        // bar below is centred on that edge.
        float top = BoxGlazing.Top(car) - 0.25f,
            low = seat.Eye.Y + 0.28f,
            z = seat.DashEdge + 0.16f;
        Solids.Box(_mesh, "Suede", new Vector3(seat.Eye.X + 0.1f, (top + low) / 2, z), new Vector3(0.85f, top - low, 0.004f), 0f);
        Solids.Box(_mesh, "Rim", new Vector3(seat.Eye.X + 0.1f, low, z), new Vector3(0.88f, 0.014f, 0.014f), 0.006f);
    }
}
