namespace Movaria.Game.LiveryStudio.Workbench;

/// <summary>
/// Shows one of several objects at a time: backgrounds, or cars to try a livery on. It is for a developer's scene; the
/// studio has one background and the player's car.
/// </summary>
public sealed class SwitchObject : Component
{
    private int _iterator;

    public required IReadOnlyList<SceneObject> Objects { get; init; }

    /// <summary>Brings the next one, and after the last the first.</summary>
    public void Switch() => Show((_iterator + 1) % Objects.Count);

    protected override void OnCreated() => Show(0);

    private void Show(int index)
    {
        _iterator = index;
        foreach (var (i, thing) in Objects.Index())
            thing.Active = i == index;
    }
}
