namespace Movaria.Game.Menus.SettingsScreens;

/// <summary>The parts of the driving display over and under the road.</summary>
public enum HudBand
{
    Top,
    Bottom,
}

/// <summary>How large the player wants each part of the driving display.</summary>
public sealed class UISizeController(Preferences preferences)
{
    private const string SCREEN_UI_SIZE = "ScreenSizeUI";

    // Any larger, and the corners of the smallest window would meet.
    private const float Smallest = 0.85f,
        Largest = 1.15f;

    private event Action? Changed;

    /// <summary>0 to 1; in the middle it is as designed.</summary>
    public float this[HudBand band]
    {
        // Older games had one size for both.
        get => Math.Clamp(preferences.Get($"{SCREEN_UI_SIZE}{band}", preferences.Get(SCREEN_UI_SIZE, 0.5f)), 0, 1);
        set
        {
            preferences.Set($"{SCREEN_UI_SIZE}{band}", value);
            Changed?.Invoke();
        }
    }

    /// <summary>The content in a frame that follows the size until the token is cancelled.</summary>
    public Element Sized(Element content, HudBand band, CancellationToken until)
    {
        var frame = new Magnifier(content);
        Follow();
        Changed += Follow;
        until.Register(() => Changed -= Follow);
        return frame;

        void Follow() => frame.Factor = float.Lerp(Smallest, Largest, this[band]);
    }
}
