using Movaria.Engine.Window;
using Movaria.Game.City.Lighting;
using Movaria.Rendering;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Takes the picture that lights a room, while no car stands in it. Outdoors the sky does that by itself.</summary>
internal sealed class RefreshReflectionProbesStep : ILoadSceneStep
{
    private const long LeastMegabytes = 3072;

    public static async Task WaitForFrames(int frames)
    {
        for (int i = 0; i < frames; i++)
            await Wait.NextFrame();
    }

    public async Task Run(LoadRun load)
    {
        await load.Get<RendererMaker>().Prepare();
        load.Cancel.ThrowIfCancellationRequested();
        var renderer = load.Get<Renderer>();
        if (renderer.Environment.Room is not { } room || room == renderer.CapturedRoom || !load.Get<Display>().IsEverSeen)
            return;

        if (GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20 < LeastMegabytes)
            renderer.RoomPictureSize = 128;
        load.Get<PictureModule>().PlaceObjects();
        await load.Get<RoomPictures>().Take(renderer, load.Cancel);
    }
}
