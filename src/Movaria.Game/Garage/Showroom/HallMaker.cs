/*
 * Turns the meshes of Hall and Forecourt into packed models and completes them through the cache
 * before the task ends.
 */
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Garage.Showroom;

public sealed record Premises(PackedModel[] Hall, PackedModel Forecourt);

/// <summary>Generates the hall and its forecourt in the background, once for all visits.</summary>
internal sealed class HallMaker(Dispatcher dispatcher, Cache cache)
{
    private Task<Premises>? _making;

    /// <summary>
    /// The task itself is kept, so a later call gets the same one, even while it is still running.
    /// </summary>
    public Task<Premises> Get() =>
        _making ??= dispatcher.InBackground(() =>
        {
            var premises = new Premises([.. Hall.Meshes().Select(mesh => new PackedModel(mesh))], new(Forecourt.Mesh()));
            KeptForms.Complete([.. premises.Hall, premises.Forecourt], (key, make) => cache.Get("hall", key, make));
            return premises;
        });
}
