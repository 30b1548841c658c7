namespace Movaria.Rendering.Materials;

/// <summary>Road signs, four by four on their layer, in this order.</summary>
public enum SignFace
{
    Stop,
    Yield,
    Limit20,
    Limit30,
    Limit40,
    Limit50,
    Limit60,
    Limit100,
    Priority,
    Crossing,
    Parking,
    Roundabout,
    NoEntry,
    Railway,
    OneWay,
    MotorwayStart,
}
