using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using SkiaSharp;

namespace Movaria.Game.Hud.Buttons;

/// <summary>A button with a lamp that the dashboard has as well: it is told whenever that comes on or goes off, for whatever reason.</summary>
public abstract class LampButton(DrivingAction action, Symbol symbol, Topic<bool> changed, SKColor colour) : CarButton(action, symbol)
{
    private bool _isLit;

    protected abstract bool IsLit(VehicleController car);

    protected sealed override void Follow(VehicleController car)
    {
        if (_isLit != IsLit(car))
            Publish(changed, _isLit = !_isLit);
        View.Show(_isLit ? colour : null);
    }
}
