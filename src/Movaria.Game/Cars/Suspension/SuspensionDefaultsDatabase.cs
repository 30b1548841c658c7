using System.Diagnostics.CodeAnalysis;

namespace Movaria.Game.Cars.Suspension;

/// <summary>What counts as untouched on single cars and body kits. All others are taken as they were built.</summary>
public sealed class SuspensionDefaultsDatabase
{
    public const string Address = "cars/suspension";

    public List<CarSuspensionDefaults> CarDefaults { get; init; } = [];

    /// <summary>Names from the root, without it, down to an object below it.</summary>
    public static string GetTransformPath(SceneObject? current, SceneObject? root)
    {
        if (current is null || root is null)
            return "";

        string path = current.Name;
        for (var parent = current.Parent; current != root && parent is not null && parent != root; parent = parent.Parent)
            path = $"{parent.Name}/{path}";
        return path;
    }

    /// <param name="carName">The id of a car or of a body kit.</param>
    public bool TryGetDefaults(string? carName, [NotNullWhen(true)] out CarSuspensionDefaults? defaults)
    {
        defaults = string.IsNullOrEmpty(carName) ? null : CarDefaults.Find(entry => entry?.CarId == carName);
        return defaults is not null;
    }

    public void Upsert(CarSuspensionDefaults entry)
    {
        int known = CarDefaults.FindIndex(other => other?.CarId == entry.CarId);
        if (known < 0)
            CarDefaults.Add(entry);
        else
            CarDefaults[known] = entry;
    }
}

public sealed record CarSuspensionDefaults
{
    public string CarId { get; init; } = "";
    public List<WheelSuspensionDefaults> Wheels { get; init; } = [];

    /// <summary>Zero for the car's own.</summary>
    public Vector3 CenterOfMass { get; init; }

    /// <summary>By its path if that is known, else by its name.</summary>
    public WheelSuspensionDefaults? Of(SuspensionWheel wheel) =>
        Wheels.Find(entry => entry.TransformPath == wheel.Name) ?? Wheels.Find(entry => entry.WheelName == wheel.Name);
}

public sealed record WheelSuspensionDefaults
{
    public string WheelName { get; init; } = "";
    public string TransformPath { get; init; } = "";
    public bool IsFront { get; init; }
    public float SpringMaxForce { get; init; }
    public float DamperMaxBumpForce { get; init; }
    public float DamperMaxReboundForce { get; init; }
    public float SpringMaxLength { get; init; }
    public float Camber { get; init; }
    public Vector3 LocalPosition { get; init; }
    public float ForwardGrip { get; init; } = 1;
    public float SideGrip { get; init; } = 1;
}
