using Movaria.Engine.Window;
using Movaria.Rendering;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Takes the picture that lights a room, while no car stands in it. Outdoors the sky does that by itself.</summary>
internal sealed class RefreshReflectionProbesStep : ILoadSceneStep
{
    private const int Bounces = 3;

    public async Task Run(LoadRun load)
    {
        var renderer = load.Get<Renderer>();
        if (renderer.Environment.Room is not { } room || room == renderer.CapturedRoom)
            return;

        // A bounce takes a second without a graphics card: one a frame, and none if nobody will look.
        load.Get<PictureModule>().PlaceObjects();
        renderer.CaptureRoom(rounds: 0);
        for (int bounce = 0; bounce < Bounces && load.Get<Display>().IsEverSeen; bounce++)
        {
            await Wait.NextFrame();
            renderer.CaptureRoom(rounds: 1);
        }
    }
}
