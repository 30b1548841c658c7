using Movaria.Game.Options;

namespace Movaria.Game.City.Props;

/// <summary>Marks an ornament that the two lower quality levels do without.</summary>
internal sealed class DestroyOnDeviceRange : Component
{
    protected override void OnStarted()
    {
        if (!LevelDetail.Current.HasOrnaments)
            Object.Destroy();
    }
}
