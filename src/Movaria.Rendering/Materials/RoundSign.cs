namespace Movaria.Rendering.Materials;

/// <summary>Round limits and other signs of Europe's roads, four by four on their layer, in this order.</summary>
public enum RoundSign
{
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
    Limit120,
    Limit130,
    LimitEnd,
    NoOvertaking,
    Town,
    Bends,
}
