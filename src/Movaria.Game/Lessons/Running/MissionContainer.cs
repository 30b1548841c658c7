namespace Movaria.Game.Lessons.Running;

/// <summary>A part of a mission that can begin anew where it stands.</summary>
public interface IHotReload : IComponent
{
    void OnRestart();
}

/// <summary>
/// The parts of a mission in their order; the first is where it starts. Lessons have a route instead; it is for a mission
/// that is put together in a scene.
/// </summary>
public sealed class MissionContainer : Component
{
    public List<SceneObject> Nodes { get; } = [];

    public Transform GetStartNode() => Nodes[0].Transform;

    /// <summary>Takes all that lies directly below.</summary>
    public void FillNodes()
    {
        Nodes.Clear();
        Nodes.AddRange(Object.Children);
    }

    public void Restart()
    {
        foreach (var node in Nodes)
            node.Get<IHotReload>()?.OnRestart();
    }
}
