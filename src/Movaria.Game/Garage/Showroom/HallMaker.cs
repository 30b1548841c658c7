using Movaria.Rendering.Meshes;

namespace Movaria.Game.Garage.Showroom;

public sealed record Premises(PackedModel[] Hall, PackedModel Forecourt);

/// <summary>Generates the hall and its forecourt in the background, once for all visits.</summary>
internal sealed class HallMaker(Dispatcher dispatcher)
{
    private Task<Premises>? _making;

    public Task<Premises> Get() =>
        _making ??= dispatcher.InBackground(() => new Premises([.. Hall.Meshes().Select(mesh => new PackedModel(mesh))], new(Forecourt.Mesh())));
}
