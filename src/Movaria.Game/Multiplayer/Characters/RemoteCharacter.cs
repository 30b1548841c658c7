using Movaria.Game.Characters;
using Movaria.Game.Multiplayer.Culling;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.OnFoot;
using Movaria.Game.OnFoot.Movement;
using Movaria.Session.Scenes;

namespace Movaria.Game.Multiplayer.Characters;

/// <summary>Another player on foot, in his own clothes. He is there only while he is out of his car.</summary>
internal sealed class RemoteCharacter(NetworkCharacter shared) : Component, ICullable
{
    [Inject]
    private NetworkPlayerSpawner _players;

    [Inject]
    private NetworkCharacterAppearance _looks;

    [Inject]
    private CharacterCustomizeManager _customization;

    private SharedObject _place = null!;
    private SceneObject? _body;

    /// <summary>None until he is dressed.</summary>
    public WalkerFigure? Figure => _body.Alive?.Get<WalkerFigure>();

    public bool IsShown => _body.Alive is { Active: true };

    public bool IsCulled { get; set; }

    public (Vector3 Low, Vector3 High)? Box => _body.IsAlive ? (new Vector3(-0.4f, 0, -0.4f), new Vector3(0.4f, 1.8f, 0.4f)) : null;

    protected override void OnStarted()
    {
        _place = Object.GetRequired<SharedObject>();
        // People are seen on the way that they really took: a foreseen step would go through walls.
        shared.Motion.Foresight = 0;
        shared.Jumped += Jump;
        Dress().Forget();
    }

    protected override void OnFrame()
    {
        if (_body.Alive is not { } body)
            return;

        body.Active = !IsCulled && _place.Visibility > 0 && _players.Find(shared.Owner) is { State: MPPlayerState.Character };
        if (Figure is { } figure)
            (figure.Speed, figure.Grounded) = (shared.Speed, shared.IsGrounded);
    }

    protected override void OnDestroyed() => shared.Jumped -= Jump;

    private void Jump() => Figure?.Jump();

    private async Task Dress()
    {
        if (
            !await Wait.Until(() => _players.Find(shared.Owner) is not null, atMost: 60, UntilDestroyed)
            || _players.Find(shared.Owner) is not { } player
            || await _looks.Fetch(player) is not { } look
            || IsDestroyed
        )
            return;

        _body = Object.AddChild("Body", body => body.Active = false);
        WalkingCharacter.Furnish(_body, look.CharacterName, look.ToLook(_customization));
    }
}
