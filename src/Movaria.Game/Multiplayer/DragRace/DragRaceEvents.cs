/*
 * Reports the course of a drag race as analytics events through SessionEvents. The constructor
 * subscribes to the topics for acceptance, start and result, so those three events follow from the
 * messenger once an instance exists. Initialized, Declined and Quit are sent only when somebody
 * calls them. Car and category are looked up anew for each event, so they name the car selected at
 * the moment of sending.
 */
using Movaria.Game.Cars;
using Movaria.Game.Core;
using Movaria.Game.Online;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.DragRace;

/// <summary>The analytics events of drag races. Most follow from the course of the race by themselves.</summary>
internal sealed class DragRaceEvents
{
    private readonly SessionEvents _events;
    private readonly DragRaces _races;

    public DragRaceEvents(SessionEvents events, DragRaces races, Messenger messenger)
    {
        (_events, _races) = (events, races);
        messenger.Subscribe(Topics.DragRace.DRAG_INVITATION_ACCEPTED, Accepted);
        messenger.Subscribe(Topics.DragRace.DRAG_RACE_START, Started);
        messenger.Subscribe(Topics.DragRace.DRAG_RACE_DONE, Ended);
    }

    private static string CarId => LevelManager.Instance.SelectedCarName();

    private static string CarCategory => $"{CarsManager.Instance.GetCarCategory(CarId)}";

    /// <param name="source">Where the player chose his opponent.</param>
    public void Initialized(string source, int stake) =>
        _events.Send(
            "drag_race_initialized",
            ("nr_of_players_in_room", _races.Local?.Session.Players.Count ?? 0),
            ("initiate_source", source),
            (AnalyticsKeywords.CAR_CATEGORY, CarCategory),
            (AnalyticsKeywords.CAR_ID, CarId),
            ("bet_value", stake)
        );

    /// <summary>
    /// The first reaction and the money are told apart: a player who tried to accept but couldn't
    /// pay is reported with "accepted" and "False".
    /// </summary>
    public void Declined(int stake, bool triedToAccept, bool hadEnoughMoney) =>
        _events.Send(
            "drag_race_declined",
            (AnalyticsKeywords.CAR_CATEGORY, CarCategory),
            (AnalyticsKeywords.CAR_ID, CarId),
            ("initial_reaction", triedToAccept ? "accepted" : "declined"),
            ("had_enough_money", $"{hadEnoughMoney}"),
            ("bet_value", stake)
        );

    /// <summary>The player leaves the session through the pause menu.</summary>
    public void Quit()
    {
        // Without a busy local racer nothing is sent, so this has to be called before the exit
        // from the race releases him.
        if (_races.Local is { Busy: true } racer)
            Ended("race_quit", racer.GetRaceTime());
    }

    /// <summary>
    /// AcceptRace stores the stake before it publishes the topic, so the racer can already be asked
    /// for it here.
    /// </summary>
    private void Accepted() =>
        _events.Send(
            "drag_race_accepted",
            (AnalyticsKeywords.CAR_CATEGORY, CarCategory),
            (AnalyticsKeywords.CAR_ID, CarId),
            ("bet_value", _races.Local?.GetStake() ?? 0)
        );

    private void Started() => _events.Send("drag_race_started", (AnalyticsKeywords.CAR_CATEGORY, CarCategory), (AnalyticsKeywords.CAR_ID, CarId));

    /// <summary>
    /// There is no draw: whatever isn't won counts as lost, and a racer who ran out of time is
    /// reported with 0.
    /// </summary>
    private void Ended(DragRaceResults race) => Ended(race.Won ? "race_win" : "race_lose", race.PlayerResults.Time);

    private void Ended(string result, float time) =>
        _events.Send(
            "drag_race_ended",
            (AnalyticsKeywords.CAR_CATEGORY, CarCategory),
            (AnalyticsKeywords.CAR_ID, CarId),
            ("race_result", result),
            ("race_finish_time", time)
        );
}
