using Movaria.Game.Online;
using Movaria.Game.Options;
using Movaria.Game.Saving;

namespace Movaria.Game.Startup.Policy;

/// <summary>Lets the player read the privacy policy, and starts the game when he has accepted it.</summary>
public sealed class PrivacyPolicyMenu(Bootstrap bootstrap) : Component
{
    [Inject]
    private Strings _strings;

    [Inject]
    private Assets _assets;

    [Inject]
    private Links _links;

    [Inject]
    private PersistentDataManager _saves;

    private readonly Element _content = new Element { Visible = false }.Named("PrivacyPolicyMenu");
    private Button _readPrivacyPolicy = null!,
        _acceptPrivacyPolicy = null!,
        _denyPrivacyPolicy = null!;
    private Label _policy = null!;

    public void Show() => _content.Visible = true;

    public void ReadPrivacyPolicy()
    {
        // Without an address on the web, the policy is short enough to stand here.
        string address = _assets.Get<PolicyLinks>(PolicyLinks.Address).Privacy;
        if (Links.CanOpen(address))
            _links.Open(address);
        SetRead(true);
    }

    public void DenyPrivacyPolicy() => SetRead(false);

    public void AcceptPrivacyPolicy()
    {
        _content.Visible = false;
        SettingsManager.Instance.GetCurrentSettings().PrivacyPolicyAccepted = true;
        _saves.SaveData<SettingsData>();
        bootstrap.StartGame().Forget();
    }

    protected override void OnCreated()
    {
        _readPrivacyPolicy = new Button(_strings.Get("POLICY_READ"), ButtonKind.Primary).Named("ReadPolicy").OnClick(ReadPrivacyPolicy);
        _acceptPrivacyPolicy = new Button(_strings.Get("CONSENT_ACCEPT"), ButtonKind.Primary).Named("AcceptPolicy").OnClick(AcceptPrivacyPolicy);
        _denyPrivacyPolicy = new Button(_strings.Get("POLICY_DENY")).Named("DenyPolicy").OnClick(DenyPrivacyPolicy);
        _policy = new Label(_strings.Get("CONSENT_TEXT"), TypeScale.Body, Palette.Mist).Wraps();
        var card = new Column(Space.L)
        {
            new Label(_strings.Get("CONSENT_PRIVACY"), TypeScale.Title),
            _policy,
            new Row(Space.M) { _denyPrivacyPolicy.Grows(), _acceptPrivacyPolicy.Grows(), _readPrivacyPolicy.Grows() },
        };
        _content.Add(Plates.Ground(Palette.Ink));
        _content.Add(new Panel(PanelLook.Solid).Holding(card).Pad(Space.Xl).Wide(560).Pin(Anchor.Center));
        Object.Add(new Screen { Content = _content, Depth = ScreenDepth.Loading });
        SetRead(false);
    }

    private void SetRead(bool isRead)
    {
        _policy.Visible = _acceptPrivacyPolicy.Visible = _denyPrivacyPolicy.Visible = isRead;
        _readPrivacyPolicy.Visible = !isRead;
        _content.Root?.Focus.Give(isRead ? _acceptPrivacyPolicy : _readPrivacyPolicy);
    }
}
