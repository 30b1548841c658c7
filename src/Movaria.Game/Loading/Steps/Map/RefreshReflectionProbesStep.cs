using Movaria.Engine.Window;
using Movaria.Game.City.Lighting;
using Movaria.Rendering;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Takes the picture that lights a room, while no car stands in it. Outdoors the sky does that by itself.</summary>
internal sealed class RefreshReflectionProbesStep : ILoadSceneStep
{
    public async Task Run(LoadRun load)
    {
        await load.Get<RendererMaker>().Prepare();
        load.Cancel.ThrowIfCancellationRequested();
        var renderer = load.Get<Renderer>();
        if (renderer.Environment.Room is not { } room || room == renderer.CapturedRoom || !load.Get<Display>().IsEverSeen)
            return;

        load.Get<PictureModule>().PlaceObjects();
        await load.Get<RoomPictures>().Take(renderer, load.Cancel);
    }
}
