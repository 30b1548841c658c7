/*
 * Shows animals side by side so that their looks and movements can be compared. Open loads the
 * scene, switches its light to day, builds the models in the background and hands them to
 * AnimalsOnShow, which sets up the rows when it is created. The looks of a kind are added to the
 * renderer once and shared by its row, until the component is destroyed and removes them. Build
 * lays out the lighting, lawn and camera.
 */
using Movaria.Engine.Playing;
using Movaria.Game.City;
using Movaria.Game.City.Herds;
using Movaria.Game.City.Lighting;
using Movaria.Game.States;
using Movaria.Modelling;
using Movaria.People.Animals;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Scenarios.Animals;

/// <summary>All kinds of animal on a meadow, a row for each: what they do while they stand, then a walk and a run on the spot.</summary>
public sealed class AnimalsOpening : Opening
{
    internal const string Scene = "scenes/animals";

    public override async Task Open(GameHost game)
    {
        await game.World.LoadScene(Scene);
        LevelLightmapData.Instance.Show(DayTime.Day);
        // ToList does the work inside the background call; a bare query would put it off to
        // whoever goes through it first.
        var kinds = await game.Dispatcher.InBackground(() => Species.All.Values.Select(AnimalModel.Of).ToList());
        game.World.Create("Animals").Add(new AnimalsOnShow { Kinds = kinds });
    }

    internal static Task Build(Scene scene, CancellationToken cancel)
    {
        scene.Create("Lighting").Add(new LevelLightmapData());
        var mesh = new MeshBuilder();
        mesh.Patch("Lawn", Frame.Identity, -60, 80, -60, 80, 0);
        scene.Create("Ground").Add(new MeshView { Mesh = mesh.Mesh });
        // Stands before the first row, level with its third animal: 2 * 4 = 8 m along.
        var eye = scene.Create("Camera", at: Pose.At(new Vector3(2 * AnimalsOnShow.Apart, 1.6f, -6), new Vector3(6, 0, 0)));
        eye.Add(new Viewpoint());
        eye.Add(new FreeCamera());
        return Task.CompletedTask;
    }
}

internal sealed class AnimalsOnShow : Component
{
    /// <summary>Metres between two rows, and between two animals of one.</summary>
    public const float Apart = 4;

    [Inject]
    private Renderer _renderer;
    private readonly List<Model> _looks = [];

    public required IReadOnlyList<AnimalModel> Kinds { private get; init; }

    protected override void OnCreated()
    {
        AnimalModel.Define(_renderer);
        foreach (var (row, kind) in Kinds.Index())
        {
            var looks = kind.Looks.Select(look => _renderer.AddModel(look)).ToList();
            _looks.AddRange(looks);
            for (int idle = 0; idle < kind.Idles.Count; idle++)
                Add(idle, speed: 0);
            Add(kind.Idles.Count, kind.Walk.Speed);
            Add(kind.Idles.Count + 1, 1.3f * kind.Run.Speed);

            // With 3 idles, places 0 to 2 stand, 3 walks and 4 runs. OnlyIdle stops at 2 for the
            // last two, so it stays within the idles. Two looks are dealt out as 0, 1, 0, 1, 0; a
            // kind needs at least one, or the remainder divides by zero.
            void Add(int place, float speed) =>
                Object
                    .AddChild($"{kind.Kind.Name} {place}", at: Pose.At(new Vector3(place, 0, row) * Apart))
                    .Add(
                        new AnimalAnimator
                        {
                            Model = kind,
                            Look = looks[place % looks.Count],
                            OnlyIdle = Math.Min(place, kind.Idles.Count - 1),
                            Speed = speed,
                        }
                    );
        }
    }

    protected override void OnDestroyed() => _looks.ForEach(_renderer.Remove);
}
