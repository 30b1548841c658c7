using Movaria.Game.Navigation.Guidance;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Guidance;

/// <summary>A box of light around the car that waits at the start. It goes out when the car moves off.</summary>
internal sealed class StartMark : Component
{
    private GlowMark? _mark;

    protected override void OnFrame()
    {
        if (LevelManager.Instance.PlayerCar.Alive is not { } car)
            return;

        var size = car.Design.Size;
        var mark = _mark.Alive ?? (_mark = Object.Add(new GlowMark { Shape = GlowShapes.Box(size.Width + 0.8f, size.Length + 1.6f, height: 0) }));
        if (car.SpeedKmh > 3)
            mark.IsLit = Enabled = false;
    }
}
