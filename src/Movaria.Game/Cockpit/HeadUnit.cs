/*
 * Puts two panes on the dashboard screen and shows one at a time, the map or the reverse camera's
 * picture. OnStarted builds both as child objects and hangs the coloured guide lines under the
 * reverse view, so they come and go with it. EnableReverseView then swaps the two by their Active
 * flags.
 */
using Movaria.Cars.Geometry;
using Movaria.Cars.Interior;
using Movaria.Game.Cameras.Mirrors;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Cockpit;

/// <summary>The screen in the middle of the dashboard: the map, or in reverse what is behind the car.</summary>
public sealed class HeadUnit : Component
{
    private SceneObject _gps = null!,
        _reverseCameraView = null!;

    public required DashboardMinimap Map { get; init; }

    public required ReverseCamera Camera { get; init; }

    public bool ShowsReverseView { get; private set; }

    public void EnableReverseView(bool enabled)
    {
        ShowsReverseView = enabled;
        _gps.Alive?.Active = !enabled;
        _reverseCameraView.Alive?.Active = enabled;
    }

    protected override void OnStarted()
    {
        var map = AddPane(_gps = Object.AddChild("GPS"), Pane.Painted);
        map.Drawn.SetTexture("Screen", Map.Texture);
        _gps.Add(new Backlight { Colour = new(1.5f) });

        var picture = AddPane(_reverseCameraView = Object.AddChild("ReverseView"), Pane.Mirrored);
        picture.Drawn.SetTexture("Screen", Camera.RenderTexture);
        picture.Drawn.Glow("Screen", new Vector3(1.2f));
        AddGuide(0.06f, 0.2f, new Vector3(1, 0.04f, 0.03f));
        AddGuide(0.23f, 0.37f, new Vector3(1, 0.65f, 0.03f));
        AddGuide(0.4f, 0.53f, new Vector3(0.08f, 0.9f, 0.2f));
        // Applies the flag as it stands by now, so that exactly one of the two new panes starts
        // out active.
        EnableReverseView(ShowsReverseView);
    }

    private static MeshView AddPane(SceneObject view, Vector4 corners) =>
        view.Add(new MeshView { Mesh = Pane.Of("Screen", Seating.ScreenSize, corners, 0.004f) });

    /// <summary>One stretch of the two lines that show where the car goes, between two heights of the screen.</summary>
    private void AddGuide(float from, float to, Vector3 colour)
    {
        // The four strips of a stretch share this mesh, and so one object and one colour.
        var mesh = new MeshData();
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Height runs from 0 at the bottom to 1 at the top, and the lines lean inwards as they
            // rise: at 0.06 they are about 0.33 of the width from the middle, at 0.53 about 0.12.
            Vector2 At(float height) => new Vector2(side * (0.36f - 0.46f * height), height - 0.5f) * Seating.ScreenSize;
            Line(At(from), At(to));
            // A short tick towards the middle closes the upper end of the stretch.
            Line(At(to), At(to) - Vector2.UnitX * (side * 0.012f));
        }

        var guide = _reverseCameraView.AddChild("Guide");
        guide.Add(new MeshView { Mesh = mesh });
        guide.Add(new Backlight { Colour = colour });

        void Line(Vector2 start, Vector2 end)
        {
            var way = end - start;
            // Turn first, then move: the strip rotates about its own centre before it goes to the
            // midpoint of the line.
            var place = Matrix4x4.CreateRotationZ(MathF.Atan2(way.Y, way.X)) * Matrix4x4.CreateTranslation(new Vector3((start + end) / 2, -0.001f));
            Pane.Add(mesh, "Screen", place, new Vector2(way.Length(), 0.0025f), Pane.Painted);
        }
    }
}
