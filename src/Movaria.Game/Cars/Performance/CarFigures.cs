namespace Movaria.Game.Cars.Performance;

/// <summary>What the player reads of a car, the same everywhere: what it drives with, in hp, Nm and kg.</summary>
public readonly record struct CarFigures(int Power, int Torque, int Weight)
{
    public static CarFigures Of(BaseCarValues values) =>
        new((int)CarsDatabase.ToHorsePower(values.PowerInKW), (int)values.Torque, (int)values.Weight);
}
