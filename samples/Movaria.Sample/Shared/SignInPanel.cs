using Movaria.Sample.Login;

namespace Movaria.Sample.Shared;

/// <summary>
/// Lets the user choose how to sign in. The sample itself has no provider and signs everybody in as a guest; a sign-in
/// handler that has to ask would call it.
/// </summary>
public sealed class SignInPanel : PopupPanel
{
    private readonly Dictionary<ProviderType, Button> _buttons;

    public SignInPanel()
    {
        _buttons = new()
        {
            [ProviderType.WebAccount] = new Button("Web account"),
            [ProviderType.DeviceAccount] = new Button("Device account"),
            [ProviderType.Messages] = new Button("Message account"),
            [ProviderType.None] = new Button("Guest", ButtonKind.Primary),
        };
        foreach (var (provider, button) in _buttons)
            button.Named($"SignIn {provider}").OnClick(() => Choose(provider));
        Fill(new Column(Space.M) { new Label("Sign in", TypeScale.Heading) }.Holding([.. _buttons.Values]));
    }

    /// <summary>Comes while the panel can still be seen.</summary>
    public event Action<ProviderType>? OnProviderSelected;

    public void Show(SupportSettings supportSettings)
    {
        _buttons[ProviderType.WebAccount].Visible = supportSettings.WebAccountEnabled;
        _buttons[ProviderType.DeviceAccount].Visible = supportSettings.DeviceAccountEnabled;
        _buttons[ProviderType.Messages].Visible = supportSettings.MessagesEnabled;
        Appear();
    }

    /// <summary>The next choice.</summary>
    public Task<ProviderType> ShowAsync(SupportSettings supportSettings)
    {
        var choice = new TaskCompletionSource<ProviderType>();
        OnProviderSelected += Take;
        Show(supportSettings);
        return choice.Task;

        void Take(ProviderType provider)
        {
            OnProviderSelected -= Take;
            choice.SetResult(provider);
        }
    }

    public override void OnBack() => Choose(ProviderType.None);

    private void Choose(ProviderType provider)
    {
        OnProviderSelected?.Invoke(provider);
        Hide();
    }

    public readonly record struct SupportSettings(bool WebAccountEnabled, bool DeviceAccountEnabled, bool MessagesEnabled)
    {
        public static SupportSettings Default => default;
    }
}
