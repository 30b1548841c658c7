/*
 * Defines a challenge and the base that carries its rules of progress. A kind starts listening in
 * OnStart or counts in OnUpdate, and only writes CurrentValue; the setter caps it, reports it and
 * completes the challenge at the target. State then goes from InProgress to Ready, and whoever
 * pays the reward sets Claimed. Handlers belong on the events before OnStart, and OnDestroy ends
 * both handlers and subscriptions.
 */
using Movaria.Game.Online;

namespace Movaria.Game.Rewards.Challenges;

/// <summary>A challenge of today.</summary>
public interface IDailyChallenge
{
    DailyChallengeConfiguration Configuration { get; }

    /// <summary>Never more than the target.</summary>
    double CurrentValue { get; set; }

    DailyChallengeClaimState State { get; set; }

    event Action<IDailyChallenge>? ProgressChanged;

    event Action<IDailyChallenge>? ChallengeCompleted;

    event Action<IDailyChallenge>? StateChanged;

    /// <summary>From here on it counts.</summary>
    void OnStart();

    /// <summary>Once per frame while it is in progress.</summary>
    void OnUpdate();

    void OnDestroy();
}

/// <summary>Measures one thing: a kind listens to a topic or counts time, and adds to <see cref="CurrentValue"/>.</summary>
public abstract class BaseDailyChallenge(DailyChallengeConfiguration configuration, double value, DailyChallengeClaimState state)
    : MessagingBase(GameHost.Current.Get<Messenger>()),
        IDailyChallenge
{
    public event Action<IDailyChallenge>? ProgressChanged;

    public event Action<IDailyChallenge>? ChallengeCompleted;

    public event Action<IDailyChallenge>? StateChanged;

    public DailyChallengeConfiguration Configuration => configuration;

    /// <summary>
    /// The starting value is capped but bypasses the setter, so a saved value already at its target
    /// completes nothing until it is assigned again, as DailyChallengesManager does after loading.
    /// </summary>
    public double CurrentValue
    {
        get;
        set
        {
            if (State != DailyChallengeClaimState.InProgress)
                return;

            // With a target of 10, going from 9 to 12 stores 10. ProgressChanged comes before
            // Complete, so listeners record the final value before they hear of the completion.
            field = Math.Min(value, configuration.Target);
            Raise(ProgressChanged, "Error invoking ProgressChanged event: ");
            if (field >= configuration.Target)
                Complete();
        }
    } = Math.Min(value, configuration.Target);

    public DailyChallengeClaimState State
    {
        get;
        set
        {
            field = value;
            Raise(StateChanged);
        }
    } = state;

    public virtual void OnStart() { }

    public virtual void OnUpdate() { }

    public void OnDestroy()
    {
        (ProgressChanged, ChallengeCompleted, StateChanged) = (null, null, null);
        UnsubscribeAll();
    }

    private void Complete()
    {
        UnsubscribeAll();
        // Must come before ChallengeCompleted: the manager's handler opens the chest only if no
        // challenge is still InProgress, this one included.
        State = DailyChallengeClaimState.Ready;
        Raise(ChallengeCompleted);
        AnalyticsEvents.LogChallengeCompletedEvent(configuration.Id, configuration.Tier, configuration.RewardAmount, $"{configuration.RewardType}");
    }

    // A view that fails must not cost the player his progress.
    private void Raise(Action<IDailyChallenge>? listeners, string fault = "")
    {
        try
        {
            // One call runs the whole list of listeners, so those after a failing one are skipped
            // for this event, and the challenge itself carries on.
            listeners?.Invoke(this);
        }
        catch (Exception failure)
        {
            GameHost.Current.Log.Error(failure, $"{fault}{failure.Message} ({configuration.Id})");
        }
    }
}
