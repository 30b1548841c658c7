using Movaria.Rendering.Lighting;
using Movaria.Rendering.Scene;

namespace Movaria.City.Drawing;

/// <summary>One lamp, tree, bench or parked car of the drawn city.</summary>
public sealed class PlacedProp(string model, DrawnObject shown)
{
    /// <summary>The name of a prop's model, or the id of a car.</summary>
    public string Model => model;
    public DrawnObject Shown { get; private set; } = shown;
    public bool IsCar { get; init; }
    public bool IsSmall => Shown.Model.Radius < 1.6f;

    /// <summary>Where it belongs, wherever it has been pushed to.</summary>
    public Matrix4x4 Home { get; set; } = shown.Transform;

    /// <summary>What a lamp post throws on the street.</summary>
    internal LocalLight? Light { get; set; }

    /// <summary>From now on it is drawn as the other, which takes over its place.</summary>
    internal void ShowAs(DrawnObject other)
    {
        (other.Transform, other.Visible, other.DrawDistance) = (Shown.Transform, Shown.Visible, Shown.DrawDistance);
        Shown.Remove();
        Shown = other;
    }

    /// <summary>Puts its lamp out; tells whether it was lit.</summary>
    public bool Break()
    {
        var wasLit = Light?.On == true;
        Light?.On = false;
        Shown.Glow("LampGlow", Vector3.Zero);
        return wasLit;
    }

    public void Mend(bool isLit)
    {
        Light?.On = isLit;
        Shown.Change("LampGlow", material => material);
    }
}
