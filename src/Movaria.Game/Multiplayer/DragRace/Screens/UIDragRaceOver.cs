using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.DragRace.Screens;

/// <summary>
/// A short result: who has won, and both times. The game's races end with <see cref="UIDragRaceStats"/>; this is for races
/// without a stake or a rematch.
/// </summary>
internal sealed class UIDragRaceOver : BasePanel
{
    private bool _won;
    private float _playerTime,
        _enemyTime;

    public void Show(bool won, float playerTime, float enemyTime)
    {
        (_won, _playerTime, _enemyTime) = (won, playerTime, enemyTime);
        Open();
    }

    protected override Element Build()
    {
        var dialog = new Dialog(
            Symbol.FlagCheckered,
            Text(_won ? "DRAG_WON" : "DRAG_LOST"),
            "",
            new Button(Text("OK_BUTTON"), ButtonKind.Primary).Named("CloseDragRaceOver").OnClick(Close)
        )
        {
            TitleColor = _won ? Palette.Signal : Palette.Brake,
        };
        dialog.Body.Add(new Row(Space.L) { Time(_playerTime, _won), Time(_enemyTime, !_won) });
        return Overlay(dialog);

        static Label Time(float seconds, bool isBetter) =>
            new(TimeFormatter.Race(seconds), TypeScale.FigureMedium, isBetter ? Palette.Go : Palette.Brake);
    }
}
