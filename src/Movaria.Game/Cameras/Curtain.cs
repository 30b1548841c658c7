using Movaria.Rendering;

namespace Movaria.Game.Cameras;

/// <summary>Fades the 3D view to black and back under the HUD, to hide a camera cut or the moment in which a new car appears.</summary>
public sealed class Curtain : Component
{
    public const float ClosingSeconds = 0.09f;
    private const float BlinkSeconds = 0.22f,
        RevealSeconds = 0.55f;

    private readonly Panel _cloth = Plates.Ground(Palette.Ink).Named("Curtain");
    private Action? _cut;
    private float _darkness,
        _openingSeconds;

    /// <summary>Closes, makes the cut, and opens again. A cut that is still waiting is made at once.</summary>
    public void Around(Action cut)
    {
        _cut?.Invoke();
        (_cut, _openingSeconds) = (cut, BlinkSeconds);
    }

    /// <summary>For a jump that has been made already: the new place comes slowly out of the dark.</summary>
    public void Reveal() => (_darkness, _openingSeconds) = (1, RevealSeconds);

    /// <summary>At once: there is no jump to hide.</summary>
    public void Open() => _darkness = 0;

    protected override void OnCreated()
    {
        Object.Add(new Screen { Content = _cloth, Depth = ScreenDepth.Lens });
        Listen(Topics.Respawn.RESPAWN_CAR, Reveal);
        Reveal();
    }

    protected override void OnFrame()
    {
        _darkness = Math.Clamp(_darkness + Time.RealDelta / (_cut is null ? -_openingSeconds : ClosingSeconds), 0, 1);
        if (_darkness < 1 || _cut is not { } cut)
            return;

        _cut = null;
        cut();
    }

    protected override void OnLateFrame() => (_cloth.Visible, _cloth.Opacity) = (_darkness > 0, Easing.Smooth(_darkness));
}
