using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Loading.LoadingScreen;

/// <summary>Shows one of the pictures in <c>content/loading</c>; without any, the plain background stays.</summary>
internal sealed class LoadingBackgroundPicker : Component
{
    [Inject]
    private Assets _assets;

    public required Element Holder { get; init; }

    protected override void OnCreated()
    {
        if (_assets.AddressesIn("loading", "jpg") is { Count: > 0 } pictures)
            Holder.Add(new Photograph(pictures[Random.Shared.Next(pictures.Count)]));
    }
}
