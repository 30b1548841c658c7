/*
 * Turns a configured task and its saved progress into a running counter. Kinds that are told on a
 * topic become an EventChallenge, which subscribes in OnStart; kinds that depend on time become a
 * TimeChallenge, which works in OnUpdate. The factory hands them small functions that say what an
 * event or a moment is worth. Both add to CurrentValue, and the base class takes care of the cap
 * and the completion.
 */
using Movaria.Game.States;
using static Movaria.Game.Rewards.Challenges.DailyChallengeType;

namespace Movaria.Game.Rewards.Challenges;

/// <summary>What each kind of challenge counts.</summary>
public static class DailyChallengesFactory
{
    /// <summary>
    /// Looked up at each use, so a running challenge follows the player from level to level. It is
    /// null while there is no LevelManager, and IsWithOthers is then false.
    /// </summary>
    private static GameStateConfiguration? Level => LevelManager.InstanceOrNull?.GameStateConfiguration;

    private static bool IsWithOthers => Level?.GameStateID == GameStateID.Multiplayer;

    public static IDailyChallenge CreateDailyChallenge(DailyChallengeConfiguration task, double value, DailyChallengeClaimState state)
    {
        // Worth has to be in the unit of the target: distances arrive in metres and count in
        // kilometres, so 250 adds 0.25. A worth of 0 leaves the event uncounted.
        return task.ChallengeType switch
        {
            LogIntoGame => new TimeChallenge(task, value, state, perFrame: 1),
            PlayTime => new TimeChallenge(task, value, state),
            PlayTimeMultiplayer => new TimeChallenge(task, value, state, () => IsWithOthers),
            PlayTimeOnMap => new TimeChallenge(task, value, state, IsOnMap),

            CompleteMissions => On(Topics.Mission.MISSION_COMPLETED, mission => mission.Success ? 1 : 0),
            CompleteMissionsOnMap => On(Topics.Mission.MISSION_COMPLETED, mission => mission.Success && IsOnMap() ? 1 : 0),
            CompleteRaceTracks => Each(Topics.Racing.RACE_COMPLETED),
            DriveDistance => On(Topics.Car.DISTANCE_DRIVEN_CHANGED, metres => metres / 1000d),
            DriveDistanceMultiplayer => On(Topics.Car.DISTANCE_DRIVEN_CHANGED, metres => IsWithOthers ? metres / 1000d : 0),
            EarnMoney => On(Topics.Economy.SOFT_CURRENCY_EARNED, money => money),

            ChangeCarColor => Each(Topics.Customization.CAR_COLOR_CHANGED),
            CustomizeCar => new EventChallenge(task, value, state, challenge =>
            {
                challenge.Count(Topics.Customization.CAR_PART_SELECTED, part => part.AnchorId == task.AnchorId ? 1 : 0);
                challenge.Count(Topics.Customization.CAR_PART_BOUGHT, part => part.AnchorId == task.AnchorId ? 1 : 0);
            }),

            JoinMultiplayer => Each(Topics.Multiplayer.LOCAL_PLAYER_SPAWNED),
            InviteFriend => Each(Topics.Multiplayer.FRIEND_INVITATION_SENT),
            DanceInMultiplayer => On(Topics.Multiplayer.DANCE, _ => 1),
            ShowEmotesInMultiplayer => On(Topics.Multiplayer.SHOW_EMOTE, _ => 1),
            CompeteInDragRace => Each(Topics.DragRace.DRAG_RACE_START),
            WinDragRace => On(Topics.DragRace.DRAG_RACE_DONE, race => race.Won ? 1 : 0),

            // It is shown, and never gets on.
            _ => new EventChallenge(task, value, state, _ => { }),
        };

        // Without a level the left side is null, which matches no map that a task names.
        bool IsOnMap() => Level?.MapName == task.MapName;

        // Nothing is subscribed yet: the function given here runs in OnStart, after the owner has
        // attached its handlers.
        EventChallenge On<T>(Topic<T> topic, Func<T, double> worth) => new(task, value, state, challenge => challenge.Count(topic, worth));

        EventChallenge Each(Topic topic) => new(task, value, state, challenge => challenge.Count(topic));
    }

    /// <summary>
    /// Keeps unknown kinds out of the draw, such as 11 or 14, which have no member. A new member
    /// passes by itself, so it needs its own case in CreateDailyChallenge to make progress.
    /// </summary>
    public static bool Knows(DailyChallengeType type) => type != None && Enum.IsDefined(type);
}

/// <summary>Counts what is told on the bus.</summary>
internal sealed class EventChallenge(
    DailyChallengeConfiguration configuration,
    double value,
    DailyChallengeClaimState state,
    Action<EventChallenge> begin
) : BaseDailyChallenge(configuration, value, state)
{
    public override void OnStart() => begin(this);

    public void Count(Topic topic) => Subscribe(topic, () => CurrentValue++);

    public void Count<T>(Topic<T> topic, Func<T, double> worth) => Subscribe(topic, content =>
        {
            // Adding 0 would still run the setter and raise ProgressChanged, and with it a write
            // to the record, for an event that does not count.
            if (worth(content) is > 0 and var counted)
                CurrentValue += counted;
        });
}

/// <summary>Counts full minutes of the game's time, or frames.</summary>
/// <param name="counts">Whether this moment is worth anything; always, if it is left out.</param>
internal sealed class TimeChallenge(
    DailyChallengeConfiguration configuration,
    double value,
    DailyChallengeClaimState state,
    Func<bool>? counts = null,
    int perFrame = 0
) : BaseDailyChallenge(configuration, value, state)
{
    private const float SECONDS_IN_MINUTE = 60;

    private readonly Clock _time = GameHost.Current.Get<Clock>();
    /// <summary>
    /// Seconds towards the next full minute. They are not part of the saved progress, so a
    /// challenge that is created again starts its minute from 0.
    /// </summary>
    private float _elapsedDelta;

    public override void OnUpdate()
    {
        // Without a condition this compares null with false, which is not equal, so the moment
        // counts. A moment that does not count leaves the seconds gathered so far untouched.
        if (counts?.Invoke() == false)
            return;

        if (perFrame > 0)
        {
            CurrentValue += perFrame;
            return;
        }

        _elapsedDelta += _time.Delta;
        if (_elapsedDelta <= SECONDS_IN_MINUTE)
            return;
        // Subtracting keeps the rest: 59.99 and a frame of 0.03 make 60.02, which adds one minute
        // and leaves 0.02. One call adds at most one minute; after a very long frame the others
        // follow in the next calls.
        _elapsedDelta -= SECONDS_IN_MINUTE;
        CurrentValue++;
    }
}
