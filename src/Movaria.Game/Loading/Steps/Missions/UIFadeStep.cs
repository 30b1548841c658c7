namespace Movaria.Game.Loading.Steps.Missions;

/// <summary>Fades the scene's fader in or out.</summary>
internal sealed class UIFadeStep(bool targetState, bool instantly) : EmptyStep
{
    public bool TargetState => targetState;

    public bool Instantly => instantly;
}
