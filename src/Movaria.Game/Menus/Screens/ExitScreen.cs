using Movaria.Game.Menus.Popups;
using Movaria.Game.Online;
using Movaria.Game.Saving;

namespace Movaria.Game.Menus.Screens;

/// <summary>Asks before the game ends, and says whether all is saved.</summary>
public sealed class ExitScreen : BaseScreen
{
    [Inject]
    private SaveManager _saves;

    [Inject]
    private GameOptions _options;

    [Inject]
    private RemoteLinks _remoteLinks;

    [Inject]
    private Links _links;

    private bool _hasFailed;

    public override Enum[] OpenedBy => [TopMasterElement.Action.Exit];

    protected override bool IsModal => true;

    // What could not be written until now gets another try while the player reads.
    protected override void OnOpen() => _saves.SaveData();

    protected override void OnFrame()
    {
        if (IsOpen && _saves.HasFailedToWrite != _hasFailed)
            Rebuild();
    }

    private void OnMoreGamesButtonClicked()
    {
        _links.Open(_remoteLinks.MoreGames);
        Farewell.Begin();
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
        var moreGames = new Button(Text("EXIT_MORE_GAMES")).Named("MoreGames").OnClick(OnMoreGamesButtonClicked);
        moreGames.Visible = Links.CanOpen(_remoteLinks.MoreGames);
        // One step back too many in the menus leads here, and the next key must not end the game.
        var question = new Dialog(Symbol.ExitToApp, Text("EXIT_TITLE"), message, moreGames, stay, exit) { FirstFocus = Focused(stay) };
        return new Element { Plates.Frost(Palette.Scrim), question };
    }
}
