using Movaria.Rendering.Meshes;

namespace Movaria.Game.Garage.Showroom;

/// <summary>Makes the hall beside the game, once for all visits.</summary>
internal sealed class HallMaker(Dispatcher dispatcher)
{
    private Task<PackedModel[]>? _making;

    public Task<PackedModel[]> Get() => _making ??= dispatcher.InBackground(() => Hall.Meshes().Select(mesh => new PackedModel(mesh)).ToArray());
}
