using Movaria.Game.Lessons.Choosing;
using Movaria.Game.Loading;

namespace Movaria.Game.Lessons.Results;

/// <summary>A <see cref="ResultPanel"/> that knows the lesson.</summary>
public abstract class LessonPanel : ResultPanel
{
    /// <summary>The configured lesson, or one that comes after it.</summary>
    protected static UIMissionInfoData? Lesson(int ahead = 0) =>
        UIMissionInfoData
            .AllOf(Configuration.VehicleType, Configuration.MapName)
            .SkipWhile(lesson => lesson.MissionIndex < Configuration.MissionIndex)
            .ElementAtOrDefault(ahead);

    protected Column Headline(string key, SkiaSharp.SKColor colour)
    {
        var lesson = Lesson()!;
        return Headline($"{lesson.Mission.Kind(Strings)}  ·  {Text(lesson.Mission.TitleKey)}", Text(key), colour);
    }
}
