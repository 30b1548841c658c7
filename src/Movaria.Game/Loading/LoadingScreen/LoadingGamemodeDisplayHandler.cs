namespace Movaria.Game.Loading.LoadingScreen;

/// <summary>Names one of the ways to play, as the loading screen's headline.</summary>
internal sealed class LoadingGamemodeDisplayHandler : Component
{
    // Only what can be played: a headline must not promise more.
    private static readonly string[] GameModes = ["SINGLEPLAYER", "FREE_RIDE", "LEARNING", "MISSIONS"];

    private readonly string _key = GameModes[Random.Shared.Next(GameModes.Length)];

    [Inject]
    private Strings _strings;

    public required Label Text { get; init; }

    protected override void OnCreated()
    {
        Listen(Strings.LocaleChanged, ShowMode);
        ShowMode();
    }

    private void ShowMode() => Text.Text = _strings.Get(_key);
}
