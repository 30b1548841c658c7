using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Menus.SettingsScreens;

/// <summary>The settings that can change during a drive, over the pause.</summary>
public sealed class InGameSettingsScreen : BasePanel
{
    [Inject]
    private SettingsEditor _editor;

    private SettingsPage _page;

    // Most come here to look up a key.
    protected override void OnOpen() => _page = SettingsPage.Controls;

    protected override Element Build() =>
        new SettingsView(_editor, Strings, _page, isDriving: true)
            .With(view => view.Turned += page => _page = page)
            .Holding(MenuPage.BackButton(Close));

    protected override void OnClose() => _editor.Save();
}
