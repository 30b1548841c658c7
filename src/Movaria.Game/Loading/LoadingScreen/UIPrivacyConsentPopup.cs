/*
 * Asks the player to accept the terms while the loading bar rests. Show rebuilds the dialog and
 * fades it in. Accepting publishes PRIVACY_ACCEPTED, on which LoadingScreenController lets the bar
 * move again, and declining quits the game. One container is kept and refilled, so a change of
 * language also reaches a dialog that is open.
 */
using Movaria.Game.Menus.Popups;
using Movaria.Game.Online;

namespace Movaria.Game.Loading.LoadingScreen;

/// <summary>Says what is kept on this machine, and when something leaves it. It lies on the loading screen, which hides ordinary popups.</summary>
public sealed class UIPrivacyConsentPopup : Component
{
    [Inject]
    private Strings _strings;

    [Inject]
    private Assets _assets;

    [Inject]
    private Links _links;

    private readonly Element _container = new Element { Solid = true }.Named("PrivacyConsent");

    public void Show()
    {
        Fill();
        _container.Visible = true;
        _container.FadeTo(1, Tempo.Panel);
    }

    public void Hide()
    {
        _container.Inert = true;
        _container.FadeTo(0, Tempo.Leave);
        // Waits as long as the fade takes, since hiding the container at once would cut the fade
        // off.
        _container.After(Tempo.Leave.Seconds, container => container.Visible = false);
    }

    protected override void OnCreated()
    {
        (_container.Visible, _container.Opacity) = (false, 0);
        Object.Add(new Screen { Content = _container, Depth = ScreenDepth.Loading });
        Listen(Strings.LocaleChanged, Fill);
    }

    /// <summary>
    /// Runs on each Show and each change of language, so it clears first; otherwise a second dialog
    /// would lie on the first.
    /// </summary>
    private void Fill()
    {
        var addresses = _assets.Get<PolicyLinks>(PolicyLinks.Address);
        _container.Clear();
        var accept = new Button(_strings.Get("CONSENT_ACCEPT"), ButtonKind.Primary).Named("AcceptPrivacy").OnClick(Accept);
        _container.Add(Plates.Ground(Palette.Ink.WithAlpha(150)));
        _container.Add(
            new Dialog(
                Symbol.Lock,
                _strings.Get("CONSENT_TITLE"),
                _strings.Get("CONSENT_TEXT"),
                Link("CONSENT_TERMS", addresses.TermsOfUse),
                Link("CONSENT_PRIVACY", addresses.Privacy),
                new Button(_strings.Get("SAVE_QUIT")).Named("DeclinePrivacy").OnClick(GameHost.Current.Quit),
                accept
            )
        );
    }

    /// <summary>
    /// A link with an empty address is still made, but stays invisible.
    /// </summary>
    private Button Link(string textKey, string address) =>
        new Button(_strings.Get(textKey)) { Visible = address != "" }
            .Named(textKey)
            .OnClick(() => _links.Open(address));

    private void Accept()
    {
        Publish(Topics.Policy.PRIVACY_ACCEPTED);
        Hide();
    }
}
