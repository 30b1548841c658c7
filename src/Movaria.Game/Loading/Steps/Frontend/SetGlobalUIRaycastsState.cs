namespace Movaria.Game.Loading.Steps.Frontend;

/// <summary>Lets the interface take input, or blocks it.</summary>
internal sealed class SetGlobalUIRaycastsState(bool targetState) : EmptyStep
{
    public bool TargetState => targetState;
}
