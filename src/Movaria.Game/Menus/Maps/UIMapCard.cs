using Movaria.Game.Cars;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Menus.Maps;

/// <summary>What stands between the player and a map.</summary>
/// <param name="MissingTier">The tier of car that it asks for and the player doesn't own; 0 for none.</param>
public readonly record struct MapLimits(int MissingTier = 0, int MinimumHorsePower = 0)
{
    public static MapLimits Of(MapRestrictionsData? asked, CarsManager cars)
    {
        if (asked is not { MinimumCarTier: var tier })
            return default;
        // A better car will do as well.
        bool hasCar = cars.HasACarEqualToTier(tier) || cars.HasACarEqualOrGreaterThanTier(tier);
        return new(hasCar ? 0 : tier, asked.MinimumCarHorsePower);
    }
}

public sealed class UIMapCard : PhotoCard
{
    private readonly Element _bestTime = new();

    public UIMapCard(UIMapCardData map, MapLimits limits, bool isNew, Strings strings)
        : base(map.Thumbnail, new Label(strings.Get(map.LocalizedStringMapName), TypeScale.Subheading).Shrinking().Gap(12, 0, 12, 12))
    {
        Map = map;
        Name = map.MapName;
        this.Size(224, 112);
        IsOpen = map.Available && limits.MissingTier == 0;
        if (!IsOpen)
            Children[0].Insert(1, Plates.Ground(Palette.Ink.WithAlpha(150)));
        Add(
            new Column(Space.Xs)
            {
                map.Available ? null : Note(strings.Get("COMING_SOON")),
                limits.MissingTier > 0 ? Note(strings.Get("AVAILABLE_AFTER_TIER", limits.MissingTier)) : null,
                limits.MinimumHorsePower > 0 ? Note(strings.Get("MAP_MINIMUM_POWER", limits.MinimumHorsePower)) : null,
                _bestTime,
                isNew ? new Badge(strings.Get("NEW_LABEL")) : null,
            }
                .Packs(Align.Start)
                .Pin(Anchor.TopLeft, left: 10, top: 10, right: 10)
        );

        static Badge Note(string text) => new(text, Palette.Slate, Palette.Paper);
    }

    public UIMapCardData Map { get; }

    /// <summary>A locked map can't be chosen. Its card still takes the focus, so that keys and gamepad can reach what it asks for.</summary>
    public bool IsOpen { get; }

    public void ShowBestTime(TimeSpan? time)
    {
        _bestTime.Clear();
        if (time is { } best)
            _bestTime.Add(new Badge(TimeFormatter.Race(best), Palette.Slate, Palette.Paper).Named("BestTime"));
    }

    protected override void OnClick()
    {
        if (IsOpen)
            base.OnClick();
        else
            Root?.Play(UiCue.Denied);
    }
}
