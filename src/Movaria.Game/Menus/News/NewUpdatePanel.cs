using Movaria.Game.Core;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Online;

namespace Movaria.Game.Menus.News;

/// <summary>Tells once in a run that there is a newer version, if the configuration says where.</summary>
internal sealed class NewUpdatePanel() : MenuNotice(NoticePlace.NewVersion)
{
    private bool _updateAvailableDisplayed;

    public override Popup? Create(GameHost game, MainMenuScreen menu)
    {
        var (preferences, store) = (game.Get<Preferences>(), game.Get<RemoteLinks>().StoreUrl);
        if (
            _updateAvailableDisplayed
            || preferences.Get(Constants.CHECK_FOR_NEW_UPDATE_AVAILABLE, 0) != 1
            || preferences.Get(Constants.NEW_UPDATE_VERSION, 0) <= MainMenuScreen.APP_VERSION
            || !Links.CanOpen(store)
        )
            return null;

        _updateAvailableDisplayed = true;
        var (root, strings) = (game.Get<UiRoot>(), game.Get<Strings>());
        Button no = new Button(strings.Get("GARAGE_NOT_NOW")).Named("PopupNo"),
            yes = new Button(strings.Get("UPDATE_YES"), ButtonKind.Primary, Symbol.CloudDownload).Named("PopupYes");
        var popup = new Popup(new Dialog(Symbol.CloudDownload, strings.Get("UPDATE_TITLE"), strings.Get("UPDATE_MESSAGE"), no, yes));
        no.Clicked += () => root.Popups.Withdraw(popup);
        yes.Clicked += () =>
        {
            game.Get<Links>().Open(store);
            root.Popups.Withdraw(popup);
        };
        return popup;
    }
}
