using System.Text.Json;

namespace Movaria.Engine.Playing;

/// <summary>How plays, openings and worst cases are called on the command line: as their classes, in small letters.</summary>
public static class CommandName
{
    public static string Of(object thing)
    {
        string name = thing.GetType().Name;
        return JsonNamingPolicy.KebabCaseLower.ConvertName(
            thing is Opening && name.EndsWith(nameof(Opening)) ? name[..^nameof(Opening).Length] : name
        );
    }
}
