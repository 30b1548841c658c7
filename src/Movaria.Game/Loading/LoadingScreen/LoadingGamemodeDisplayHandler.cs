using Movaria.Game.States;

namespace Movaria.Game.Loading.LoadingScreen;

/// <summary>Names what is being loaded, as the loading screen's headline.</summary>
internal sealed class LoadingGamemodeDisplayHandler : Component
{
    [Inject]
    private Strings _strings;

    public required Label Text { get; init; }

    protected override void OnCreated()
    {
        Listen(Strings.LocaleChanged, ShowMode);
        // The first screen is there before it is known what comes.
        Listen(Topics.Level.MODE_ENTERED, _ => ShowMode());
        ShowMode();
    }

    private void ShowMode() => Text.Text = _strings.Get(GameStateManager.Mode?.TitleKey ?? "GARAGE");
}
