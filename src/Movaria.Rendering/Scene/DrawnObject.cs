using System.Diagnostics.CodeAnalysis;
using Movaria.Rendering.Gl;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.Rendering.Scene;

/// <summary>One thing in the world. Change it at any time from the render thread; it shows in the next frame.</summary>
public sealed class DrawnObject
{
    internal const int MostPictures = 4;

    private readonly Renderer _renderer;
    private readonly Model _model;
    private Material[]? _materials; // only with overrides
    private GpuTexture?[]? _textures;
    private GpuTexture[] _pictures = []; // each of the textures once
    private int _ownMaterials = -1,
        _ownBatch = -1,
        _firstJoint = -1,
        _jointRows;
    private bool _visible = true;

    internal int Id { get; }

    internal DrawnObject(Renderer renderer, Model model, Matrix4x4 transform, float seed)
    {
        (_renderer, _model, Seed) = (renderer, model, seed);
        Id = renderer.Objects.Add();
        renderer.Objects.Batch[Id] = model.FirstBatch;
        CastsShadow = true;
        DrawDistance = float.MaxValue;
        Tolerance = 1;
        renderer.Objects.SetLook(Id, model.FirstMaterial, seed);
        Place(transform);
    }

    public Model Model => _model;

    /// <summary>Picks lit windows and other random traits of this copy.</summary>
    public float Seed { get; }

    public Matrix4x4 Transform
    {
        get => _renderer.Objects.PlaceOf(Id);
        set => Place(value);
    }

    public bool Visible
    {
        get => _visible;
        set
        {
            if (_visible == value)
                return;
            _visible = value;
            Place(Transform);
        }
    }

    public bool CastsShadow
    {
        set => _renderer.Objects.SetCasts(Id, value);
    }

    /// <summary>
    /// Joint matrices that bend this object's mesh, three rows each. They stay as they were last written;
    /// ask first for the most joints the object will need.
    /// </summary>
    public Span<Vector4> Joints(int count)
    {
        if (_firstJoint < 0)
        {
            _jointRows = count * 3;
            _firstJoint = _renderer.Joints.Allocate(_jointRows);
            _renderer.Objects.SetJoints(Id, _firstJoint + 1);
        }
        return _renderer.Joints.Rows(_firstJoint, Math.Min(count * 3, _jointRows));
    }

    /// <summary>Not drawn beyond this many metres.</summary>
    public float DrawDistance
    {
        get;
        set => _renderer.Objects.SetReach(Id, field = value);
    }

    /// <summary>By how much coarser than other things the plain look may draw it from outside: behind glass or turning fast, it shows less.</summary>
    public float Tolerance
    {
        set => _renderer.Objects.Tolerance[Id] = value;
    }

    /// <summary>Shows a share of it, until that is 1 again.</summary>
    public void Dissolve(float left, Vector3 eye)
    {
        // A thing dissolves over the last tenth of its reach.
        var toSurface = Vector3.Distance(Vector3.Transform(_model.Centre, Transform), eye) - _model.Radius;
        var reach = MathF.Max(toSurface / (1 - left / 10), toSurface + left / 10);
        _renderer.Objects.SetReach(
            Id,
            left switch
            {
                <= 0 => Spheres.Nothing,
                < 1 => reach,
                _ => DrawDistance,
            }
        );
    }

    /// <summary>What a slot was last changed to; none if the model has no such slot.</summary>
    public Material? MaterialOf(string slot) => SlotOf(slot) is >= 0 and var index ? _materials?[index] ?? _renderer.MaterialNamed(slot) : null;

    /// <summary>Changes a material slot of this object only: <c>car.Change("BodyPaint", m => m with { Albedo = Colour.Hex(0x1E5AA8) })</c>.</summary>
    public void Change(string slot, Func<Material, Material> change)
    {
        if (TryOwn(slot, out var index))
            Write(index, change(_materials[index]));
    }

