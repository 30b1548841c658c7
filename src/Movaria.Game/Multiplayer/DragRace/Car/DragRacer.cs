using Movaria.Game.Cars.Performance;
using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Resources;
using Movaria.Game.Economy;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.OnFoot;
using Movaria.Game.Online;
using Movaria.Game.Options;
using Movaria.Game.States;
using static Movaria.Game.Online.AnalyticsKeywords;

namespace Movaria.Game.Multiplayer.DragRace.Car;

/// <summary>The player of this game, his car and his money.</summary>
internal sealed class DragRacer(World world, Messenger messenger, PlayerVisit visits, Func<float> raceTime, Log log) : IDragRacer
{
    private const int PedalButtons = 1;

    /// <summary>Metres between two cars that don't touch.</summary>
    private const float Room = 5;

    // The driver's controls that are blocked by the race.
    private IDisposable? _pedals,
        _wheel;
    private DragRaceCarDecorator? _dragRaceCarDecorator;

    /// <summary>Nobody gets out at the start line.</summary>
    private FreeRideEnterExit? _legs;

    public Pose? Place => Car is { } car ? car.Transform.Pose with { Position = car.Transform.Position + new Vector3(0, 0.3f, 0) } : null;

    public CarFigures Figures =>
        Car?.Object.Get<CarPerformanceManager>() is { IsInitialized: true } performance ? performance.Rig.Installed.Figures() : default;

    public int MaxSpeed => Decorator?.MaxSpeed ?? 0;

    public float ZeroToOneHundred => Decorator?.ZeroToOneHundred ?? 0;

    private static VehicleController? Car => LevelManager.InstanceOrNull?.PlayerCar.Alive;

    private static PlayerDriver? Driver => LevelManager.InstanceOrNull?.Driver.Alive;

    /// <summary>Of the car that the player has now; he may have changed it since the last race.</summary>
    private DragRaceCarDecorator? Decorator
    {
        get
        {
            if (Car is { } car && _dragRaceCarDecorator.Alive?.Object != car.Object)
                RegisterDragRaceCarDecorator(
                    car.Object.Get<DragRaceCarDecorator>() ?? car.Object.Add(new DragRaceCarDecorator { RaceTime = raceTime })
                );
            return _dragRaceCarDecorator.Alive;
        }
    }

    /// <inheritdoc cref="IDragRacer.CanPay"/>
    public static bool HasStake(int stake)
    {
        if (GameEconomyManager.Instance.GetMoney() >= stake)
            return true;

        UIManager.ShowPopup(PopupNames.OneButton, null, "WARNING_TITLE", "NOT_ENOUGH_MONEY_LABEL", "OK_BUTTON");
        return false;
    }

    public bool CanPay(int stake) => HasStake(stake);

    public int TakeStake(int stake)
    {
        log.NoteRace($"TakePrizeMoney {stake}");
        int before = GameEconomyManager.Instance.GetMoney();
        GameEconomyManager.Instance.RemoveMoney(stake);
        AnalyticsEventsHandler.LogSpendVirtualCurrencyEvent(
            Sink.BETTING_SINK,
            Sink.DRAG_RACE_BET,
            SOFT_CURRENCY,
            stake,
            Sink.BETTING,
            Sink.BETTING_SUBCATEGORY,
            logCarId: false
        );
        return before - GameEconomyManager.Instance.GetMoney();
    }

    public void PayPrize(int prize)
    {
        log.NoteRace($"AddPrizeMoney {prize}");
        GameEconomyManager.Instance.AddMoney(prize);
        AnalyticsEvents.LogEarnVirtualCurrencyEvent(Source.BETTING, SOFT_CURRENCY, prize);
    }

    public void GiveBack(int taken)
    {
        log.NoteRace($"GiveBackBetMoney {taken}");
        GameEconomyManager.Instance.AddMoney(taken);
    }

    public void TeleportTo(in Pose place)
    {
        log.NoteRace($"Teleporting to + {place.Position}");
        // Whoever is called while he takes a walk finds himself at the wheel.
        _legs = _legs.Alive ?? world.Find<FreeRideEnterExit>();
        if (_legs.Alive is { IsOutside: true } walker)
            walker.Press(bypassDistanceCheck: true);
        Car?.Teleport(place);
    }

    public void GoBackTo(in Pose place)
    {
        if (Car is not { } car)
            return;

        var at = place.Position;
        var inPlace = world.FindAll<RemoteCar>().FirstOrDefault(other => Vector3.Distance(other.Transform.Position, at) < Room);
        var home = inPlace is null ? place : visits.FindPlace(inPlace, car) ?? place;
        TrafficManager.InstanceOrNull?.ClearTrafficOnArea(home.Position, Room + car.Design.Size.Length / 2);
        car.Teleport(home);
    }

    public void Prepare(in Pose start)
    {
        SetCarResourcesEnabled(false);
        if (Decorator is { } car)
        {
            car.StopBraking();
            car.LockAxis(start);
            car.TurnOffFriction();
            car.SetHighestDriveMode();
            car.StopVehicleSpeed();
        }

        messenger.Publish(Topics.Settings.SLIDER_PEDAL_CHANGED, PedalButtons);
        _legs.Alive?.Enabled = false;
        LetDrive();
        _wheel ??= Driver?.StraightAhead.Take();
        _pedals = Driver?.AtStart.Take();
    }

    public void SetOff()
    {
        LetDrive();
        Decorator?.StartMeasurements();
    }

    public void Stop()
    {
        LetDrive();
        _pedals = Driver?.ForcefulBraking.Take();
        Decorator?.StopMeasurements();
        Decorator?.ForceBrake();
    }

    public void Release(bool wasPrepared)
    {
        LetDrive();
        _wheel?.Dispose();
        _wheel = null;
        _legs.Alive?.Enabled = true;
        SetCarResourcesEnabled(true);
        if (!wasPrepared || Decorator is not { } car)
            return;

        car.StopMeasurements();
        car.StopBraking();
        car.UnlockAxis();
        car.RestoreFrictionSettings();
        car.RestorePreviousDriveMode();
        messenger.Publish(Topics.Settings.SLIDER_PEDAL_CHANGED, SettingsManager.Instance.GetCurrentSettings().SliderPedal);
    }

    private void RegisterDragRaceCarDecorator(DragRaceCarDecorator decorator)
    {
        log.NoteRace("initializing drag race ui");
        _dragRaceCarDecorator = decorator;
    }

    private void LetDrive()
    {
        _pedals?.Dispose();
        _pedals = null;
    }

    /// <summary>A race costs no fuel and no dents, and nobody loses one for an empty tank.</summary>
    private static void SetCarResourcesEnabled(bool state)
    {
        FuelManager.InstanceOrNull?.SetEnabled(state);
        DamageManager.InstanceOrNull?.SetEnabled(state);
        if (!state)
            EngineForceStopper.InstanceOrNull?.ForceReset();
    }
}
