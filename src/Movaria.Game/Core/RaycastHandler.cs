namespace Movaria.Game.Core;

/// <summary>
/// Keeps mouse, keys and gamepad from the interface while a transition is under way, so that nothing starts twice.
/// Blocks don't add up, and none outlasts a loading screen.
/// </summary>
public sealed class RaycastHandler : Manager<RaycastHandler>
{
    [Inject]
    private UiRoot _root;

    private Routine? _comingBlock;
    private bool _wasCovered;

    /// <summary>Blocks at the end of the frame: the press that asks for it still comes to its end.</summary>
    public void DisableGlobalRaycast()
    {
        if (_comingBlock is not { IsRunning: true })
            _comingBlock = StartRoutine(BlockAtEndOfFrame());
    }

    public void DisableGlobalRaycastInstant() => _root.IsBlocked = true;

    /// <summary>Ends the block, also one that is still to come.</summary>
    public void EnableGlobalRaycast()
    {
        if (!_root.IsBlocked && _comingBlock is not { IsRunning: true })
            Log.Info("There is no event system to enable");
        Unblock();
    }

    protected override void OnCreated() => Object.Name = "RaycastBlocker";

    protected override void OnLateFrame()
    {
        bool isCovered = _root.Cover is not null;
        if (_wasCovered && !isCovered)
            Unblock();
        _wasCovered = isCovered;
    }

    protected override void OnDestroyed() => Unblock();

    private void Unblock()
    {
        _comingBlock?.Stop();
        _root.IsBlocked = false;
    }

    private IEnumerator<Wait> BlockAtEndOfFrame()
    {
        yield return Wait.EndOfFrame();
        DisableGlobalRaycastInstant();
    }
}
