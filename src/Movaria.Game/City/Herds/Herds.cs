/*
 * Gives a map its herds in two stages. HerdFitting first works out one animal model for each kind,
 * away from the scene, and returns a part that adds the Herds component. When that is created, it
 * uploads the looks to the renderer and settles a herd at each pasture: a controller, a spawner in
 * the home meadow, a finder in the opposite one and a crossing. Outside lessons a trigger zone
 * around the crossing links the player's arrival to the controller.
 */
using Movaria.City;
using Movaria.City.Plan;
using Movaria.Game.States;
using Movaria.People.Animals;
using Movaria.Physics.Bodies;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.City.Herds;

internal sealed class HerdFitting : MapFitting
{
    public override MapPart Prepare(GeneratedCity city)
    {
        if (city.Plan.Pastures.Count == 0)
            return new("Herds", _ => { });

        // Several pastures may keep the same kind; without Distinct, ToDictionary would throw on
        // the second one.
        var models = city
            .Plan.Pastures.Select(pasture => pasture.Herd.Kind)
            .Distinct()
            .ToDictionary(kind => kind, kind => AnimalModel.Of(Species.All[kind]));
        // Only plain data is handed on here. Prepare may run on any thread, so the upload waits
        // for Herds.OnCreated.
        return new("Herds", root => root.Add(new Herds { Models = models, Pastures = city.Plan.Pastures }));
    }
}

/// <summary>The herds of a map, each in its meadow beside a road.</summary>
public sealed class Herds : Component
{
    /// <summary>Metres before the crossing at which the herd sets off: time to see it and to stop.</summary>
    private const float SetOffAt = 210;

    /// <summary>
    /// Points are drawn up to 1.5 above or below the meadow's middle. That is less than the 2
    /// PositionFinder searches each way, so level ground there stays in reach.
    /// </summary>
    private const float AreaHeight = 3;

    [Inject]
    private Renderer _renderer;
    private readonly List<Herd> _all = [];
    private Dictionary<string, Model[]> _uploaded = null!;

    public required IReadOnlyDictionary<string, AnimalModel> Models { private get; init; }

    public required IReadOnlyList<Pasture> Pastures { private get; init; }

    public IReadOnlyList<Herd> All => _all;

    /// <param name="Destination">The meadow on the other side of the road.</param>
    public sealed record Herd(Pasture Pasture, HerdController Controller, HerdSpawner Spawner, PositionFinder Destination, HerdCrossing Crossing);

    protected override void OnCreated()
    {
        AnimalModel.Define(_renderer);
        // Has to come before the loop, as Settle picks its looks from _uploaded.
        _uploaded = Models.ToDictionary(kind => kind.Key, kind => kind.Value.Looks.Select(look => _renderer.AddModel(look)).ToArray());
        foreach (var pasture in Pastures)
            _all.Add(Settle(pasture));
    }

    protected override void OnDestroyed()
    {
        // The models were added to the renderer by this component, so it also takes them out
        // again.
        foreach (var model in _uploaded.Values.SelectMany(looks => looks))
            _renderer.Remove(model);
    }

    private Herd Settle(Pasture pasture)
    {
        var home = Object.AddChild($"Herd by {pasture.Road.Road.Name}");
        var controller = home.Add(new HerdController { Holder = home.AddChild("Animals") });
        // The sign of the side picks the meadow: the herd starts at Home, and the negated value is
        // across the road.
        PositionFinder here = Meadow(home, pasture, pasture.Home),
            there = Meadow(home, pasture, -pasture.Home);
        // Two looks A and B become the list A, B, B below, so B is drawn two times in three. A
        // single look stays alone, as Skip(1) leaves nothing to add.
        var looks = _uploaded[pasture.Herd.Kind];
        var spawner = here.Object.Add(
            new HerdSpawner
            {
                PositionFinder = here,
                // Where only males have antlers, two of three are females.
                Animals = [.. looks.Concat(looks.Skip(1)).Select(look => (Models[pasture.Herd.Kind], look))],
                HerdController = controller,
                SpawnOnStart = true,
            }
        );
        var crossing = home.Add(new HerdCrossing { Controller = controller, Pasture = pasture });
        // In a lesson only the lesson sends animals onto the road.
        if (GameStateManager.Mode is not { JudgesDriving: true })
            home.AddChild("Trigger", trigger =>
            {
                trigger.Transform.Pose = Pose.Facing(pasture.Crossing, pasture.Heading);
                // Centred on the crossing and 420 long, so a car is noticed 210 before it from
                // either direction.
                trigger.Add(new TriggerZone { Shape = new BoxCollider(new Vector3(pasture.Width + 50, 50, 2 * SetOffAt)) });
                var noticed = trigger.Add(new HerdTrigger());
                trigger.Add(
                    new HerdMoveOnZoneEnter
                    {
                        DestinationFinder = there,
                        Controller = controller,
                        Trigger = noticed,
                    }
                );
            });
        return new Herd(pasture, controller, spawner, there, crossing);
    }

    private static PositionFinder Meadow(SceneObject home, Pasture pasture, int side) =>
        home.AddChild("Meadow", at: Pose.Facing(pasture.Meadow(side), pasture.Heading))
            .Add(new PositionFinder { AreaCollider = new BoxCollider(new Vector3(Pasture.Depth, AreaHeight, Pasture.Length)) });
}
