using SkiaSharp;

namespace Movaria.Game.Characters.Demo;

/// <summary>Writes a picture of each piece that the scene's character can wear, as the dressing room shows it, for use outside the game.</summary>
public sealed class IconGenerator : Component
{
    [Inject]
    private Devices _devices;

    [Inject]
    private Figures _figures;

    [Inject]
    private PlayerFiles _files;

    /// <summary>In the save folder.</summary>
    public static string GetIconGeneratorPath(string name) => $"CharacterCustomization/GeneratedAssets/{name}.png";

    /// <returns>How many were written.</returns>
    public async Task<int> GenerateIcons()
    {
        if (World.Find<CharacterBuilder>() is not { } character)
        {
            Log.Error("You need to assign a full character and a root before generating icons.");
            return 0;
        }

        var outfits = character.Character.Outfits;
        Log.Info($"Generating {outfits.Count} icons.");
        int written = 0;
        foreach (var outfit in outfits)
        {
            using var icon = await _figures.Sketch(character.Character.Wearing(outfit), outfit.Category);
            if (icon is null)
                continue;
            using var png = icon.Encode(SKEncodedImageFormat.Png, 100);
            _files.Write(GetIconGeneratorPath(outfit.Name), png.AsSpan());
            written++;
        }

        Log.Info("Done Generating Icons.");
        return written;
    }

    protected override void OnFrame()
    {
        if (_devices.WasPressed(Key.P))
            GenerateIcons().Forget();
    }
}
