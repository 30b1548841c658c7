using Movaria.People.Animation.Acts;

namespace Movaria.Game.Characters;

/// <summary>Fills the places of a scene with bystanders, none of whom comes twice.</summary>
public sealed class ScenarioCharactersSpawner : Component
{
    [Inject]
    private CharacterCustomizeManager _customization;

    public required SpawnSlot[] SpawnSlots { get; init; }

    /// <param name="ScenarioCharacters">The names of who may stand there.</param>
    public sealed record SpawnSlot(SceneObject Holder, string[] ScenarioCharacters);

    protected override void OnStarted()
    {
        var used = new HashSet<string>();
        foreach (var slot in SpawnSlots)
        {
            string[] free = [.. slot.ScenarioCharacters.Where(name => !used.Contains(name))];
            if (free.Length == 0)
            {
                Log.Error($"There are no available characters for {slot.Holder.Name}");
                continue;
            }

            string chosen = free[Random.Shared.Next(free.Length)];
            used.Add(chosen);
            // In clothes of their own, not in those that the player has chosen for himself.
            slot.Holder.AddChild(chosen)
                .Add(
                    new PosedFigure
                    {
                        Name = chosen,
                        Look = _customization.DefaultLook(chosen),
                        Gesture = Animator.Texting,
                    }
                );
        }
    }
}
