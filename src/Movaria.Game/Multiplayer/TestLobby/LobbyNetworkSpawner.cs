using Movaria.Engine.Playing;
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.City;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Session.Objects;
using Movaria.Session.Scenes;

namespace Movaria.Game.Multiplayer.TestLobby;

/// <summary>The quickest way to bring two machines into one room: everybody who opens it stands beside the others.</summary>
public sealed class TestLobbyOpening : Opening
{
    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        var home = game.World.Create("Test lobby");
        home.KeepAcrossScenes();
        home.Add(new LobbyNetworkSpawner());
    }
}

/// <summary>A player's figure; all that is shared of it is where it stands.</summary>
internal sealed class LobbyAvatar : Replica;

/// <summary>A number that changes now and then, to see whether values arrive.</summary>
internal sealed class DragNetworkObject : Replica
{
    public DragNetworkObject() => TestSum = Number(0, 69_420);

    public Field<int> TestSum { get; }
}

internal sealed class LobbyNetworkSpawner : Component
{
    private const string Room = "Test";

    private const int MULTIPLAYER_SCENE_INDEX = 9;

    /// <summary>Metres from one player to the next.</summary>
    private const float Gap = 2;

    [Inject]
    private NetworkSessionManager _sessions;

    [Inject]
    private SessionModule _module;

    private bool _canSpawn;

    public SceneObject? MyCharacter { get; private set; }

    protected override void OnStarted()
    {
        _module.Show<LobbyAvatar>((thing, _) => Dress(thing));
        _module.Show<DragNetworkObject>((thing, shared) => thing.Add(new TestSumWatcher(shared)));
        StartGame().Forget();
    }

    protected override void OnDestroyed()
    {
        Log.Info($"The test session ends. This game was its server: {_sessions.Neighbours.HoldsRoom}");
        _sessions.Shutdown();
    }

    private static void Dress(SceneObject thing) => thing.Add(new PosedFigure { Name = CharacterSpawnableReferences.Male });

    private async Task StartGame()
    {
        var loading = LoadMap();
        await _sessions.JoinSession(new SessionConfiguration { SessionName = Room, SceneIndex = MULTIPLAYER_SCENE_INDEX }, UntilDestroyed);
        await loading;
        while (!_canSpawn)
            await Wait.RealSeconds(0.1f, UntilDestroyed);

        var session = _sessions.RequireRunner();
        int seat = session.Find(session.LocalPlayer)!.Seat;
        var start = CityMap.Instance.Places.Starts[0].Pose;
        var place = start with { Position = start.Position + Vector3.Transform(Vector3.UnitX * Gap * seat, start.Rotation) };
        MyCharacter = World.Create($"Player {seat}", Dress, place);
        _module.Share(MyCharacter, new LobbyAvatar());
        var number = World.Create("Number", at: place);
        number.Add(new TestSumWatcher(_module.Share(number, new DragNetworkObject())));
        var eye = World.Create("Camera", at: place with { Position = place.Position + Vector3.Transform(new Vector3(0, 1.7f, 6), place.Rotation) });
        eye.Transform.Rotation = place.Rotation * Degrees.ToRotation(new Vector3(0, 180, 0));
        eye.Add(new Viewpoint());
        eye.Add(new FreeCamera());
    }

    private async Task LoadMap()
    {
        await World.LoadScene(SceneNames.SCENES[MULTIPLAYER_SCENE_INDEX], cancel: UntilDestroyed);
        _canSpawn = true;
    }
}

/// <summary>Its owner changes the number; everybody's log tells of it.</summary>
internal sealed class TestSumWatcher(DragNetworkObject shared) : Component
{
    private int _last;

    public bool IsMine => shared.IsMine;

    public int Value => shared.TestSum.Value;

    protected override void OnStarted() => ChangeValue();

    protected override void OnFrame()
    {
        if (Value == _last)
            return;
        _last = Value;
        Log.Info("the value changed");
    }

    private void ChangeValue()
    {
        if (!IsMine)
            return;
        shared.TestSum.Value = Random.Shared.Next(69_420);
        Invoke(ChangeValue, Random.Shared.Next(2, 5));
    }
}
