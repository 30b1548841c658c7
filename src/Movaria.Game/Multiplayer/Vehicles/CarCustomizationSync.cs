using Movaria.Game.Livery;
using Movaria.Game.Livery.Moderation;
using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.States;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Vehicles;

/// <summary>Gives every car of a session its owner's look.</summary>
internal sealed class CarCustomizationSync(NetworkSessionManager sessions, LiveryModerationService moderation, Clock clock, Log log)
    : LookExchange<CarAppearance>(1, CarAppearance.LongestMessage, sessions, log)
{
    /// <summary>Seconds from one check of the same livery to the next, however many players ask.</summary>
    private const double LiveryCheckRate = 15;

    /// <summary>The player's car, and whether others may see its livery; null until the back end has been asked.</summary>
    private (SceneObject? Car, LiveryModerationResult? Verdict) _livery;

    /// <summary>In real seconds: the back end knows nothing of rooms.</summary>
    private double _checkedAt;

    public async Task<CarAppearance?> Fetch(NetworkCar car, CancellationToken cancel)
    {
        var look = Ask(car, cancel);
        if (!await Wait.Until(() => look.IsCompleted, FETCH_DATA_TIMEOUT, cancel))
            Log.Info($"CarCustomizationSync: Timed out after {FETCH_DATA_TIMEOUT}s waiting for customization data on {car.Variation}.");
        return await look;
    }

    protected override byte[]? Write()
    {
        if (LevelManager.Instance.PlayerCar.Alive is not { Object: var car })
            return null;

        // The player may have changed to this car in the middle of the session, or the back end didn't answer.
        double now = clock.RealNow;
        if (_livery.Car != car || (_livery.Verdict is { IsUnavailable: true } && now > _checkedAt + LiveryCheckRate))
        {
            _checkedAt = now;
            CheckLivery(car).Forget();
        }

        // If the verdict isn't there yet, the other player's game asks again.
        return _livery.Verdict is { } verdict ? LookOf(car, verdict).Write() : null;
    }

    protected override CarAppearance? Read(byte[] message) => CarAppearance.Read(message);

    protected override void OnAsked(Replica own, PlayerId asking) =>
        Log.Info($"Car Customization RPC_RequestCustomizationData called by {asking} for player {own.Owner.Number}");

    protected override void OnReceived(PlayerId sender, DataKey key, int length)
    {
        Log.Info($"Car Customization OnReliableDataReceived: Player {Sessions.Runner?.LocalPlayer.Number} received data for key {key} by {sender}");
        Log.Info($"Received customization data for player {sender.Number}: {length} bytes");
    }

    protected override void OnMalformed(PlayerId sender) =>
        Log.Info($"Car Customization Received customization data is malformed. It came from {sender}");

    private async Task CheckLivery(SceneObject car)
    {
        if (_livery.Car != car)
            _livery = (car, null);
        var result = await moderation.CheckVehicleAsync(car.Get<LiveryTarget>(), LiveryModerationMode.Multiplayer);
        if (_livery.Car == car)
            _livery = (car, result);
    }

    private CarAppearance LookOf(SceneObject car, LiveryModerationResult verdict)
    {
        var worn = car.GetRequired<BaseCustomizableVehicle>().Record("");
        return new CarAppearance(
            worn.CarPartCollection,
            worn.PaintData,
            worn.PlateData,
            verdict.IsAllowed ? car.Get<LiveryTarget>()?.ReadWornProject() : null
        )
        {
            IsLiveryUnchecked = verdict.IsUnavailable,
        };
    }
}
