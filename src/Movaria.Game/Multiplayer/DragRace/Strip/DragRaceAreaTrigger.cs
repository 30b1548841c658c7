using Movaria.Game.Driving;
using Movaria.Game.Multiplayer.DragRace.Screens;
using Movaria.Physics.Bodies;

namespace Movaria.Game.Multiplayer.DragRace.Strip;

/// <summary>
/// The waiting area behind a strip's start. Whoever drives into it may join the queue as soon as no race has the strip, and
/// leaves that by driving away.
/// </summary>
internal sealed class DragRaceAreaTrigger : Component
{
    private const float InsideAreaMonitorTickSeconds = 0.2f;

    [Inject]
    private DragRaces _races;

    private Routine? _insideAreaRoutine;
    private bool _joinPromptShownThisFreeWindow;

    public required DragRaceSetup Setup { get; init; }

    public required ColliderShape Shape { get; init; }

    private DragRaceAreaPanel? Panel => field.Alive ?? (field = World.Find<DragRaceAreaPanel>());

    protected override void OnCreated()
    {
        var zone = Object.Add(new TriggerZone { Shape = Shape });
        zone.Entered += OnEntered;
        zone.Exited += OnExited;
    }

    private void OnEntered(SceneObject visitor)
    {
        if (visitor.Get<MainCollider>() is null)
            return;

        _joinPromptShownThisFreeWindow = false;
        _insideAreaRoutine?.Stop();
        _insideAreaRoutine = StartRoutine(Monitor());
    }

    private void OnExited(SceneObject visitor)
    {
        if (_insideAreaRoutine is null || visitor.Get<MainCollider>() is null)
            return;

        _insideAreaRoutine.Stop();
        _insideAreaRoutine = null;
        Panel.Alive?.HideIfForSetup(Setup);
        if (_races.Local is { } racer && racer.IsQueuedInArea(Setup))
            racer.RequestLeaveAreaQueue();
    }

    private IEnumerator<Wait> Monitor()
    {
        while (true)
        {
            if (_races.Local is { } racer && Panel.Alive is { } panel)
                Update(racer, panel);
            yield return Wait.RealSeconds(InsideAreaMonitorTickSeconds);
        }
    }

    private void Update(DragRaceMessenger racer, DragRaceAreaPanel panel)
    {
        var (isHost, isFree) = (Setup.AreaQueueHost.Value == racer.Owner, !Setup.IsReserved());
        if (isHost && !racer.Busy)
            panel.ShowHostForSetup(Setup);
        else if (!isFree || panel.IsShowingHostForSetup(Setup))
            panel.HideIfForSetup(Setup);

        // A player who has refused isn't asked again until there has been a race.
        _joinPromptShownThisFreeWindow &= isFree;
        if (isHost || !isFree || racer.Busy || _joinPromptShownThisFreeWindow || racer.IsQueuedInArea(Setup))
            return;

        _joinPromptShownThisFreeWindow = true;
        panel.ShowForSetup(Setup);
    }
}
