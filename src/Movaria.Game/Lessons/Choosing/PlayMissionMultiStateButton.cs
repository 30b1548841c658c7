using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Lessons.Choosing;

public enum PlayMissionStates
{
    Locked,
    Select,

    /// <summary>Never shown: the button leads to the garage instead, which says what car the lesson asks for.</summary>
    CarRequired,
    Drive,
}

/// <summary>Leads to the garage for a car, or straight onto the road; it is off for a locked lesson.</summary>
public sealed class PlayMissionMultiStateButton : MultiStateButton<PlayMissionStates>
{
    public PlayMissionMultiStateButton()
        : base(
            new(PlayMissionStates.Locked, ButtonKind.Secondary, Interface.Painting.Symbol.Lock),
            new(PlayMissionStates.Select, ButtonKind.Primary, Interface.Painting.Symbol.ArrowRightBold),
            new(PlayMissionStates.Drive, ButtonKind.Primary, Interface.Painting.Symbol.Steering)
        )
    {
        Name = "Play";
        SetStateLocalizedString(PlayMissionStates.Locked, "MISSION_LOCKED");
        SetStateLocalizedString(PlayMissionStates.Select, "SELECT");
        SetStateLocalizedString(PlayMissionStates.Drive, "DRIVE");
    }

    public void Show(PlayMissionStates state) => (State, Enabled) = (state, state != PlayMissionStates.Locked);
}
