using Movaria.Game.Livery;
using Movaria.Game.Livery.Drawing;
using Movaria.Game.Livery.Layers;

namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Where liveries are edited, all that the editor starts with is made ready. Elsewhere its memory is given back.</summary>
internal sealed class LoadLiveryCreatorStep(bool editingEnabled) : ILoadSceneStep
{
    public void BeginAhead(LoadRun load)
    {
        if (editingEnabled)
            load.Get<Dispatcher>().InBackground(load.Get<LayerReader>().Prepare).Forget();
    }

    public Task Run(LoadRun load)
    {
        var textures = load.Get<SheetTextures>();
        if (editingEnabled)
            textures.Prepare(LiveryBaker.RuntimeTextureSize);
        else
            textures.Clear();
        return Task.CompletedTask;
    }
}
