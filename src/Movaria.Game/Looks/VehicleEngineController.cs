namespace Movaria.Game.Looks;

/// <summary>
/// Brings the saved state of a car's engines back onto it. The cars of the game have a <c>CarPerformanceManager</c> instead;
/// this is for a model that brings <see cref="CarEnginesData"/> of its own.
/// </summary>
public sealed class VehicleEngineController : Component
{
    public CarEnginesData Engines { get; init; } = new();

    public void Setup(Save_CarEngineData? save)
    {
        if (save is not null)
            ProcessSave(save);
    }

    public Save_CarEngineData Get_Saved_CarEngineData()
    {
        return new(
            Engines.SelectedEngine,
            [.. Engines.EnginesList.Select(engine => new Save_CarEngine(engine.Owned, Values(engine.EngineParts), Values(engine.MiscParts)))]
        );

        static int[] Values(List<EngineParts> parts) => [.. parts.Select(part => part.CurrentValue)];
    }

    /// <summary>A car that has changed since takes as many entries as both have.</summary>
    private void ProcessSave(Save_CarEngineData save)
    {
        Engines.SelectedEngine = save.SelectedEngine;
        foreach (var (engine, saved) in Engines.EnginesList.Zip(save.EnginesList))
        {
            engine.Owned = saved.Owned;
            foreach (var (part, value) in engine.EngineParts.Zip(saved.EngineParts).Concat(engine.MiscParts.Zip(saved.MiscParts)))
                part.CurrentValue = value;
        }
    }
}