    /// <summary>Gives a slot the material that it has on another object, without any garbage.</summary>
    public void Copy(string slot, DrawnObject from)
    {
        if (from.MaterialOf(slot) is { } material && TryOwn(slot, out var index))
            Write(index, material);
    }

    /// <summary>The quick way for lamps: lights a slot until its next <see cref="Change"/>, without any garbage.</summary>
    public void Glow(string slot, Vector3 emission)
    {
        if (TryOwn(slot, out var index))
            _renderer.Materials.WriteGlow(_ownMaterials + index, emission);
    }

    /// <summary>The same for the opacity of a decal or of glass.</summary>
    public void Fade(string slot, float opacity)
    {
        if (TryOwn(slot, out var index))
            _renderer.Materials.WriteOpacity(_ownMaterials + index, opacity);
    }

    /// <summary>The same for what lies on top of paint, such as dust.</summary>
    /// <param name="dirt">How much of it lies on the livery, 0 to 1.</param>
    public void Coat(string slot, Vector3 albedo, float roughness, float metalness, float clearCoat, float dirt)
    {
        if (TryOwn(slot, out var index))
            _renderer.Materials.WriteCoat(_ownMaterials + index, albedo, roughness, metalness, clearCoat, dirt);
    }

    /// <summary>Puts a picture over the slot's colour, mixed by its alpha. Up to four pictures an object; null removes it.</summary>
    public void SetTexture(string slot, GpuTexture? texture)
    {
        if (!TryOwn(slot, out var index) || _textures?[index] == texture)
            return;
        _textures ??= new GpuTexture?[_materials.Length];
        _textures[index] = texture;
        _pictures = [.. _textures.OfType<GpuTexture>().Distinct()];
        if (_pictures.Length > MostPictures)
            throw new InvalidOperationException("An object can carry four pictures at most");
        if (_ownBatch >= 0)
            _renderer.Batches.Release(_ownBatch, _model);
        _ownBatch = _pictures.Length == 0 ? -1 : _renderer.Batches.Add(_model, _pictures, _textures);
        _renderer.Objects.Batch[Id] = _ownBatch < 0 ? _model.FirstBatch : _ownBatch;
        for (var i = 0; i < _materials.Length; i++)
            _renderer.Materials.WritePicture(_ownMaterials + i, PictureOf(i));
    }

    public void Remove()
    {
        if (_ownMaterials >= 0)
            _renderer.Materials.Release(_ownMaterials, _model.Slots.Count);
        if (_ownBatch >= 0)
            _renderer.Batches.Release(_ownBatch, _model);
        if (_firstJoint >= 0)
            _renderer.Joints.Release(_firstJoint, _jointRows);
        _renderer.Objects.Remove(Id);
    }

    private void Place(in Matrix4x4 transform) => _renderer.Objects.Place(Id, transform, _model, _visible);

    private int SlotOf(string slot)
    {
        for (var i = 0; i < _model.Slots.Count; i++)
            if (_model.Slots[i] == slot)
                return i;
        return -1;
    }

    /// <summary>Gives the object materials of its own, unless it lacks the slot: a variant without a part is no mistake.</summary>
    [MemberNotNullWhen(true, nameof(_materials))]
    private bool TryOwn(string slot, out int index)
    {
        index = SlotOf(slot);
        if (index < 0)
            return false;
        if (_materials is not null)
            return true;

        _materials = new Material[_model.Slots.Count];
        _ownMaterials = _renderer.Materials.Allocate(_materials.Length);
        for (var i = 0; i < _materials.Length; i++)
            Write(i, _renderer.MaterialNamed(_model.Slots[i]));
        _renderer.Objects.SetLook(Id, _ownMaterials, Seed);
        return true;
    }

    private void Write(int index, Material material) =>
        _renderer.Materials.Write(_ownMaterials + index, _materials![index] = material, PictureOf(index));

    private int PictureOf(int index) => _textures?[index] is { } texture ? Array.IndexOf(_pictures, texture) : -1;
}
