/*
 * Turns the renderer's environment into an evening and puts the terrace and the far shore into it.
 * OnCreated first lets StudioSet define the materials and call Light, which loads the scenario,
 * then shows the meshes and adds lamps near and far. Ridges, far lamps and scenario are set on the
 * renderer and not on this object, so OnDestroyed takes them back one by one. Shine scales only
 * the sun.
 */
using Movaria.City.Landscape;
using Movaria.Game.City.Lighting;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Materials;

namespace Movaria.Game.PhotoStudio.Sets;

/// <summary>A terrace at a bay in the last sun of the day, with a town on the other shore.</summary>
internal sealed class TerraceSet : StudioSet
{
    /// <summary>Degrees by which the whole set is turned: the sun then comes from the side on which the camera begins.</summary>
    public const float Turn = 160;

    /// <summary>
    /// Its SunTint is also the base that Shine multiplies, so a light of (1, 1, 1) brings back the
    /// evening's own sun.
    /// </summary>
    private static readonly BakedLightingScenarioData Evening = new()
    {
        Id = "Terrace",
        Hour = 17.75f,
        CloudCover = 0.34f,
        FogDensity = 0.0007f,
        Exposure = 1.05f,
        Saturation = 1.16f,
        SkyLight = 1.3f,
        PaintLight = 0.05f,
        EarlyLamps = 0.75f,
        SunTint = [1.2f, 0.94f, 0.78f],
    };

    public override Vector3 Low => new(-9.5f, 0.14f, -9.5f);

    public override Vector3 High => new(9.5f, 8, 9.5f);

    /// <summary>
    /// The names have to match those TerraceModel gives its meshes. TerraceWet and TerraceDry share
    /// the slab pattern and its scale; the wet one is darker, far smoother and Polished.
    /// </summary>
    protected override IEnumerable<Material> Materials =>
        [
            new("TerraceWet")
            {
                Albedo = new(0.30f, 0.28f, 0.26f),
                Roughness = 0.11f,
                Pattern = Pattern.Slabs,
                Kind = MaterialKind.Polished,
                UvScale = 0.25f,
                Bumpiness = 0.25f,
            },
            new("TerraceDry")
            {
                Albedo = new(0.62f, 0.59f, 0.55f),
                Roughness = 0.75f,
                Pattern = Pattern.Slabs,
                UvScale = 0.25f,
            },
            new("TerraceStone")
            {
                Albedo = new(0.44f, 0.42f, 0.40f),
                Roughness = 0.6f,
                Pattern = Pattern.Concrete,
                UvScale = 0.4f,
            },
            new("TerraceMetal") { Albedo = new(0.03f), Roughness = 0.35f },
            new("TerraceWood")
            {
                Albedo = new(0.52f, 0.36f, 0.23f),
                Roughness = 0.5f,
                Pattern = Pattern.Wood,
                UvScale = 0.7f,
            },
            new("TerraceLight")
            {
                Albedo = new(0.5f),
                Emission = new(5.2f, 2.7f, 1.0f),
                Roughness = 0.9f,
            },
            new("TerraceRoom")
            {
                Albedo = new(0.12f),
                Emission = new(1.5f, 0.86f, 0.42f),
                Roughness = 0.15f,
            },
        ];

    public override void Shine(Vector3 light) => Renderer.Environment.SunTint = new Vector3(Evening.SunTint) * light;

    protected override void OnCreated()
    {
        base.OnCreated();
        Show("Terrace", Model.Pieces[0]);
        // The far shore is made in its own axes and turned here by ToTown, whereas the terrace,
        // shown above, already has that turn in its vertices.
        var town = Object.AddChild("Town", at: Pose.At(Vector3.Zero, new Vector3(0, TerraceModel.ToTown, 0)));
        foreach (var piece in Model.Pieces.Skip(1))
            town.Add(new MeshView { Packed = piece, CastsShadow = false });
        Renderer.Environment.Ridges = new(1.5f, 0, 0, 0);
        // FarShore.Lamps are in the town's axes and get no object under it, so the town's pose has
        // to take them into the world.
        Renderer.ShowFromAfar([
            .. FarShore.Lamps.Select(place => new LocalLight
            {
                Position = town.Transform.Pose.ToWorld(place),
                Colour = new(40, 25, 12),
                Range = 26,
                Halo = 1.1f,
            }),
        ]);
        // These places need no further turn, as TerraceModel has passed them through Site.
        foreach (var place in TerraceModel.Lamps)
            Object
                .AddChild("Lamp", at: Pose.At(place))
                .Add(
                    new Lamp
                    {
                        Light = new LocalLight { Colour = new(3.2f, 1.7f, 0.7f), Range = 6 },
                    }
                );
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Renderer.ShowFromAfar([]);
        Renderer.Environment.Ridges = default;
        LightingScenarioSwitcher.UnloadCurrentScenario(Renderer.Environment);
    }

    /// <summary>
    /// Runs inside base.OnCreated, after the former exposure and saturation are stored, so the
    /// evening's values aren't stored in their place.
    /// </summary>
    protected override void Light() => LightingScenarioSwitcher.LoadScenario(Evening, Renderer.Environment);
}
