using Movaria.Game.States;

namespace Movaria.Plays.Lessons;

/// <summary>The lessons of the first map, which teach to drive.</summary>
internal sealed class FirstLessons : EveryLesson
{
    public override bool RunsInCi => true;

    protected override bool Includes(string map, bool isExam) => map == LevelManager.DEFAULT_MAP_NAME;
}

/// <summary>The exams of all other maps.</summary>
internal sealed class EveryExam : EveryLesson
{
    public override bool RunsInCi => true;

    protected override bool Includes(string map, bool isExam) => isExam && map != LevelManager.DEFAULT_MAP_NAME;
}

/// <summary>For who writes the lessons of a map: they alone.</summary>
internal abstract class LessonsOf(string name) : EveryLesson
{
    protected override bool Includes(string map, bool isExam) => map == name;
}

internal sealed class OutsideGermanyLessons() : LessonsOf("outsideGermany");

internal sealed class OutsideUsaLessons() : LessonsOf("outsideUSA");

internal sealed class HighwayEuropeLessons() : LessonsOf("Highway_Europe");

internal sealed class MadridLessons() : LessonsOf("Madrid");

internal sealed class MontrealLessons() : LessonsOf("Montreal");

internal sealed class HighwayUsaLessons() : LessonsOf("Highway_USA");

internal sealed class ChicagoLessons() : LessonsOf("Chicago");
