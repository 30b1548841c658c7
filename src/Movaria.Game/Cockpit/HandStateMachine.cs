using Movaria.Game.Core;
using Movaria.People.Animation.Rig;

namespace Movaria.Game.Cockpit;

/// <summary>
/// What one hand does while the wheel turns. Towards its own side it pulls the rim down; the other way it goes along until
/// the arms would cross, and then takes the rim anew on its own side.
/// </summary>
public sealed class HandStateMachine(Side side)
{
    private const float TurningFrom = 40,
        LettingGoFrom = 100,
        FarthestDown = 42,
        FarthestOver = 75;

    public enum State
    {
        Grip,
        Turning,
        TakingAnew,
    }

    public State Current { get; private set; }

    /// <summary>Degrees by which it has gone along with the rim.</summary>
    public float Along { get; private set; }

    /// <param name="angle">Of the wheel, in degrees to the right.</param>
    public void Update(float angle, float delta)
    {
        float own = side == Side.Right ? angle : -angle;
        Current =
            own > TurningFrom ? State.Turning
            : own <= -LettingGoFrom ? State.TakingAnew
            : State.Grip;
        // Beyond that the rim slides through it.
        float most = own > 0 ? FarthestDown : FarthestOver;
        float wanted = Current == State.TakingAnew ? 0 : most * MathF.Tanh(angle / most);
        Along = float.Lerp(Along, wanted, Lag.Share(delta, Current == State.TakingAnew || MathF.Abs(wanted - Along) > 30 ? 0.15f : 0.02f));
    }
}
