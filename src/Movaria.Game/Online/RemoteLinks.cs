namespace Movaria.Game.Online;

/// <summary>What the menus take from the configuration. Open the addresses with <see cref="Links"/>.</summary>
public sealed class RemoteLinks
{
    public bool CanUseNotifications { get; set; }

    public string? CommunityLink { get; set; }

    public string? StoreUrl { get; set; }

    /// <summary>Where the other games are.</summary>
    public string? MoreGames { get; set; }

    /// <summary>Pages worth following.</summary>
    public IReadOnlyList<PageLink> Pages { get; set; } = [];
}
