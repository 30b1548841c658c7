namespace Movaria.Game.Cars.Performance;

/// <param name="PowerInKW">Of the engine.</param>
/// <param name="Torque">In Nm.</param>
/// <param name="Weight">Of the car, in kg.</param>
public readonly record struct BaseCarValues(float PowerInKW, float Torque, float Weight)
{
    public const float KW_TO_HP = 1.3410221f;

    public float HorsePower => PowerInKW * KW_TO_HP;
}
