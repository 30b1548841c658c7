/*
 * Shows a short burst of flame at the car's exhaust tips after each call of Throw. OnStarted
 * builds one mesh and hangs a hidden flame with a lamp at each exhaust anchor. Throw only sets the
 * time left; OnFrame shows, shrinks and flickers the flames while it runs down.
 */
using Movaria.Game.Driving;
using Movaria.Modelling;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>A tongue of fire with some sparks at each exhaust tip, which lights the road for a moment.</summary>
public sealed class FlamesManager : Component
{
    private const float Seconds = 0.13f;

    private static readonly Material Fire =
            new("ExhaustFire")
            {
                Albedo = Vector3.Zero,
                Roughness = 1,
                Emission = new(5, 0.9f, 0.08f),
            },
        Core = Fire with { Name = "ExhaustCore", Emission = new(0.6f, 1, 5) };

    [Inject]
    private Renderer _renderer;

    private readonly List<SceneObject> _flames = [];
    private float _left;

    public bool IsBurning => _left > 0;

    /// <summary>
    /// Sets the time instead of adding to it, so a bang during a burst starts it afresh and bangs
    /// don't pile up.
    /// </summary>
    public void Throw() => _left = Seconds;

    protected override void OnStarted()
    {
        // The mesh refers to its materials by name, so both are defined here.
        _renderer.Define(Fire);
        _renderer.Define(Core);
        var mesh = Tongue();
        foreach (var (_, tip) in Object.GetInParents<CarLooks>()!.Anchors.Where(anchor => anchor.Key.StartsWith("exhaust.")))
        {
            var flame = Object.AddChild("Flame");
            flame.Transform.LocalPosition = tip;
            flame.Add(new MeshView { Mesh = mesh }).Drawn.CastsShadow = false;
            var glow = flame.AddChild("Glow");
            glow.Transform.LocalPosition = new Vector3(0, 0, -0.35f);
            glow.Add(
                new Lamp
                {
                    Light = new LocalLight { Colour = new(0.35f, 0.12f, 0.03f), Range = 3 },
                }
            );
            flame.Active = false;
            _flames.Add(flame);
        }
    }

    protected override void OnFrame()
    {
        foreach (var flame in _flames)
        {
            flame.Active = IsBurning;
            // While time stands still a burning flame stays visible but keeps its shape.
            if (!IsBurning || Time.Delta == 0)
                continue;

            // Falls from 1 to 0.4 over the burst; with half the time left it is 0.7.
            float size = 0.4f + 0.6f * _left / Seconds;
            flame.Transform.LocalScale = new Vector3(size, size, size * (0.7f + 0.6f * Random.Shared.NextSingle()));
            flame.Transform.LocalAngles = new Vector3(0, 0, 360 * Random.Shared.NextSingle());
        }

        // Counted down last, so even a frame longer than the whole burst shows the flame once.
        _left -= Time.Delta;
    }

    // It points backwards: blue where it leaves the pipe, then orange.
    private static MeshData Tongue()
    {
        var mesh = new MeshBuilder();
        // Each tube starts with the radius at which the one before ended, so the tongue has no
        // step.
        mesh.Tube(Core.Name, Vector3.Zero, new(0, 0, -0.07f), 0.028f, 0.042f, cap: false);
        mesh.Tube(Fire.Name, new(0, 0, -0.07f), new(0, 0, -0.17f), 0.042f, 0.055f, cap: false);
        mesh.Tube(Fire.Name, new(0, 0, -0.17f), new(0, 0.015f, -0.52f), 0.055f, 0.002f);
        for (int i = 1; i <= 6; i++)
        {
            // The sparks widen in a spiral, from 0.022 off the axis and 0.33 back to 0.132 and
            // 0.73.
            var spark = new Vector3(0.022f * i * MathF.Cos(2.4f * i), 0.022f * i * MathF.Sin(2.4f * i), -0.25f - 0.08f * i);
            mesh.Tube(Fire.Name, spark, spark * 1.12f, 0.004f, 0.002f, sides: 3);
        }

        return mesh.Mesh;
    }
}
