namespace Movaria.Sample.Shared;

/// <summary>A panel that a badge can open.</summary>
public interface IDialogPanel
{
    void Show();
}

/// <summary>Opens a panel. A feature that isn't there yet has a badge without one, which can't be pressed.</summary>
public sealed class BadgeButton : Button
{
    public BadgeButton(string text, Symbol icon, IDialogPanel? dialogPanel = null)
        : base(text, icon: icon)
    {
        Enabled = dialogPanel is not null;
        Clicked += () => dialogPanel?.Show();
    }
}
