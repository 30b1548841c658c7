using System.Text.RegularExpressions;
using System.Web;

namespace Movaria.Game.Online.Friends;

/// <param name="Provider">The name of the provider to use, exactly.</param>
/// <param name="AndroidPackageName">By this and the next two, phones find the game that a link belongs to. Empty where there is none.</param>
public sealed record DeepLinksSettings(
    string Provider = PastedLinks.Name,
    string AndroidPackageName = "",
    string IOSBundleId = "",
    string IOSAppStoreId = ""
);

/// <summary>Makes links that bring another player into the game, and hears of those that were received.</summary>
public interface IProvider
{
    string ProviderName { get; }

    event Action<IReadOnlyDictionary<string, string>>? OnDeepLinkReceived;

    void Initialize(DeepLinksSettings settings);

    /// <summary>Empty without a parameter and its value.</summary>
    /// <param name="getShortLink">For providers that can make short ones.</param>
    Task<string> CreateDeepLink(string parameter, string value, bool getShortLink);

    bool IsShortLink(string link);
}

/// <summary>Links that players send each other as text and paste into the game.</summary>
public sealed partial class PastedLinks : IProvider
{
    public const string Name = "Pasted";

    private const string Start = "movaria:invite?";

    public event Action<IReadOnlyDictionary<string, string>>? OnDeepLinkReceived;

    public string ProviderName => Name;

    public void Initialize(DeepLinksSettings settings) { }

    public Task<string> CreateDeepLink(string parameter, string value, bool getShortLink) =>
        Task.FromResult(parameter == "" || value == "" ? "" : $"{Start}{parameter}={Uri.EscapeDataString(value)}");

    public bool IsShortLink(string link) => link.StartsWith(Start, StringComparison.OrdinalIgnoreCase);

    /// <summary>False for what is no link of ours.</summary>
    public bool Receive(string link)
    {
        link = link.Trim();
        if (!IsShortLink(link))
            return false;
        OnDeepLinkReceived?.Invoke(ParseQueryString(link[Start.Length..]));
        return true;
    }

    /// <summary>Of a parameter that comes twice the last one counts: whoever sends a link can write anything into it.</summary>
    public static Dictionary<string, string> ParseQueryString(string query)
    {
        Dictionary<string, string> parameters = [];
        foreach (Match part in Parameter().Matches(query))
            parameters[part.Groups[1].Value] = HttpUtility.UrlDecode(part.Groups[3].Value);
        return parameters;
    }

    [GeneratedRegex("([^?=&]+)(=([^&]*))?")]
    private static partial Regex Parameter();
}

public sealed class DeepLinksModule : Module
{
    /// <summary>The parameter of a link that invites.</summary>
    public const string InviteIdParameter = "inviteid";

    private readonly DeepLinksSettings _settings;
    private readonly IProvider? _provider;
    private readonly Log _log;

    public DeepLinksModule(DeepLinksSettings settings, DeepLinksHandler deepLinksHandler, IEnumerable<IProvider> providers, Log log)
    {
        (_settings, _log) = (settings, log);
        deepLinksHandler.Initialize(this);
        _provider = providers.FirstOrDefault(provider => provider.ProviderName == settings.Provider);
        if (_provider is null)
            log.Error($"[{ModuleName}] There is no provider \"{settings.Provider}\"");
    }

    public event Action<IReadOnlyDictionary<string, string>>? OnDeepLinkReceived;

    public override async Task Initialize(SocialModule socialModule)
    {
        await base.Initialize(socialModule);
        if (_provider is null)
        {
            _log.Error($"[{ModuleName}] No provider was selected!");
        }
        else
        {
            _provider.Initialize(_settings);
            _provider.OnDeepLinkReceived += parameters => OnDeepLinkReceived?.Invoke(parameters);
        }

        SetInitialized();
    }

    public Task<string> CreateDeepLink(string parameter, string value, bool getShortLink = false) =>
        _provider?.CreateDeepLink(parameter, value, getShortLink) ?? Task.FromResult("");

    public bool IsShortLink(string link) => _provider?.IsShortLink(link) ?? false;
}

/// <summary>Keeps a received link until a screen is ready for it. Each reaches one screen, once.</summary>
public sealed class DeepLinksHandler
{
    private IReadOnlyDictionary<string, string>? _waiting;
    private Action<IReadOnlyDictionary<string, string>>? _action;

    public void Initialize(DeepLinksModule deepLinksModule) =>
        deepLinksModule.OnDeepLinkReceived += parameters =>
        {
            if (_action is not { } action)
            {
                _waiting = parameters;
                return;
            }

            (_action, _waiting) = (null, null);
            action(parameters);
        };

    public void CheckAndHandleDeepLinkOnce(Action<IReadOnlyDictionary<string, string>> action)
    {
        if (_waiting is not { } parameters)
        {
            _action = action;
            return;
        }

        (_action, _waiting) = (null, null);
        action(parameters);
    }

    public void ResetHandleDeepLinkOnce(Action<IReadOnlyDictionary<string, string>> action)
    {
        if (_action == action)
            _action = null;
    }
}
