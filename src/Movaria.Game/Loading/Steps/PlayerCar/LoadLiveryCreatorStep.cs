using Movaria.Game.Cars.Ownership;
using Movaria.Game.Livery;
using Movaria.Game.Livery.Drawing;
using Movaria.Game.Livery.Layers;

namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Where liveries are edited, decals and fonts are read beside the other steps. Elsewhere the editor's memory is given back.</summary>
internal sealed class LoadLiveryCreatorStep(bool editingEnabled) : ILoadSceneStep
{
    public void BeginAhead(LoadRun load)
    {
        if (editingEnabled)
            load.Get<Dispatcher>().InBackground(load.Get<LayerReader>().Prepare).Forget();
    }

    public Task Run(LoadRun load)
    {
        // A painted car takes over the texture of the one in the garage.
        if (!editingEnabled && !IsCarPainted(load))
            load.Get<SheetTextures>().Clear();
        return Task.CompletedTask;
    }

    private static bool IsCarPainted(LoadRun load)
    {
        string? livery = load.Get<OwnedCarInstanceResolver>().ResolveSelectedCar().GetLiveryProjectId();
        return livery is not null && load.Get<LiveryPersistence>().HasSave(livery);
    }
}
