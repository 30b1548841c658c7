using Movaria.Rendering.Meshes;

namespace Movaria.City.Circuits;

/// <summary>The lamps of the gantry over the start line, seen by those who wait there. They are dark until a race lights them.</summary>
public static class StartLamps
{
    /// <summary>The name of the prop that holds them all.</summary>
    public const string Model = "StartLamps";

    private const float Pitch = 1.2f,
        Radius = .3f,
        Height = 5.55f;

    /// <summary>The slots of their materials, from left to right.</summary>
    public static IReadOnlyList<string> Slots { get; } = ["StartLamp1", "StartLamp2", "StartLamp3", "StartLamp4"];

    internal static MeshData Row()
    {
        var m = new MeshBuilder();
        for (var lamp = 0; lamp < Slots.Count; lamp++)
        {
            // The drivers look at the end that has a cap.
            var x = (lamp - (Slots.Count - 1) / 2f) * Pitch;
            m.Tube(Slots[lamp], new Vector3(x, Height, -.3f), new Vector3(x, Height, -.36f), Radius, Radius, 12);
        }
        return m.Mesh;
    }
}
