using Movaria.Game.Menus.Maps;
using Movaria.Game.States;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.Lobby;

/// <summary>Where to drive together, in which language, and whether only friends may come who know the password.</summary>
public sealed class MultiplayerLobbyScreen() : MapScreen(GameStateID.Multiplayer, "MULTIPLAYER")
{
    private const string REGION_KEY = "MultiplayerRegion";
    private const int PasswordLength = 32;

    [Inject]
    private Preferences _preferences;

    private bool _isPrivate;
    private string _password = "";

    /// <summary>Games that meet name a language by its place, which never changes. English is the first.</summary>
    private int Region => Languages.IsValidLanguage(_preferences.Get(REGION_KEY, 0));

    protected override Element Choices()
    {
        var language = new DropDown(Region, [.. Languages.All.Select(one => one.OwnName())]).Named("SessionLanguage");
        language.Changed += index => _preferences.Set(REGION_KEY, index);
        var password = new TextField(_password, Text("SESSION_PASSWORD"), PasswordLength) { IsSecret = true, Visible = _isPrivate }.Named(
            "SessionPassword"
        );
        password.Changed += text => _password = text;
        var isPrivate = new Toggle(_isPrivate).Named("SessionPrivate");
        isPrivate.Changed += isOn => password.Visible = _isPrivate = isOn;
        return new Row(Space.M) { language.Wide(180), isPrivate, new Label(Text("SESSION_PRIVATE"), TypeScale.Body), password.Wide(240) }
            .Packs(Align.Center)
            .Gap(top: Space.S);
    }

    protected override void SetModeConfiguration()
    {
        base.SetModeConfiguration();
        LevelManager.Instance.GameStateConfiguration.Multiplayer = new MultiplayerConfiguration(
            LanguageCode: Region,
            LanguageName: ((LanguageType)Region).OwnName(),
            JoinSource: "start_button",
            RoomName: "",
            Region: "",
            Private: _isPrivate,
            Password: _isPrivate ? _password : "",
            Scene: 0
        );
    }
}
