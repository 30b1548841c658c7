using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Online.Accounts;

namespace Movaria.Game.Profile;

/// <summary>The providers that a player can choose from. A guest is always welcome.</summary>
public readonly record struct SupportSettings(bool WebAccountEnabled, bool DeviceAccountEnabled, bool MessagesEnabled)
{
    public static SupportSettings Default => default;
}

/// <summary>Asks the player with which of his identities he wants to sign in. It stays there through all scenes.</summary>
public sealed class SignInPanel : BasePanel
{
    private SupportSettings _settings;

    /// <summary>Each choice.</summary>
    public event Action<ProviderType>? OnProviderSelected;

    public void Show(SupportSettings settings)
    {
        _settings = settings;
        if (IsOpen)
            Rebuild();
        else
            Open();
    }

    /// <summary>The next choice.</summary>
    public Task<ProviderType> ShowAsync(SupportSettings settings)
    {
        var choice = new TaskCompletionSource<ProviderType>();
        OnProviderSelected += Take;
        Show(settings);
        return choice.Task;

        void Take(ProviderType provider)
        {
            OnProviderSelected -= Take;
            choice.TrySetResult(provider);
        }
    }

    /// <summary>Who doesn't want to choose plays as a guest.</summary>
    public override void OnBackPressed() => Choose(ProviderType.None);

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.KeepAcrossScenes();
    }

    protected override Element Build()
    {
        var dialog = new Dialog(
            Symbol.Account,
            Text("SIGN_IN"),
            Text("SIGN_IN_QUESTION"),
            new Button(Text("SIGN_IN_GUEST"), ButtonKind.Primary).Named("Guest").OnClick(() => Choose(ProviderType.None))
        );
        AddChoice(_settings.WebAccountEnabled, ProviderType.WebAccount, "SIGN_IN_WEB", Symbol.AccountPlus);
        AddChoice(_settings.DeviceAccountEnabled, ProviderType.DeviceAccount, "SIGN_IN_DEVICE", Symbol.Account);
        AddChoice(_settings.MessagesEnabled, ProviderType.Messages, "SIGN_IN_MESSAGES", Symbol.AccountMultiple);
        return Overlay(dialog);

        void AddChoice(bool isEnabled, ProviderType provider, string key, Symbol sign)
        {
            if (isEnabled)
                dialog.Body.Add(new Button(Text(key), icon: sign).Named($"{provider}").OnClick(() => Choose(provider)));
        }
    }

    private void Choose(ProviderType provider)
    {
        Close();
        OnProviderSelected?.Invoke(provider);
    }
}
