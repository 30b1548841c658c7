using System.Text;
using Movaria.Game.Driving;

namespace Movaria.Game.Cars.Performance;

/// <summary>What the parts of a car give, in a form for whoever balances them. No screen shows it: they call it from a test.</summary>
public static class PerformanceReports
{
    private static readonly string Line = " " + new string('-', 40);

    /// <summary>What the car's physics says about it now.</summary>
    public static BaseCarValues CollectBaseStats(VehicleController car) =>
        new(car.Engine.PeakPower, car.State.Rpm < 1 ? 0 : car.Engine.Power * 1000 / (car.State.Rpm * MathF.Tau / 60), car.Rigid.Mass);

    /// <summary>The power that each part of the body adds, in per cent.</summary>
    /// <param name="upgradeIndex">0 for the first tier.</param>
    public static string CalculatePercentOfInstalledParts(CarRig rig, int upgradeIndex)
    {
        var output = new StringBuilder();
        foreach (var setup in rig.AvailableSetups)
        {
            output.AppendLine(setup.SetupType + Line);
            List(output, "    ", setup.GetInstalledCarPartsPercent(upgradeIndex));
        }

        return output.ToString();
    }

    /// <inheritdoc cref="CalculatePercentOfInstalledParts"/>
    public static string CalculatePercentOfEngineParts(CarRig rig, int upgradeIndex)
    {
        var output = new StringBuilder();
        foreach (var setup in rig.AvailableSetups)
        {
            output.AppendLine(setup.SetupType + Line);
            foreach (var engine in setup.AvailableEngines)
            {
                output.AppendLine("    " + engine.Name + Line);
                List(output, "        ", engine.GetInstalledEnginePartsPercent(upgradeIndex));
            }
        }

        return output.ToString();
    }

    private static void List(StringBuilder output, string indent, IReadOnlyList<(string Part, float Percent)> parts)
    {
        foreach (var (part, percent) in parts)
            output.AppendLine(FormattableString.Invariant($"{indent}{part} {percent}%"));
        output.AppendLine(FormattableString.Invariant($"                Total {parts.Sum(part => part.Percent)}%"));
    }
}
