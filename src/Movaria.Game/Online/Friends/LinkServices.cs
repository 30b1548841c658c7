using System.Web;

namespace Movaria.Game.Online.Friends;

/// <param name="UriPrefix">What all links of the service begin with.</param>
/// <param name="BaseUriLink">The address behind a link, with {0} for the parameter and {1} for its value.</param>
public sealed record LinkServiceSettings(string UriPrefix, string BaseUriLink)
{
    /// <summary>Empty without a parameter and its value.</summary>
    public string Format(string parameter, string value) =>
        parameter == "" || value == "" ? "" : string.Format(null, BaseUriLink, parameter, Uri.EscapeDataString(value));
}

/// <summary>
/// A service whose web addresses lead into the game. Its own library belongs to a system that has one. The game has none and
/// shares <see cref="PastedLinks"/>; the two providers below are for a build with such a service.
/// </summary>
public interface ILinkService
{
    /// <summary>Somebody has opened a link; null if the service doesn't know which.</summary>
    event Action<Uri?>? OnLinkReceived;

    /// <param name="app">Names the game for phones, which then open it or its page in the shop.</param>
    string BuildLong(Uri link, string uriPrefix, DeepLinksSettings app);

    /// <summary>With a path that nobody can guess.</summary>
    Task<string> BuildShort(Uri link, string uriPrefix, DeepLinksSettings app);
}

/// <summary>Links that the service makes, short ones if it can.</summary>
public sealed class CloudbaseLinks(LinkServiceSettings service, ILinkService links, Log log) : IProvider
{
    private DeepLinksSettings _settings = new();

    public event Action<IReadOnlyDictionary<string, string>>? OnDeepLinkReceived;

    public string ProviderName => "Cloudbase";

    public void Initialize(DeepLinksSettings settings)
    {
        _settings = settings;
        links.OnLinkReceived += link =>
        {
            if (link is null)
                log.Error($"[{ProviderName} DeepLinks Provider] Arguments are null");
            else
                OnDeepLinkReceived?.Invoke(PastedLinks.ParseQueryString(link.Query));
        };
    }

    public async Task<string> CreateDeepLink(string parameter, string value, bool getShortLink)
    {
        if (service.Format(parameter, value) is not { Length: > 0 } address)
            return "";
        var link = new Uri(address);
        if (getShortLink)
        {
            try
            {
                return await links.BuildShort(link, service.UriPrefix, _settings);
            }
            catch (Exception e) when (e is not OperationCanceledException)
            {
                log.Error(e, $"[{ProviderName} DeepLinks Provider] There is no short link, so it is the long one");
            }
        }

        return links.BuildLong(link, service.UriPrefix, _settings);
    }

    public bool IsShortLink(string link) =>
        link.StartsWith(service.UriPrefix, StringComparison.Ordinal) && !link[service.UriPrefix.Length..].Contains('?');
}

/// <summary>Plain addresses; the service only tells which one has brought the player.</summary>
public sealed class AttriboLinks(LinkServiceSettings service, ILinkService links) : IProvider
{
    public event Action<IReadOnlyDictionary<string, string>>? OnDeepLinkReceived;

    public string ProviderName => "Attribo";

    public void Initialize(DeepLinksSettings settings) =>
        links.OnLinkReceived += link =>
        {
            if (link is null)
                return;
            var query = HttpUtility.ParseQueryString(link.Query);
            OnDeepLinkReceived?.Invoke(query.AllKeys.Where(key => !string.IsNullOrEmpty(key)).ToDictionary(key => key!, key => query[key] ?? ""));
        };

    public Task<string> CreateDeepLink(string parameter, string value, bool getShortLink) => Task.FromResult(service.Format(parameter, value));

    public bool IsShortLink(string link) => link.StartsWith(service.UriPrefix, StringComparison.Ordinal);
}
