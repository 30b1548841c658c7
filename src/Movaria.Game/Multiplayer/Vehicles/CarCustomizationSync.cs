using Movaria.Game.Livery;
using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Objects;
using Movaria.Session.Transfers;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Vehicles;

/// <summary>
/// Gives every car of a session its owner's look. Whoever sees a new car asks for it; the owner answers him alone, with
/// one large message.
/// </summary>
internal sealed class CarCustomizationSync
{
    public const float FETCH_DATA_RETRY_RATE = 0.5f,
        FETCH_DATA_TIMEOUT = 10;

    /// <summary>The first number of the key of such messages.</summary>
    private const int CarLooks = 1;

    private readonly Log _log;
    private readonly Dictionary<PlayerId, CarAppearance> _received = [];
    private readonly Dictionary<PlayerId, Transfer> _answers = [];

    public CarCustomizationSync(NetworkSessionManager sessions, Log log)
    {
        _log = log;
        sessions.Joined += Begin;
    }

    /// <summary>Asks the owner until he answers. Null if he doesn't in time, or his answer is of no use.</summary>
    public async Task<CarAppearance?> Fetch(NetworkCar car, CancellationToken cancel)
    {
        _received.Remove(car.Owner);
        for (float waited = 0; waited < FETCH_DATA_TIMEOUT && car.IsAlive; waited += FETCH_DATA_RETRY_RATE)
        {
            car.Send(To.Owner, new LookRequest());
            if (await Wait.Until(() => _received.ContainsKey(car.Owner), FETCH_DATA_RETRY_RATE, cancel))
                return _received[car.Owner];
        }

        _log.Info($"CarCustomizationSync: Timed out after {FETCH_DATA_TIMEOUT}s waiting for customization data on {car.Variation}.");
        return null;
    }

    /// <summary>Lets others ask for the look of the player's own car.</summary>
    public void Offer(NetworkCar own) => own.On<LookRequest>((asking, _) => Answer(own, asking));

    private void Begin(NetSession session)
    {
        _received.Clear();
        _answers.Clear();
        session.Transfers.Accept(CarLooks, CarAppearance.LongestMessage);
        session.Transfers.Received += Take;
    }

    private void Answer(NetworkCar own, PlayerId asking)
    {
        if (_answers.GetValueOrDefault(asking) is { State: TransferState.Running } || LevelManager.Instance.PlayerCar.Alive is not { } car)
            return;

        byte[] look = LookOf(car.Object).Write();
        _answers[asking] = own.Session.Transfers.Send(asking, new DataKey(CarLooks, 1, own.Owner.Number, 0), look);
        _log.Info($"The look of the car goes to {asking}: {look.Length / 1024} kB");
    }

    private CarAppearance LookOf(SceneObject car)
    {
        var vehicle = car.GetRequired<BaseCustomizableVehicle>();
        var parts = new Cars.Ownership.CarPartCollection();
        vehicle.FillInstalledPartsIntoCollection(parts);
        return new CarAppearance(
            parts,
            vehicle.VehiclePaintController.GetCarPaintData(),
            vehicle.VehiclePlateController.GetCarPlateData(),
            car.Get<LiveryTarget>()?.ReadWornProject()
        );
    }

    // A look counts only from the one whose car it is: the key names no other.
    private void Take(PlayerId sender, DataKey key, byte[] message)
    {
        if (key.A != CarLooks || key.C != sender.Number)
            return;
        if (CarAppearance.Read(message) is { } look)
            _received[sender] = look;
        else
            _log.Info($"The look that {sender} sent can't be read");
    }

    private readonly record struct LookRequest : ICall<LookRequest>
    {
        public static ushort Number => 1;

        public static LookRequest Read(ref WireReader reader) => default;

        public void Write(WireWriter writer) { }
    }
}
