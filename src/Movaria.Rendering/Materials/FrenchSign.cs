namespace Movaria.Rendering.Materials;

/// <summary>Those of America's signs that have words, in French; four by four on their layer, in this order.</summary>
public enum FrenchSign
{
    Stop,
    Limit10,
    Limit20,
    Limit30,
    Limit40,
    Limit50,
    Limit60,
    Limit70,
    Limit80,
    Limit90,
    Limit100,
    Limit110,
}
