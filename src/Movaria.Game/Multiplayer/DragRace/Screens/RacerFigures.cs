using Movaria.Game.Cars.Performance;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.DragRace.Screens;

/// <summary>Power, torque and weight of an opponent's car, in one line.</summary>
internal static class RacerFigures
{
    public static Row Show(Strings strings, CarFigures car)
    {
        return new Row(Space.M) { Figure("POWER", car.Power), Figure("TORQUE", car.Torque), Figure("WEIGHT", car.Weight) };

        Label? Figure(string stat, int value) =>
            value > 0 ? new Label($"{NumberFormatter.Format(value)} {strings.Get($"STAT_{stat}_UNIT")}", TypeScale.Body, Palette.Mist) : null;
    }
}

/// <summary>A button on the driving display: the arrow keys steer the car, so they must not find it.</summary>
internal sealed class RoadsideButton(string text, ButtonKind kind) : Button(text, kind)
{
    public override bool Focusable => false;
}
