using Movaria.Game.City.Props;
using Movaria.Game.Driving;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Lessons.Route;
using Movaria.Game.Navigation.Guidance;
using Movaria.Game.Rules;
using Movaria.Game.States;
using Movaria.Game.Towing;

namespace Movaria.Game.Lessons.Events.Parking;

/// <summary>A trailer in a bay at the kerb, with room in front of it to back up.</summary>
internal sealed class AttachTrailerLayout : EventLayout
{
    private const float RoomAhead = 12,
        ClearedRadius = 12,
        FromBayToPavement = 2.7f;

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        var bay = ParkLayout.ClearBay(point, stop);
        DynamicLoadrixManager.Instance.ClearParkedCars(bay.ToWorld(Vector3.UnitZ * RoomAhead), ClearedRadius);
        bay.Object.Add(new GlowMark { Shape = GlowShapes.Box(2.6f, 6, 2.4f) });
        AddArea(point, new RouteEventActiveArea(), Zone(width: 32, length: 90));
        // Who backs up to it stays off the pavement.
        float pavement = point.Transform.ToLocal(bay.Position).X + FromBayToPavement;
        AddArea(point, new RouteEventForbiddenArea(), Zone(width: 1.5f, length: 2 * RoomAhead, right: pavement, ahead: RoomAhead));
        point.Add(new RouteEventAttachTrailer { RouteCollider = point.Add(Zone(width: 24, length: 44, ahead: -18)), TrailerSpawnPosition = bay });
    }
}

/// <summary>Goes on until the trailer that waits here hangs on the car. A car that can't pull any drives on.</summary>
public sealed class RouteEventAttachTrailer : RouteEvent, IRewardPenaltyCapable
{
    private static readonly Verdict attachTrailer = new(nameof(attachTrailer), "ATTACH_TRAILER");

    [Inject]
    private TrailerFactory _factory;
    private TrailerController? _instantiatedTrailer;
    private Task _coming = Task.CompletedTask;
    private int _turn;

    public required Transform TrailerSpawnPosition { get; init; }

    /// <summary>The route after it; null where the lesson's own goes on.</summary>
    public PathPointList? NextPoints { get; init; }

    public override Advice Hint => Advice.Couple;

    public override bool IsAssignment => true;

    /// <summary>The one that waits here; none for a car that can't pull any.</summary>
    public TrailerController? Trailer => _instantiatedTrailer.Alive;

    private static TowTrailer? Tow => LevelManager.Instance.PlayerCar?.Get<TowTrailer>();

    public override void Initialize()
    {
        _coming = InstantiateTrailer(++_turn);
        _coming.Forget();
    }

    public override bool ProcessEvent()
    {
        if (Tow is not { } tow || _instantiatedTrailer.Alive is not { } trailer)
            return !_coming.IsCompleted;

        ShowButton(tow.TrailerInRange == trailer);
        if (tow.Trailer != trailer)
            return true;

        MissionManager.Instance.RewardPlayerCredits(attachTrailer.Id, attachTrailer.Reason);
        return false;
    }

    public override void EndEvent()
    {
        base.EndEvent();
        ShowButton(false);
        ChangeRoute(NextPoints);
    }

    public override void Cleanup()
    {
        _turn++;
        ShowButton(false);
        if (_instantiatedTrailer.Alive is not { } trailer)
            return;

        if (Tow is { } tow && tow.Trailer == trailer)
            tow.DetachTrailers();
        trailer.Object.Destroy();
    }

    private async Task InstantiateTrailer(int turn)
    {
        if (Tow is not { } tow || _factory.Names.Where(name => tow.Fits(_factory.DesignOf(name).Spec.HitchHeight)).ToList() is not [_, ..] variations)
            return;

        var trailer = await _factory.Bring(variations[Chance.Of("trailer").Next(variations.Count)], TrailerSpawnPosition.Pose);
        // The lesson may have ended or begun anew meanwhile.
        if (turn == _turn && !IsDestroyed)
            _instantiatedTrailer = trailer;
        else
            trailer.Object.Destroy();
    }

    private static void ShowButton(bool isShown)
    {
        if (LevelManager.Instance.PlayerCar?.Get<CarContainer>()?.CarState.ShowTrailerButton is { } button && button.Value != isShown)
            button.Set(isShown);
    }
}
