using Movaria.Game.Cars.Ownership;
using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.Characters;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Online;
using Movaria.Session;
using Movaria.Session.Motion;
using Movaria.Session.Scenes;
using Movaria.Session.Wire;

namespace Movaria.Plays.Multiplayer;

/// <summary>One more player in a game's room who has no game of his own: his car is where the script puts it.</summary>
internal sealed class ScriptedPlayer : Component
{
    private readonly SessionModule _host = GameHost.Current.Get<SessionModule>();
    private NetSession _session = null!;
    private NetworkCar _car = null!;
    private Pose _last;

    public required string PlayerName { get; init; }

    /// <summary>The id of a car or of a body kit.</summary>
    public required string Variation { get; init; }

    public string Password { get; init; } = "";

    /// <summary>What he does at the wheel.</summary>
    public CarSignals Signals { get; init; } = new() { IsRunning = true };

    /// <summary>While it is set, he tells nobody what his car looks like.</summary>
    public bool KeepsLook { get; set; }

    /// <summary>What his game says: the others have been told of him already.</summary>
    public bool WasHere { get; init; }

    /// <summary>What stands on his plate.</summary>
    public string Plate => CarAppearance.Printable(PlayerName.ToUpperInvariant());

    /// <summary>Null until he is in the room.</summary>
    public NetworkPlayer? Avatar { get; private set; }

    /// <summary>In bytes. A real player leaves it in his own game.</summary>
    public long Garbage { get; private set; }

    protected override void OnCreated()
    {
        var way = ((ScriptedDoor)GameHost.Current.Get<RoomDoor>()).Enter(_host.Session!.RoomName);
        var options = new SessionOptions
        {
            PlayerName = PlayerName,
            GameVersion = DeviceInfo.Version,
            Kinds = SharedKinds.Of(GameHost.Current.Get<IEnumerable<SharedKind>>()),
            Room = way.Room,
            Password = Password,
            InBackground = proof => Task.FromResult(proof()),
        };
        _session = new NetSession(way.Link, options);
        _last = Transform.Pose;
    }

    protected override void OnFrame()
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        _session.Update(Time.RealNow);
        Garbage += GC.GetAllocatedBytesForCurrentThread() - before;
        if (Avatar is null && _session.State == SessionState.Joined)
            Appear();
    }

    protected override void OnFixedStep()
    {
        if (Avatar is null)
            return;

        _session.BeginStep();
        var place = Transform.Pose;
        _car.Move(place.Position, place.Rotation, (place.Position - _last.Position) / Time.Delta, default);
        _last = place;
    }

    protected override void OnDestroyed() => _session.Dispose();

    private void Appear()
    {
        var look = GameHost.Current.Get<VehicleTuningController>().GetFactoryTuningData(Variation);
        var plate = new CarPlateData { PlateString = Plate };
        byte[] appearance = new CarAppearance(look.CarPartCollection, look.PaintData, plate, Livery: null).Write();
        _car = new NetworkCar { Variation = { Value = Variation }, Signals = Signals };
        _car.On<LookExchange<CarAppearance>.LookRequest>(
            (asking, _) =>
            {
                if (!KeepsLook)
                    _session.Transfers.Send(asking, new DataKey(1, 1, _session.LocalPlayer.Number, _car.Id.Number), appearance);
            }
        );
        _session.Spawn(_car, new MotionSample(_session.Now, _last.Position, _last.Rotation, default, default));
        var avatar = new NetworkPlayer
        {
            Car = { Value = _car.Id },
            Nickname = PlayerName,
            AlreadyAnnounced = { Value = WasHere },
        };
        byte[] clothes = CharacterAppearance.Of("Male", []).Write();
        avatar.On<LookExchange<CharacterAppearance>.LookRequest>(
            (asking, _) => _session.Transfers.Send(asking, new DataKey(2, 1, _session.LocalPlayer.Number, avatar.Id.Number), clothes)
        );
        Avatar = _session.Spawn(avatar);
    }
}
