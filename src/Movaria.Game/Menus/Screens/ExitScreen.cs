using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Menus.Screens;

/// <summary>Asks before the game ends, and says whether all is saved.</summary>
public sealed class ExitScreen : BaseScreen
{
    [Inject]
    private SaveManager _saves;

    [Inject]
    private GameOptions _options;

    private bool _hasFailed;

    public override Enum[] OpenedBy => [TopMasterElement.Action.Exit];

    // What could not be written until now gets another try while the player reads.
    protected override void OnOpen() => _saves.SaveData();

    protected override void OnFrame()
    {
        if (IsOpen && _saves.HasFailedToWrite != _hasFailed)
            Rebuild();
    }

    protected override Element Build()
    {
        _hasFailed = _saves.HasFailedToWrite;
        string message =
            _saves.IsFromNewerVersion ? Text("EXIT_NEWER_VERSION")
            : _hasFailed ? Text("EXIT_NOT_SAVED", _options.SaveFolder)
            : Text("EXIT_MESSAGE");
        var stay = new Button(Text("EXIT_STAY")).Named("Stay").OnClick(UIMainFlow.GoBack);
        var exit = new Button(Text("EXIT"), ButtonKind.Primary, Symbol.Power).Named("Quit").OnClick(Farewell.Begin);
        return new Element { Plates.Frost(Palette.Scrim), new Dialog(Symbol.ExitToApp, Text("EXIT_TITLE"), message, stay, Focused(exit)) };
    }
}
