namespace Movaria.Game.Scenarios.Authoring;

/// <summary>Hands a parent's place or size on to its children, so that it can be 0 or 1 itself. They stay where they are.</summary>
public static class NormalizeTransform
{
    public static void NormalizeScale(SceneObject parent) => Change(parent, () => parent.Transform.LocalScale = Vector3.One);

    public static void NormalizePosition(SceneObject parent) => Change(parent, () => parent.Transform.LocalPosition = Vector3.Zero);

    private static void Change(SceneObject parent, Action change)
    {
        var places = Below(parent).Select(child => (child, child.Transform.Position)).ToArray();
        change();
        // From the top down: each one carries those below it along.
        foreach (var (child, place) in places)
            child.Transform.Position = place;
    }

    private static IEnumerable<SceneObject> Below(SceneObject parent)
    {
        foreach (var child in parent.Children.ToArray())
        {
            yield return child;
            foreach (var grandchild in Below(child))
                yield return grandchild;
        }
    }
}
