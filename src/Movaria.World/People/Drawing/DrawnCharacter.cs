using System.Runtime.CompilerServices;
using Movaria.People.Animation.Rig;
using Movaria.People.Meshes;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.People.Drawing;

/// <summary>A person in the drawn world.</summary>
public sealed class DrawnCharacter
{
    /// <summary>Distances, in body sizes, at which the street and the far mesh take over.</summary>
    private static readonly float[] Reach = [14, 60];

    private static readonly ConditionalWeakTable<Renderer, Dictionary<SkinnedMesh, Model>> Uploads = [];

    private readonly CharacterModel _model;

    /// <summary>For moving, hiding and recolouring.</summary>
    public DrawnObject Object { get; }
    public Posture Posture { get; } = new();

    /// <param name="place">Without scale: the model knows its size.</param>
    public DrawnCharacter(Renderer renderer, CharacterModel model, Matrix4x4 place)
    {
        _model = model;
        var uploaded = Uploads.GetOrCreateValue(renderer);
        if (!uploaded.TryGetValue(model.Levels[0], out var mesh))
            uploaded[model.Levels[0]] = mesh = renderer.AddModel(model.Packed, Reach);
        Object = renderer.Add(mesh, Matrix4x4.Identity);
        Place = place;
        foreach (var slot in mesh.Slots)
            if (model.Colours.TryGetValue(slot, out var colour))
                Object.Change(slot, m =>
                    (model.Fabrics.TryGetValue(slot, out var fabric) ? CharacterMaterials.Of(m, fabric) : m) with
                    {
                        Albedo = colour,
                    }
                );
        Apply(new RigPose());
    }

    public Matrix4x4 Place
    {
        set => Object.Transform = Matrix4x4.CreateScale(_model.Size) * value;
    }

    /// <param name="bones">The first <see cref="Bones.Body"/> are enough for people in the distance.</param>
    public void Apply(RigPose pose, int bones = Bones.Count)
    {
        Posture.Solve(_model.Skeleton, pose, bones);
        Posture.WriteMatrices(_model.Skeleton, Object.Joints(Bones.Count), bones);
    }
}
