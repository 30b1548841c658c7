/*
 * Finds labels that are cut, too small, over an edge or on top of one another, and reports them
 * for a place as a single check. CheckTexts gathers what Faults yields; the title of the check is
 * either that the place can be read or the list of faults.
 */
using Movaria.Engine.Window;
using Movaria.Game.Garage.Carousel;
using SkiaSharp;

namespace Movaria.Plays.Menus;

/// <summary>Reads the screen as a player does: every text whole, clear of the others and large enough.</summary>
internal static class TextCheck
{
    private const float SmallestLetters = 12;

    public static void CheckTexts(this Player player, string place)
    {
        // Faults is lazy; the list runs it once, so the count and the message come from the same
        // look at the screen.
        var faults = Faults(player).ToList();
        player.Check(faults.Count == 0 ? $"{place} can be read" : $"{place}: {string.Join("; ", faults)}", faults.Count == 0);
    }

    private static IEnumerable<string> Faults(Player player)
    {
        var root = player.Game.Get<UiRoot>();
        var window = SKRect.Create(root.Size);
        bool isSmallestWindow = player.Game.Get<Display>().Size == new SKSizeI(1280, 720);
        // Holds the visible parts of the labels already visited, so a pair is compared once and
        // the message names the later label first.
        var seen = new List<(Label Label, SKRect Area)>();
        // What lies under a popup or a panel isn't meant to be read.
        foreach (var label in player.Shown().OfType<Label>().Where(label => label.Text.Length > 0 && label.IsInside(root.InputScope)))
        {
            var area = label.ToLayer(label.TextBounds);
            if (label.IsCut)
                yield return $"\"{label.Text}\" is cut";
            // Measured after scaling: a size of 14 at scale 0.8 gives 11.2 and is reported.
            if (isSmallestWindow && label.ShownSize * root.Scale < SmallestLetters)
                yield return $"\"{label.Text}\" is only {label.ShownSize * root.Scale:0.#} pixels high";

            // Letters don't fill their line: lines may touch.
            area.Inflate(-1, -label.ShownSize * 0.2f);
            // A label of size 20 has by now lost 4 at the top and at the bottom. This copy shrinks
            // with each clipping parent while area stays whole, so a difference between them means
            // that something is clipped.
            var shown = area;
            bool scrolls = false;
            for (var parent = label.Parent; parent is not null; parent = parent.Parent)
            {
                scrolls |= parent is ScrollView or CarCarouselView;
                if (parent.ClipsChildren)
                    shown.Intersect(parent.ToLayer(parent.LocalBounds));
            }

            // Text in a scrolling view may be clipped, as it can be scrolled into sight; its
            // visible part is still compared with the others.
            if (!scrolls && (shown != area || !window.Contains(area)))
                yield return $"\"{label.Text}\" runs over an edge";
            foreach (var other in seen.Where(other => other.Area.IntersectsWith(shown)))
                yield return $"\"{label.Text}\" overlaps \"{other.Label.Text}\"";
            if (!shown.IsEmpty)
                seen.Add((label, shown));
        }
    }
}
