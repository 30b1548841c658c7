using Movaria.Game.Online;

namespace Movaria.Game.Menus.News;

/// <summary>Where the game can be met outside of itself, as far as the configuration has addresses.</summary>
public sealed class SocialMediaLinksPanel : BasePanel, IPopup
{
    [Inject]
    private RemoteLinks _remoteLinks;

    [Inject]
    private Links _links;

    [Inject]
    private Assets _assets;

    public bool HasLinks => All.Any();

    private IEnumerable<(string Name, Symbol Sign, string Url)> All =>
        _remoteLinks
            .Pages.Select(page => (page.Name, Symbol.AccountGroup, (string?)page.Url))
            .Append((Text("LINKS_STORE"), Symbol.CartOutline, _remoteLinks.StoreUrl))
            .Append((Text("EXIT_MORE_GAMES"), Symbol.CarMultiple, _remoteLinks.MoreGames))
            .Append((Text("CONSENT_PRIVACY"), Symbol.Lock, _assets.Get<PolicyLinks>(PolicyLinks.Address).Privacy))
            .Where(link => Links.CanOpen(link.Item3))!;

    public void CloseOnBlack() => Close();

    protected override Element Build()
    {
        var card = new Column(Space.M) { new Label(Text("LINKS_TITLE"), TypeScale.Title).Shrinking().Gap(bottom: Space.S) };
        foreach (var (name, sign, url) in All)
            card.Add(new Button(name, ButtonKind.Secondary, sign).Named($"Link {name}").OnClick(() => _links.Open(url)));
        card.Add(Focused(new Button(Text("COMMERCIAL_CLOSE"), ButtonKind.Primary)).Named("CloseLinks").OnClick(Close).Gap(top: Space.S));
        return Overlay(
            new Panel(PanelLook.Solid) { Shadow = true }
                .Holding(card)
                .Pad(Space.Xl)
                .Wide(460)
                .Pin(Anchor.Center)
        );
    }
}
