using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Menus;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Opens a panel by its key, or by its button in the corner, also on foot.</summary>
public abstract class PanelKey(DrivingAction action, Symbol symbol, BasePanel panel) : HudPart
{
    private readonly HudButton _button = new(action, symbol);

    protected BasePanel Panel => panel;

    protected override bool WorksOnFoot => true;

    protected override void OnCreated()
    {
        Object.Add(panel);
        Hud.Layout.Corner.Insert(0, _button);
    }

    protected override void OnFrame(VehicleController car)
    {
        if (Keys.WasPressed(action))
            panel.Open();
        _button.Show(null);
    }
}
