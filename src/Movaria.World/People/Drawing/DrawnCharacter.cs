using System.Runtime.CompilerServices;
using Movaria.People.Animation.Rig;
using Movaria.People.Meshes;
using Movaria.Rendering;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.People.Drawing;

/// <summary>A person in the drawn world.</summary>
public sealed class DrawnCharacter
{
    /// <summary>Distances, in body sizes, at which the street and the far mesh take over.</summary>
    private static readonly float[] Reach = [14, 60],
        ReachOutsideCrowd = [30, 60]; // the player's driver stands alone in the garage, where his clothes are looked at

    private static readonly ConditionalWeakTable<Renderer, Dictionary<SkinnedMesh, Upload>> Uploads = [];

    private const float SatinRoughness = .22f;

    private readonly Dictionary<string, Material> _plain = [];
    private readonly Renderer _renderer;
    private readonly CharacterModel _model;
    private readonly Upload _upload;

    /// <summary>For moving, hiding and recolouring.</summary>
    public DrawnObject Object { get; }
    public Posture Posture { get; } = new();

    /// <param name="place">Without scale: the model knows its size.</param>
    public DrawnCharacter(Renderer renderer, CharacterModel model, Matrix4x4 place)
    {
        (_renderer, _model) = (renderer, model);
        var uploads = Uploads.GetOrCreateValue(renderer);
        if (!uploads.TryGetValue(model.Levels[0], out _upload!))
        {
            uploads[model.Levels[0]] = _upload = new Upload(renderer.AddModel(model.Packed, model.IsOfTheCrowd ? Reach : ReachOutsideCrowd));
            if (model.IsOfTheCrowd)
                model.DropGeometry();
        }
        _upload.Users++;
        Object = renderer.Add(_upload.Model, Matrix4x4.Identity);
        Place = place;
        foreach (var slot in _upload.Model.Slots.Where(model.Dyes.ContainsKey))
        {
            var plain = Object.MaterialOf(slot)!;
            _plain[slot] = model.Fabrics.TryGetValue(slot, out var fabric) ? CharacterMaterials.Of(plain, fabric) : plain;
        }
        Colour(model.Dyes);
        Apply(new RigPose());
    }

    public void Colour(IReadOnlyDictionary<string, Dye> dyes)
    {
        foreach (var (slot, plain) in _plain)
        {
            var dye = dyes[slot];
            Object.Change(slot, _ => plain with { Albedo = dye.Colour, Roughness = float.Lerp(plain.Roughness, SatinRoughness, dye.Smoothness) });
        }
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

    /// <summary>With the last who look like this the model leaves the GPU as well, unless it belongs to the crowd.</summary>
    public void Remove()
    {
        Object.Remove();
        if (--_upload.Users > 0 || _model.IsOfTheCrowd)
            return;
        _renderer.Remove(_upload.Model);
        Uploads.GetOrCreateValue(_renderer).Remove(_model.Levels[0]);
    }

    private sealed class Upload(Model model)
    {
        public Model Model => model;
        public int Users { get; set; }
    }
}
