using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Drawing;

/// <summary>Gives the lamps of each side a material of their own, so that one side can blink.</summary>
public static class LampSides
{
    /// <summary>A light bar between the lamps belongs to neither side.</summary>
    private const float Middle = 0.36f;

    /// <summary>Each of these also exists with "Left" and "Right" behind its name.</summary>
    public static IReadOnlyList<string> Lamps { get; } = ["Indicator", "DayLight", "TailLight", "BrakeLight"];

    /// <summary>The result shares its vertices with the mesh.</summary>
    public static MeshData Split(MeshData mesh)
    {
        var sided = new MeshData
        {
            Positions = mesh.Positions,
            Normals = mesh.Normals,
            Uvs = mesh.Uvs,
            Colors = mesh.Colors,
            Joints = mesh.Joints,
            JointWeights = mesh.JointWeights,
            Kept = mesh.Kept,
            OnTop = mesh.OnTop,
            Fine = mesh.Fine,
        };
        foreach (var part in mesh.SubMeshes)
        {
            if (!Lamps.Contains(part.Material))
            {
                sided.SubMeshes.Add(part);
                continue;
            }

            string left = part.Material + "Left",
                right = part.Material + "Right";
            for (int i = 0; i < part.Indices.Count; i += 3)
            {
                float x = mesh.Positions[part.Indices[i]].X;
                var indices = sided
                    .Part(
                        x < -Middle ? left
                        : x > Middle ? right
                        : part.Material
                    )
                    .Indices;
                for (int corner = 0; corner < 3; corner++)
                    indices.Add(part.Indices[i + corner]);
            }
        }

        return sided;
    }
}
