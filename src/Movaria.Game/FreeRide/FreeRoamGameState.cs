/*
 * Defines free ride as a LevelState through a set of switches: the player may roam and walk, and
 * the engine isn't started for him. Leaving is logged here and counts as a quit.
 */
using Movaria.Game.Loading;
using Movaria.Game.Online;
using Movaria.Game.States;

namespace Movaria.Game.FreeRide;

public sealed class FreeRoamGameState() : LevelState(GameStateID.FreeRide)
{
    public override ModeCard Card => new(2, "menus/free-ride", Symbol.RoadVariant, "FREE_RIDE");

    public override string TitleKey => "FREE_RIDE";

    public override bool RoamsFreely => true;

    public override bool LetsPlayerWalk => true;

    public override bool WearsCar => true;

    public override bool HasTrailers => true;

    public override bool StartsEngine => false;

    /// <summary>
    /// Goes with OnExitState, which writes the end event itself.
    /// </summary>
    public override bool LogsOwnEnd => true;

    public override void OnExitState() => AnalyticsEventsHandler.LogLevelEndEvent("0", AnalyticsKeywords.Progression.EndType.QUIT);
}
