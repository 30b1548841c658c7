namespace Movaria.Game.Options;

// The numbers of all these are saved: add at the end only.

public enum ControlsType
{
    ArrowsLeft,
    SteeringWheelLeft,
    TiltLeft,
    ManualGearbox,
}

public enum Units
{
    Km,
    Mph,
}

public enum PostProcessingPresetType
{
    Default,
    Vibrant,
    Noir,
}
