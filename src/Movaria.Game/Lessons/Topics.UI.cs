/*
 * Adds the topics about failed missions and mistakes to the shared Topics class; of these only the
 * mistakes carry a value, an int.
 */
namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>What the HUD shows of a lesson.</summary>
    public static partial class UI
    {
        public static readonly Topic SHOW_EXAM_MISSION_FAILED = new("uiShowExamMissionFailed");
        public static readonly Topic SHOW_MISSION_FAILED = new("uiShowMissionFailed");
        public static readonly Topic<int> NUMBER_OF_MISTAKES_INCRESEAD = new("uiNumberOfMistakesIncreased");
    }
}
