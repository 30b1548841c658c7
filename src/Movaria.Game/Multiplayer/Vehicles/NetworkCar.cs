using Movaria.Cars.Design;
using Movaria.Game.Cars;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Vehicles;

/// <summary>
/// What everybody in a session knows of a player's car. Its paint, parts and livery are larger and come on request: see
/// <see cref="CarCustomizationSync"/>.
/// </summary>
internal sealed class NetworkCar : Replica
{
    private const int IdLength = 64;

    private readonly Field<float>[] _suspension;

    public NetworkCar()
    {
        Variation = Text(IdLength);
        _suspension = [.. Enumerable.Range(0, 12).Select(_ => Measure())];
        DirtLevel = Measure();
    }

    /// <summary>The id of the car or of its body kit.</summary>
    public Field<string> Variation { get; }

    /// <summary>The id of the car, whatever kit it wears.</summary>
    public string VehicleId => CarsManager.GetCarIdFromBodyKit(Variation.Value);

    /// <summary>Another player's car as he has made it, for pictures; null until that has come.</summary>
    public CarDesign? Look { get; set; }

    /// <summary>What another player's car shows; null until that has come, and for none.</summary>
    public string? Livery { get; set; }

    public Field<float> DirtLevel { get; }

    public CarSignals Signals { get; set; }

    /// <summary>As it stands on its wheels. The owner sets it before the car is shared.</summary>
    public SuspensionTuningState Suspension
    {
        get
        {
            float At(int index) => _suspension[index].Value;
            return new SuspensionTuningState
            {
                FrontSpringLength = At(0),
                RearSpringLength = At(1),
                FrontForceScale = At(2),
                RearForceScale = At(3),
                FrontCamber = At(4),
                RearCamber = At(5),
                FrontOffset = At(6),
                RearOffset = At(7),
                ForwardGripScale = At(8),
                SideGripScale = At(9),
                CenterOfMassY = At(10),
                CenterOfMassZ = At(11),
            };
        }
        set
        {
            float[] values =
            [
                value.FrontSpringLength,
                value.RearSpringLength,
                value.FrontForceScale,
                value.RearForceScale,
                value.FrontCamber,
                value.RearCamber,
                value.FrontOffset,
                value.RearOffset,
                value.ForwardGripScale,
                value.SideGripScale,
                value.CenterOfMassY,
                value.CenterOfMassZ,
            ];
            for (int i = 0; i < values.Length; i++)
                _suspension[i].Value = values[i];
        }
    }

    protected override void WriteLive(WireWriter writer) => Signals.Write(writer);

    protected override void ReadLive(ref WireReader reader) => Signals = CarSignals.Read(ref reader);
}
