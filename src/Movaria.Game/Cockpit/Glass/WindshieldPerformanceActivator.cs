using Movaria.Game.Options;

namespace Movaria.Game.Cockpit.Glass;

/// <summary>At the lowest quality, what its object shows on the glass is left out.</summary>
public sealed class WindshieldPerformanceActivator : Component
{
    protected override void OnStarted()
    {
        if (!LevelDetail.Current.HasFineDrops)
            Object.Active = false;
    }
}
