using System.Text;
using Movaria.Sample.Shared;

namespace Movaria.Sample.Features;

// What shop, garage and events agree on already. Their panels are still to come.

/// <summary>Pictures by id, for currencies and for items.</summary>
public sealed class IconTable(params IReadOnlyList<(string Id, Symbol Sprite)> sprites)
{
    /// <summary>The first with that id.</summary>
    public Symbol? this[string key] => sprites.Where(entry => entry.Id == key).Select(entry => (Symbol?)entry.Sprite).FirstOrDefault();
}

public enum GarageCategory
{
    TIRE = 0,
    ENGINE = 1,
    TURBO = 2,
    BRAKES = 3,
    WHEEL = 4,
    CAR = 5,
    UNKNOWN = 6,
}

public static class GarageUtils
{
    public static GarageCategory Convert(string? category) =>
        category switch
        {
            "car" => GarageCategory.CAR,
            "car_tire" => GarageCategory.TIRE,
            "car_engine" => GarageCategory.ENGINE,
            "car_turbo" => GarageCategory.TURBO,
            "car_brakes" => GarageCategory.BRAKES,
            "car_wheel" => GarageCategory.WHEEL,
            _ => GarageCategory.UNKNOWN,
        };
}

/// <summary>Kinds of events, as the back end names them.</summary>
public static class EventTypes
{
    public const string PROMOTION_TYPE = "promotion",
        SPECIAL_OFFER_TYPE = "special_offer",
        SPIN_WHEEL_TYPE = "spin_wheel",
        LOOT_BOX_TYPE = "loot_box";
}

public readonly record struct EventPanelSettings(string? Type, Symbol? BadgeSprite, IDialogPanel? EventPanel);

/// <summary>Which panel shows which kind of event.</summary>
public sealed class EventPanels(params IReadOnlyList<EventPanelSettings> panels)
{
    /// <summary>The first of that type; an empty one if there is none.</summary>
    public EventPanelSettings this[string type] => panels.FirstOrDefault(panel => panel.Type == type);
}

public static class EventUtils
{
    /// <summary>For an event that is over.</summary>
    public const string EXPIRED_TEXT = "Expired";

    /// <summary>Such as "1d3h5s"; empty for what is over.</summary>
    /// <param name="timeLeft">In milliseconds.</param>
    public static string FormatTimeLeft(long timeLeft)
    {
        var left = TimeSpan.FromMilliseconds(Math.Max(timeLeft, 0));
        var text = new StringBuilder();
        foreach (var (count, unit) in ((int, char)[])[(left.Days, 'd'), (left.Hours, 'h'), (left.Minutes, 'm'), (left.Seconds, 's')])
        {
            if (count > 0)
                text.Append(count).Append(unit);
        }

        return $"{text}";
    }

    /// <summary>For turning a wheel the short way round.</summary>
    public static float GetFastAngle(float angle) => (angle + 180) % 360 - 180;
}
