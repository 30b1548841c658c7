namespace Movaria.Game.Cars.Performance;

/// <summary>A car's power, torque and weight in hp, Nm and kg, with all parts that are on it. Every screen shows these.</summary>
public readonly record struct CarFigures(int Power, int Torque, int Weight)
{
    public static CarFigures Of(BaseCarValues values) =>
        new((int)CarsDatabase.ToHorsePower(values.PowerInKW), (int)values.Torque, (int)values.Weight);
}
