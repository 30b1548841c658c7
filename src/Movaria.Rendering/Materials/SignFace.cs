namespace Movaria.Rendering.Materials;

/// <summary>Road signs of America, four by four on their layer, in this order.</summary>
public enum SignFace
{
    Stop,
    Yield,
    Limit10,
    Limit20,
    Limit30,
    Limit40,
    Limit50,
    Limit60,
    Limit70,
    Limit80,
    Limit100,
    Limit110,
    Crossing,
    Roundabout,
    NoEntry,
    Railway,
}
