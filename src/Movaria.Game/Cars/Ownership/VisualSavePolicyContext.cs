namespace Movaria.Game.Cars.Ownership;

/// <summary>A part of a car that saves changes of its looks.</summary>
public interface IVisualSavePolicyHandler : IComponent
{
    void OnVisualSavePolicyContextAttached(VisualSavePolicyContext context);
}

/// <summary>Says whether changes to the looks of this garage car may be saved: not on one that is only looked at.</summary>
public sealed class VisualSavePolicyContext : Component
{
    public bool AllowPersistentVisualSaves { get; private set; } = true;

    public static VisualSavePolicyContext? AttachOrUpdate(SceneObject? vehicleRoot, bool allowPersistentVisualSaves)
    {
        if (vehicleRoot.Alive is not { } root)
            return null;

        var context = root.Get<VisualSavePolicyContext>() ?? root.Add(new VisualSavePolicyContext());
        context.AllowPersistentVisualSaves = allowPersistentVisualSaves;
        root.Broadcast<IVisualSavePolicyHandler>(part => part.OnVisualSavePolicyContextAttached(context));
        return context;
    }
}
