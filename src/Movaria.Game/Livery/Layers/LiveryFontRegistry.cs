using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Livery.Layers;

/// <summary>The fonts for texts on cars: the files in <c>content/livery/fonts</c>, in the order of their names.</summary>
public sealed class LiveryFontRegistry(Assets assets, GameOptions options)
{
    private readonly Lazy<IReadOnlyList<LiveryFont>> _fonts = new(() =>
        [.. assets.AddressesIn(FontsManager.CarFonts, "ttf").Select(address => Read(assets, options.ContentFolder, address)).OfType<LiveryFont>()]
    );

    public IReadOnlyList<LiveryFont> Fonts => _fonts.Value;

    public LiveryFont? GetDefaultFont() => Fonts.FirstOrDefault();

    public LiveryFont? FindByName(string? name) => Fonts.FirstOrDefault(font => font.Name == name);

    /// <summary>For a layer whose font is gone: it is shown in another one, and keeps its name when it is saved.</summary>
    internal LiveryFont StandInFor(string name) => new(name, GetDefaultFont()?.Typeface ?? SKTypeface.Empty);

    private static LiveryFont? Read(Assets assets, string folder, string address)
    {
        if (SKTypeface.FromFile(Path.Combine(folder, address + ".ttf")) is { } typeface)
            return new(address[(address.LastIndexOf('/') + 1)..], typeface);

        assets.LeaveOut(address, new InvalidDataException("This is no font"));
        return null;
    }
}
