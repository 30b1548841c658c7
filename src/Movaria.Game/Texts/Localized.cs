using SkiaSharp;

namespace Movaria.Game.Texts;

/// <summary>Texts for screens. Labels and controls that get theirs here follow the language by themselves.</summary>
public static class Localized
{
    /// <summary>The text in today's language, for what is gone before that can change.</summary>
    public static string Text(string key, params ReadOnlySpan<object?> values) => GameHost.Current.Get<Strings>().Get(key, values);

    public static Label Label(string key, TextStyle? style = null, SKColor? color = null) => new Label("", style, color).SetLocalizedText(key);

    public static Button Button(string key, ButtonKind kind = ButtonKind.Secondary, Symbol? icon = null) =>
        new Button(Text(key), kind, icon).SetLocalizedText(key);

    /// <summary>Words a label, or the first label inside a control.</summary>
    public static T SetLocalizedText<T>(this T element, string key, params object?[] values)
        where T : Element => element.SetLocalizedText(key, static text => text, values);

    /// <inheritdoc cref="SetLocalizedText{T}(T, string, object[])"/>
    public static T SetLocalizedText<T>(this T element, string key, Func<string, string> formatter, params object?[] values)
        where T : Element
    {
        var strings = GameHost.Current.Get<Strings>();
        var label = FirstLabel(element) ?? throw new ArgumentException($"This {element.GetType().Name} has no label for \"{key}\".");
        label.Source = () => formatter(strings.Get(key, values));
        return element;
    }

    private static Label? FirstLabel(Element element) =>
        element as Label ?? element.Children.Select(FirstLabel).FirstOrDefault(label => label is not null);
}
