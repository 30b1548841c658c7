/*
 * Draws the pictures of outfits and emotes in the background and keeps them by name for the tiles.
 * AskFor and AskForEmotes chain each batch to the one before through _last, so batches run one at
 * a time in the order they were asked for. Keep stores a finished picture and raises Drawn, on
 * which the screen refreshes its tiles.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.People.Animation.Rig;
using SkiaSharp;

namespace Movaria.Game.Garage.Dressing;

/// <summary>The pictures of the tiles, drawn in the background, one category after the other, while the screen is open.</summary>
public sealed class OutfitIcons(Figures figures, CancellationToken untilClosed)
{
    private readonly Dictionary<string, SKImage> _images = [];
    /// <summary>
    /// Holds outfit names and, for the emotes, character names, so that a second visit to a tab
    /// doesn't draw again.
    /// </summary>
    private readonly HashSet<string> _asked = [];
    private Task _last = Task.CompletedTask;

    public event Action? Drawn;

    /// <summary>Null until it is drawn.</summary>
    public SKImage? Find(string id) => _images.GetValueOrDefault(id);

    public void AskFor(OutfitData character, OutfitCategory category)
    {
        // Add is part of the filter: it gives false for a name asked for earlier, so only new
        // outfits remain.
        var missing = character.Outfits.FindAll(outfit => outfit.Category == category && _asked.Add(outfit.Name));
        if (missing.Count > 0)
            (_last = DrawOutfits(character, missing, _last)).Forget();
    }

    public void AskForEmotes(CharacterBuilder character, IReadOnlyList<AnimationList.AnimationConfig> emotes)
    {
        // Without a model the name is not noted, so a later visit can ask again.
        if (character.Model is not null && _asked.Add(character.CharacterName))
            (_last = DrawEmotes(character, emotes, _last)).Forget();
    }

    private async Task DrawOutfits(OutfitData character, List<OutfitDatasheet> outfits, Task before)
    {
        // WhenAny waits for the end of the last batch without throwing its exception, so a failed
        // batch doesn't stop the ones after it.
        await Task.WhenAny(before);
        foreach (var outfit in outfits)
        {
            if (untilClosed.IsCancellationRequested)
                return;
            Keep(outfit.Name, await figures.Sketch(character.Wearing(outfit), outfit.Category));
        }
    }

    private async Task DrawEmotes(CharacterBuilder character, IReadOnlyList<AnimationList.AnimationConfig> emotes, Task before)
    {
        await Task.WhenAny(before);
        if (!character.IsAlive)
            _asked.Remove(character.CharacterName); // he may come back
        if (untilClosed.IsCancellationRequested || !character.IsAlive || await character.MakeCopy() is not { } model)
            return;

        var acts = await figures.ActsOf(model, character.Character.Figure.Body);
        foreach (var emote in emotes)
        {
            if (untilClosed.IsCancellationRequested)
                return;
            var image = await GameHost.Current.Dispatcher.InBackground(() =>
            {
                var pose = new RigPose();
                // The picture shows the act 42 percent of the way through: a length of 2 is
                // sampled at 0.84.
                acts[emote.TriggerName].Sample(acts[emote.TriggerName].Length * 0.42f, pose);
                return OutfitSketches.OfPosture(model, pose);
            });
            Keep(emote.TriggerName, image);
        }
    }

    private void Keep(string id, SKImage? image)
    {
        if (image is null || untilClosed.IsCancellationRequested)
            return;
        _images[id] = image;
        Drawn?.Invoke();
    }
}
