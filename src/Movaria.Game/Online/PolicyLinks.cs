namespace Movaria.Game.Online;

/// <summary>Where the full texts are on the web; without an address there is no button.</summary>
public sealed record PolicyLinks(string TermsOfUse = "", string Privacy = "")
{
    public const string Address = "loading/policy";
}
