namespace Movaria.Game.Driving.Effects;

/// <summary>The outlets of the exhaust that is fitted now; an electric car has none.</summary>
public sealed class ExhaustPositions : Component
{
    private static readonly string[] Names = ["exhaust.0", "exhaust.1", "exhaust.2", "exhaust.3"];

    private CarLooks _looks = null!;

    public int GetCount()
    {
        if (Object.GetRequired<IDrivenCar>().Spec.Engine.IsElectric)
            return 0;

        int count = 0;
        while (count < Names.Length && _looks.Anchors.ContainsKey(Names[count]))
            count++;
        return count;
    }

    /// <summary>In the world.</summary>
    public Vector3 GetPosition(int outlet) => _looks.BodyShell.Transform.ToWorld(_looks.Anchors[Names[outlet]]);

    protected override void OnCreated() => _looks = Object.GetRequired<CarLooks>();
}
