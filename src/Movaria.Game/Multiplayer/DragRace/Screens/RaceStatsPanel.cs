using Movaria.Game.Cars.Performance;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;

namespace Movaria.Game.Multiplayer.DragRace.Screens;

/// <summary>What an opponent's car can do. The invitation shows it already; this is for a list of opponents to choose from.</summary>
internal sealed class RaceStatsPanel : BasePanel, IPopup
{
    public required string Name { get; init; }

    public required CarFigures Car { get; init; }

    public void CloseOnBlack() => Close();

    protected override Element Build()
    {
        var dialog = new Dialog(Symbol.FlagCheckered, Name, "", new Button(Text("OK_BUTTON"), ButtonKind.Primary).Named("CloseStats").OnClick(Close));
        dialog.Body.Add(RacerFigures.Show(Strings, Car));
        return Overlay(dialog);
    }
}
