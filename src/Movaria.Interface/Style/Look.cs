using SkiaSharp;

namespace Movaria.Interface.Style;

// The whole visual identity lives in this file: change a value here and every screen follows.

/// <summary>The colours of the interface: dark grey, white and one signal colour; the others carry a meaning.</summary>
public static class Palette
{
    public static readonly SKColor Ink = new(0xFF090C11);
    public static readonly SKColor Asphalt = new(0xFF12161D);
    public static readonly SKColor Slate = new(0xFF1D232D);

    public static readonly SKColor Paper = new(0xFFF4F6F0);
    public static readonly SKColor Mist = new(0xFFB4BCC6);
    public static readonly SKColor Fog = new(0xFF7F8996);

    public static readonly SKColor Signal = new(0xFFD8FF3D);

    public static readonly SKColor Amber = new(0xFFFFB429);
    public static readonly SKColor Brake = new(0xFFFF4D3D);
    public static readonly SKColor Go = new(0xFF41DE8A);
    public static readonly SKColor Route = new(0xFF4FC3FF);

    public static readonly SKColor Hairline = Paper.WithAlpha(26);
    public static readonly SKColor Veil = Paper.WithAlpha(15);
    public static readonly SKColor Scrim = Ink.WithAlpha(105);
    public static readonly SKColor Curtain = Ink.WithAlpha(150);
    public static readonly SKColor Glass = new(0xA60D1117);
    public static readonly SKColor GlassDeep = new(0xD60B0E14);
}

/// <summary>
/// The text styles: heavy condensed italics for headings, the regular face for explanations, digits of equal width for
/// numbers that change.
/// </summary>
public static class TypeScale
{
    public static readonly TextStyle Giant = new()
    {
        Size = 112,
        Weight = 900,
        Width = 75,
        Lean = 0.2f,
        LineHeight = 0.95f,
        Tracking = -1,
        Caps = true,
    };
    public static readonly TextStyle Hero = new()
    {
        Size = 76,
        Weight = 900,
        Width = 75,
        Lean = 0.2f,
        LineHeight = 0.92f,
        Tracking = -0.5f,
        Caps = true,
    };
    public static readonly TextStyle Title = new()
    {
        Size = 42,
        Weight = 900,
        Width = 75,
        Lean = 0.2f,
        LineHeight = 1f,
        Caps = true,
    };
    public static readonly TextStyle Heading = new()
    {
        Size = 25,
        Weight = 800,
        Width = 75,
        Lean = 0.2f,
        LineHeight = 1.1f,
        Tracking = 0.2f,
        Caps = true,
    };
    public static readonly TextStyle Subheading = new()
    {
        Size = 18,
        Weight = 700,
        Width = 80,
        LineHeight = 1.2f,
        Tracking = 0.2f,
    };
    public static readonly TextStyle Body = new()
    {
        Size = 16,
        Weight = 400,
        LineHeight = 1.4f,
    };
    public static readonly TextStyle BodyStrong = new()
    {
        Size = 16,
        Weight = 600,
        LineHeight = 1.4f,
    };
    public static readonly TextStyle Small = new()
    {
        Size = 13.5f,
        Weight = 450,
        LineHeight = 1.35f,
    };
    public static readonly TextStyle Label = new()
    {
        Size = 12.5f,
        Weight = 700,
        Width = 85,
        LineHeight = 1.2f,
        Tracking = 1.1f,
        Caps = true,
    };
    public static readonly TextStyle Button = new()
    {
        Size = 19,
        Weight = 800,
        Width = 75,
        Lean = 0.2f,
        LineHeight = 1.1f,
        Tracking = 0.6f,
        Caps = true,
    };
    public static readonly TextStyle Figure = new()
    {
        Size = 25,
        Weight = 800,
        Width = 75,
        LineHeight = 1f,
        Tabular = true,
    };
    public static readonly TextStyle FigureMedium = new()
    {
        Size = 40,
        Weight = 800,
        Width = 75,
        LineHeight = 1f,
        Tabular = true,
    };
    public static readonly TextStyle FigureLarge = new()
    {
        Size = 68,
        Weight = 800,
        Width = 75,
        Lean = 0.12f,
        LineHeight = 0.9f,
        Tabular = true,
        Tracking = -1,
    };
    public static readonly TextStyle FigureDial = FigureLarge with { Size = 54 };
}

/// <summary>Everything sits on an 8 unit grid; 4 is for pairs that belong together.</summary>
public static class Space
{
    public const float Xs = 4,
        S = 8,
        M = 16,
        L = 24,
        Xl = 32,
        Page = 48;
}

/// <summary>Corner radii, and the slant of leaning shapes.</summary>
public static class Corner
{
    public const float Small = 3,
        Medium = 5,
        Large = 8;
    public const float Lean = 0.2f;
}

/// <summary>Durations and easings of animations. Panels come in fast and without bouncing; springs are for what the player pushes.</summary>
public static class Tempo
{
    public static readonly Motion Quick = new(0.12f, Ease.Out);
    public static readonly Motion Panel = new(0.32f, Ease.OutStrong);

    /// <summary>Starts slowly, so that what comes next covers the place before this has left it.</summary>
    public static readonly Motion Leave = new(0.18f, Ease.InOut);
    public static readonly Motion Slow = new(0.7f, Ease.OutStrong);
    public static readonly Motion Push = Motion.Spring(420, 26);
    public const float Stagger = 0.035f;

    /// <summary>How long what has just opened takes no input: the second half of a double click must not reach it.</summary>
    public const float Deaf = 0.2f;
}
