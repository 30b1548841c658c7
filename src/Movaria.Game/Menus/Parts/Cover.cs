namespace Movaria.Game.Menus.Parts;

/// <summary>What lies over the whole picture while something else takes its place.</summary>
public static class Cover
{
    public const float FadeSeconds = 0.12f;

    private static readonly Motion Fade = new(FadeSeconds, Ease.InOut);

    /// <summary>Ends when the fade does: in long frames the interface moves on more slowly than the clock.</summary>
    public static async Task FadeTo(float opacity, Element cover, CancellationToken cancel)
    {
        const float longest = 3;
        cover.FadeTo(opacity, Fade);
        await Wait.RealSeconds(Fade.Seconds, cancel);
        if (!IsThere())
            await Wait.Until(IsThere, longest, cancel);

        bool IsThere() => MathF.Abs(cover.Opacity - opacity) < 0.02f;
    }
}
