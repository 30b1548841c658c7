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
    Limit10,
    Crossing,

    /// <summary>The same as <see cref="Stop"/>, in French.</summary>
    Arret,
    Roundabout,
    NoEntry,
    Railway,
    Limit70,
    Limit80,
}
