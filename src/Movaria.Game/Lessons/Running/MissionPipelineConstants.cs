namespace Movaria.Game.Lessons.Running;

/// <summary>The keys of a <see cref="MissionDataPipeline"/>.</summary>
public static class MissionPipelineConstants
{
    public const string MODE = "missionMode";
    public const string TYPE = "missionType";
    public const string START_AREA_POSITION = "missionStartAreaPositions";
    public const string START_NODE = "startNode";
    public const string PARENT_NODE = "parentNode";
    public const string END_NODE = "endNode";
    public const string TITLE = "missionTitle";
    public const string DESCRIPTION = "missionDescription";
    public const string PLAYER_CAR = "playerCar";
    public const string DEFAULT_STEP_ID = "defaultStepId";
    public const string STEPS_TO_ADD = "stepsToAdd";

    /// <summary>Ids of steps to leave out. It can share its text with the steps to add, because a value is found by its type, too.</summary>
    public const string STEPS_TO_SKIP = "stepsToAdd";
    public const string CLEAR_CURRENT_STEPS = "clearCurrentSteps";
    public const string MISSION_ROUTE = "missionRoute";
    public const string MISSION_CURRENT_EVENT = "missionCurrentEvent";
    public const string PLAYER_CAR_POSITION = "playerCarPosition";
    public const string MISSION_CREDITS = "missionCredits";
    public const string MISSION_XP = "missionXP";
    public const string MISSION_MAX_CREDITS = "missionMaxCredits";
    public const string MISSION_MAX_XP = "missionMaxXP";
}
