/*
 * Draws a herd's size in OnStarted, asks the PositionFinder for that many places, and has
 * SpawnAgents put a random animal on each and hand it to the HerdController.
 */
using Movaria.Game.Options;
using Movaria.People.Animals;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.City.Herds;

/// <summary>Brings the animals of one herd, as many as the graphics quality allows.</summary>
public sealed class HerdSpawner : Component
{
    private List<Vector3> _spawnPositions = [];
    private int _numberOfAgents;

    public required PositionFinder PositionFinder { get; init; }

    /// <summary>Drawn from at random.</summary>
    public required IReadOnlyList<(AnimalModel Animal, Model Look)> Animals { get; init; }

    public required HerdController HerdController { get; init; }

    public bool SpawnOnStart { get; init; }

    public void SpawnAgents()
    {
        if (Animals.Count == 0 || _numberOfAgents <= 0)
            return;

        // The finder may return fewer places than asked for, so the places, not _numberOfAgents,
        // decide how many animals come.
        foreach (var place in _spawnPositions)
        {
            var (animal, look) = Animals[Chance.Of("herds").Next(Animals.Count)];
            var home = HerdController.Holder.AddChild(animal.Kind.Name, at: Transform.Pose with { Position = place });
            HerdController.AddToHerd(HerdAnimal.AddTo(home, HerdController, animal, look));
        }
    }

    public void ClearAgents()
    {
        // Runs backwards, so the indexes still to come hold even if a destroyed child leaves the
        // list at once.
        for (int i = HerdController.Holder.Children.Count - 1; i >= 0; i--)
            HerdController.Holder.Children[i].Destroy();
    }

    protected override void OnStarted()
    {
        var range = LevelDetail.Current.Herd;
        // Next excludes its upper bound, hence the + 1: a range of 4 to 7 can give 7 too.
        _numberOfAgents = Chance.Of("herds").Next((int)range.X, (int)range.Y + 1);
        _spawnPositions = PositionFinder.FindValidPositions(_numberOfAgents);
        if (SpawnOnStart)
            SpawnAgents();
    }
}
