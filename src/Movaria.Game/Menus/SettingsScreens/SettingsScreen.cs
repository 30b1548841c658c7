using Movaria.Game.Online;

namespace Movaria.Game.Menus.SettingsScreens;

/// <summary>All settings, from the menus. Each change counts at once; closing saves.</summary>
public sealed class SettingsScreen : BaseScreen
{
    [Inject]
    private SettingsEditor _editor;

    private SettingsPage _page;

    public override Enum[] OpenedBy => [TopMasterElement.Action.Settings];

    protected override bool RemembersFocus => false;

    protected override void OnOpen()
    {
        _page = SettingsPage.Picture;
        AnalyticsEvents.LogSettingsOpenEvent("graphics");
    }

    protected override Element Build() =>
        new SettingsView(_editor, Strings, _page, isDriving: false).With(view => view.Turned += page => _page = page);

    protected override void OnClose() => _editor.Save();
}
