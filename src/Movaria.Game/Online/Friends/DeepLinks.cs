using System.Web;

namespace Movaria.Game.Online.Friends;

/// <summary>Makes links that bring another player into the game, and hears of those that were received.</summary>
public interface IProvider
{
    event Action<IReadOnlyDictionary<string, string>>? OnDeepLinkReceived;

    string CreateDeepLink(string parameter, string value);
}

/// <summary>Links that players send each other as text and paste into the game.</summary>
public sealed class PastedLinks : IProvider
{
    private const string Start = "movaria:invite?";

    public event Action<IReadOnlyDictionary<string, string>>? OnDeepLinkReceived;

    public string CreateDeepLink(string parameter, string value) =>
        parameter == "" || value == "" ? "" : $"{Start}{parameter}={Uri.EscapeDataString(value)}";

    /// <summary>False for what is no link of ours.</summary>
    public bool Receive(string link)
    {
        link = link.Trim();
        if (!link.StartsWith(Start, StringComparison.OrdinalIgnoreCase))
            return false;
        var query = HttpUtility.ParseQueryString(link[Start.Length..]);
        OnDeepLinkReceived?.Invoke(query.AllKeys.OfType<string>().ToDictionary(key => key, key => query[key] ?? ""));
        return true;
    }
}

public sealed class DeepLinksModule : Module
{
    /// <summary>The parameter of a link that invites.</summary>
    public const string InviteIdParameter = "inviteid";

    private readonly IProvider _provider;

    public DeepLinksModule(IProvider provider)
    {
        _provider = provider;
        provider.OnDeepLinkReceived += parameters => OnDeepLinkReceived?.Invoke(parameters);
    }

    public event Action<IReadOnlyDictionary<string, string>>? OnDeepLinkReceived;

    public override async Task Initialize(SocialModule socialModule)
    {
        await base.Initialize(socialModule);
        SetInitialized();
    }

    public string CreateDeepLink(string parameter, string value) => _provider.CreateDeepLink(parameter, value);
}

/// <summary>Keeps a received link until a screen is ready for it. Each reaches one screen, once.</summary>
public sealed class DeepLinksHandler
{
    private IReadOnlyDictionary<string, string>? _waiting;
    private Action<IReadOnlyDictionary<string, string>>? _action;

    public DeepLinksHandler(DeepLinksModule module) =>
        module.OnDeepLinkReceived += parameters =>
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
