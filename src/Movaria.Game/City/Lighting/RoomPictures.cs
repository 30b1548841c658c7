using Movaria.Modelling;
using Movaria.Rendering;

namespace Movaria.Game.City.Lighting;

/// <summary>
/// Takes the picture that lights a room. It takes some tenths of a second, without a graphics card some seconds, so that of
/// a room that never changes is kept on disk.
/// </summary>
internal sealed class RoomPictures(Cache cache, Dispatcher dispatcher)
{
    private const string Name = "room-light";

    /// <summary>Any change of the code may change how a room looks.</summary>
    private static readonly string Code = CodeVersion.Of(typeof(Renderer), typeof(MeshBuilder), typeof(RoomPictures));

    public async Task Take(Renderer renderer, CancellationToken cancel)
    {
        if (!renderer.Environment.Room!.IsAlwaysTheSame)
        {
            await Wait.Spread(renderer.CaptureRoom(), cancel);
            return;
        }

        string inputs = $"{renderer.RoomInputs} {Code}";
        var kept = await dispatcher.InBackground(() => cache.Find(Name, inputs));
        cancel.ThrowIfCancellationRequested();
        if (kept is not null && renderer.TryRestoreRoom(kept))
            return;

        await Wait.Spread(renderer.CaptureRoom(), cancel);
        if (renderer.ReadRoom() is { } picture)
            dispatcher.InBackground(() => cache.Put(Name, inputs, picture)).Forget();
    }
}
