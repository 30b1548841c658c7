using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Online;

namespace Movaria.Game.Hud.Gears;

/// <summary>The knob of the automatic's selector: which slot it may take, and who hears of it. Keys go the way of a drag.</summary>
public sealed class GearBoxCursor : HudPart
{
    private const float MAX_VEHICLE_GEAR_CHANGE_SPEED = 1;

    [Inject]
    private UiRoot _root = null!;

    private bool _isInReverse;

    public GearBoxCursor()
    {
        GearBox = new GearBox(this);
        CurrentGearBoxElement = GearBox[GearType.Drive];
    }

    public GearBox GearBox { get; }

    public GearBoxElement CurrentGearBoxElement { get; private set; }

    /// <summary>Hold it to keep the player from moving the knob.</summary>
    public Holds Locked { get; } = new();

    public bool IsCarMoving => Hud.Vehicle is { } car && MathF.Abs(car.Speed) > MAX_VEHICLE_GEAR_CHANGE_SPEED;

    /// <summary>Only a standing car may change its direction, and M is reached through D.</summary>
    public static bool Accepts(GearType current, GearType candidate, bool isCarMoving) =>
        candidate != current
        && current switch
        {
            GearType.Drive => candidate == GearType.Manual || !isCarMoving,
            GearType.Manual => candidate == GearType.Drive,
            _ => candidate != GearType.Manual && !isCarMoving,
        };

    /// <summary>A whole drag to one slot, through D where the gate leads that way.</summary>
    public void Select(GearType type)
    {
        bool leavesOrEntersManual = CurrentGearBoxElement.IsInManual() != (type == GearType.Manual);
        if (leavesOrEntersManual && !IsCarMoving)
            OnMove(GearBox[GearType.Drive]);
        OnMove(GearBox[type]);
        if (CurrentGearBoxElement.Type == type)
            OnDragEnd();
        else if (!Locked.Any)
            Hud.Hints.Explain("HINT_STOP_FIRST", DrivingAction.Brake);
    }

    /// <summary>By code: at any speed, and in spite of a lock.</summary>
    public void ChangeDriveMode(GearBoxElement element)
    {
        Take(element, announce: true);
        OnDragEnd();
    }

    public void ChangeToParkMode() => ChangeDriveMode(GearBox[GearType.Parking]);

    /// <summary>Follows a car that has gone into a forward gear by itself.</summary>
    public void SyncToDriveModeVisualOnly()
    {
        Take(GearBox[GearType.Drive], announce: false);
        OnDragEnd();
    }

    /// <summary>One slot towards M, or towards P.</summary>
    internal void Step(int by)
    {
        int index = GearBox.Slots.Index().First(slot => slot.Item == CurrentGearBoxElement).Index + by;
        if (index >= 0 && index < GearBox.Slots.Count)
            Select(GearBox.Slots[index].Type);
    }

    internal void OnMove(GearBoxElement candidate)
    {
        if (Locked.Any || !Accepts(CurrentGearBoxElement.Type, candidate.Type, IsCarMoving))
            return;
        _root.Play(UiCue.Toggle);
        Take(candidate, announce: true);
    }

    internal void OnDragEnd()
    {
        var slot = CurrentGearBoxElement;
        GearBox.SetManualButtons(slot.IsInManual());
        if (slot.IsInReverse() && !_isInReverse)
        {
            Publish(Topics.Car.CAR_IN_REVERSE);
            AnalyticsEventsHandler.LogReverseModeEvent();
        }

        _isInReverse = slot.IsInReverse();
    }

    protected override void OnCreated() => Hud.Layout.Gears.Add(GearBox);

    protected override void OnFrame(VehicleController car)
    {
        if (Hud.HasManualGearbox())
            return;

        GearBox.ShowReach(IsCarMoving);
        if (Keys.WasPressed(DrivingAction.SelectPark))
            Select(GearType.Parking);
        if (Keys.WasPressed(DrivingAction.SelectReverse))
            Select(GearType.Reverse);
        if (Keys.WasPressed(DrivingAction.SelectDrive))
            Select(GearType.Drive);
        if (Keys.WasPressed(DrivingAction.SelectManual))
            Select(GearType.Manual);
    }

    private void Take(GearBoxElement slot, bool announce)
    {
        CurrentGearBoxElement = slot;
        GearBox.MoveKnob(slot, announce);
    }
}
