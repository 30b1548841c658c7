using Movaria.Game.Driving;
using Movaria.Game.Options;
using Movaria.Rendering.Materials;

namespace Movaria.Game.Cameras.Mirrors;

/// <summary>Shows the road in one of the car's mirrors. From outside, or switched off in the settings, it mirrors only the sky.</summary>
public sealed class MirrorCamera : ManualCameraUpdate
{
    private const float Reflectance = 0.85f;

    private bool _isLive;

    /// <summary>The material of its glass.</summary>
    public required string Slot { get; init; }

    protected override bool IsWanted => _isLive;

    protected override void OnLateFrame()
    {
        bool isLive = IsInside && SettingsManager.InstanceOrNull?.GetCurrentSettings().Mirror is not (0 or null);
        if (isLive == _isLive)
            return;

        _isLive = isLive;
        var shown = Object.GetInParents<CarLooks>()!.Shown;
        shown.Change(Slot, isLive ? Live : glass => glass);
        shown.SetPicture(Slot, isLive ? RenderTexture : null);
    }

    private static Material Live(Material glass) =>
        glass with
        {
            Albedo = Vector3.Zero,
            Metalness = 0,
            Emission = new(Reflectance),
            Kind = MaterialKind.Screen,
        };
}
