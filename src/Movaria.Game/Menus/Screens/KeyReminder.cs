using Movaria.Game.Driving.Keys;
using static Movaria.Game.Driving.Keys.DrivingAction;

namespace Movaria.Game.Menus.Screens;

/// <summary>The keys or buttons that a new driver pauses to look up. The settings list all of them.</summary>
internal sealed class KeyReminder : Element
{
    private static readonly DrivingAction[] Actions = [Throttle, Brake, Handbrake, BlinkerLeft, BlinkerRight, Lights, SeatBelt, Camera, Map, Respawn];

    public KeyReminder(DrivingKeys keys, Strings strings)
    {
        var rows = Actions.Select(action => new Row(Space.S)
        {
            new Label(DrivingBinding.Of(action).Title(strings), TypeScale.Body, Palette.Mist).Shrinking().Grows(),
            new KeyCap(keys.NameOf(action)),
        });
        Add(new Column(Space.S).Holding([.. rows]));
    }
}
