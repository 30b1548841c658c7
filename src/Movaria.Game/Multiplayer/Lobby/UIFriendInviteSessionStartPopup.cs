using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;

namespace Movaria.Game.Multiplayer.Lobby;

/// <summary>Says that an invited friend hears of it when the session begins: once a run, until the player has had enough of it.</summary>
internal sealed class UIFriendInviteSessionStartPopup : BasePanel, IPopup
{
    public const string DONT_SHOW_AGAIN_KEY = "DontShowFriendInviteSessionStartPopup";

    [Inject]
    private Preferences _preferences;

    [Inject]
    private ShownOnce _shown;

    private Toggle _dontShowAgain = null!;

    public void CloseOnBlack() => Close();

    public bool CanShow() => !_shown.IsShown && _preferences.Get(DONT_SHOW_AGAIN_KEY, 0) == 0;

    protected override void OnOpen() => _shown.IsShown = true;

    protected override Element Build()
    {
        _dontShowAgain = new Toggle(false).Named("DontShowAgain");
        var dialog = new Dialog(
            Symbol.AccountPlus,
            Text("SESSION_ASKED"),
            Text("SESSION_ASKED_TEXT"),
            Focused(new Button(Text("OK_BUTTON"), ButtonKind.Primary).Named("CloseHint").OnClick(Close))
        );
        dialog.Body.Add(new Row(Space.S) { _dontShowAgain, new Label(Text("DONT_SHOW_AGAIN"), TypeScale.Body) }.Packs(Align.Center));
        return Overlay(dialog);
    }

    protected override void OnClose()
    {
        if (_dontShowAgain.IsOn)
            _preferences.Set(DONT_SHOW_AGAIN_KEY, 1);
    }

    /// <summary>Outlives the garage, in which the popup is made anew.</summary>
    internal sealed class ShownOnce
    {
        public bool IsShown { get; set; }
    }
}
