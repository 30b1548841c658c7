using Movaria.Game.Online;

namespace Movaria.Game.Menus.SettingsScreens;

/// <summary>All settings, from the menus. Each change counts at once; closing saves.</summary>
public sealed class SettingsScreen : BaseScreen
{
    [Inject]
    private SettingsEditor _editor;

    /// <summary>Set it before the screen opens to begin on another page than the first.</summary>
    public SettingsPage CurrentPage { get; set; }

    public override Enum[] OpenedBy => [TopMasterElement.Action.Settings];

    protected override bool RemembersFocus => false;

    protected override void OnOpen() => OnSettingsOpenEvent();

    protected override Element Build()
    {
        var view = new SettingsView(_editor, Strings, CurrentPage, isDriving: false);
        view.Turned += page =>
        {
            CurrentPage = page;
            OnSettingsOpenEvent();
        };
        Focused(view.FirstFocus);
        return view;
    }

    protected override void OnClose()
    {
        CurrentPage = SettingsPage.Picture;
        _editor.Save();
    }

    private void OnSettingsOpenEvent() =>
        AnalyticsEvents.LogSettingsOpenEvent(CurrentPage == SettingsPage.Picture ? "graphics" : CurrentPage.ToString().ToLowerInvariant());
}
