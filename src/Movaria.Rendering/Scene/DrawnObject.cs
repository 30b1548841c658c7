using Movaria.Rendering.Gl;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.Rendering.Scene;

/// <summary>One thing in the world. Change it at any time from the render thread; it shows in the next frame.</summary>
public sealed class DrawnObject
{
    private readonly Renderer _renderer;
    private readonly Model _model;
    private Material[]? _materials; // only with overrides
    private GpuTexture?[]? _textures;
    private int _ownMaterials = -1,
        _ownBatch = -1,
        _firstJoint = -1,
        _jointRows;
    private Matrix4x4 _transform;
    private bool _visible = true;

    internal int Id { get; }

    internal DrawnObject(Renderer renderer, Model model, Matrix4x4 transform, float seed)
    {
        (_renderer, _model, _transform, Seed) = (renderer, model, transform, seed);
        Id = renderer.Objects.Add();
        renderer.Objects.Batch[Id] = model.FirstBatch;
        renderer.Objects.Casts[Id] = true;
        renderer.Objects.Reach[Id] = float.MaxValue;
        renderer.Objects.SetLook(Id, model.FirstMaterial, seed);
        Place();
    }

    public Model Model => _model;

    /// <summary>Picks lit windows and other random traits of this copy.</summary>
    public float Seed { get; }

    public Matrix4x4 Transform
    {
        get => _transform;
        set
        {
            _transform = value;
            Place();
        }
    }

    public bool Visible
    {
        get => _visible;
        set
        {
            if (_visible == value)
                return;
            _visible = value;
            Place();
        }
    }

    public bool CastsShadow
    {
        set => _renderer.Objects.Casts[Id] = value;
    }

    /// <summary>
    /// Joint matrices that bend this object's mesh, three rows each. Write them every frame before rendering;
    /// ask once for the most joints the object will need.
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
        set => _renderer.Objects.Reach[Id] = value;
    }

    /// <summary>Shows a share of it, until <see cref="DrawDistance"/> is set again: a thing dissolves over the last tenth of that.</summary>
    public void Dissolve(float left, Vector3 eye)
    {
        var toSurface = Vector3.Distance(Vector3.Transform(_model.Centre, _transform), eye) - _model.Radius;
        DrawDistance = MathF.Max(toSurface, 1) / (1 - left / 10);
    }

    /// <summary>Changes a material slot of this object only: <c>car.Change("BodyPaint", m => m with { Albedo = Colour.Hex(0x1E5AA8) })</c>.</summary>
    public void Change(string slot, Func<Material, Material> change)
    {
        var index = SlotOf(slot);
        if (index < 0)
            return; // a variant without this part is no mistake
        Own();
        _materials![index] = change(_materials[index]);
        Write(index);
    }

    /// <summary>Gives a slot the material that it has on another object of the same model, without any garbage.</summary>
    public void Copy(string slot, DrawnObject from)
    {
        var index = SlotOf(slot);
        if (index < 0)
            return;
        Own();
        _materials![index] = from._materials?[index] ?? _renderer.MaterialNamed(slot);
        Write(index);
    }

    /// <summary>The quick way for lamps: lights a slot until the next <see cref="Change"/>, without any garbage.</summary>
    public void Glow(string slot, Vector3 emission)
    {
        var index = SlotOf(slot);
        if (index < 0)
            return;
        Own();
        _renderer.Materials.WriteGlow(_ownMaterials + index, emission);
    }

    /// <summary>The same for the opacity of a decal or of glass.</summary>
    public void Fade(string slot, float opacity)
    {
        var index = SlotOf(slot);
        if (index < 0)
            return;
        Own();
        _renderer.Materials.WriteOpacity(_ownMaterials + index, opacity);
    }

    /// <summary>Puts a picture over the slot's colour, mixed by its alpha. Up to four pictures an object; null removes it.</summary>
    public void SetTexture(string slot, GpuTexture? texture)
    {
        var index = SlotOf(slot);
        if (index < 0)
            return;
        Own();
        _textures ??= new GpuTexture?[_materials!.Length];
        _textures[index] = texture;
        var distinct = _textures.OfType<GpuTexture>().Distinct().ToArray();
        if (distinct.Length > 4)
            throw new InvalidOperationException("An object can carry four pictures at most");
        if (_ownBatch >= 0)
            _renderer.Batches.Release(_ownBatch, _model);
        _ownBatch = distinct.Length == 0 ? -1 : _renderer.Batches.Add(_model, distinct);
        _renderer.Objects.Batch[Id] = _ownBatch < 0 ? _model.FirstBatch : _ownBatch;
        for (var i = 0; i < _materials!.Length; i++)
            Write(i);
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

    private void Place() => _renderer.Objects.Place(Id, _transform, _model.Centre, _model.Radius, _visible);

    private int SlotOf(string slot)
    {
        for (var i = 0; i < _model.Slots.Count; i++)
            if (_model.Slots[i] == slot)
                return i;
        return -1;
    }

    private void Own()
    {
        if (_materials != null)
            return;
        _materials = _model.Slots.Select(_renderer.MaterialNamed).ToArray();
        _ownMaterials = _renderer.Materials.Allocate(_materials.Length);
        for (var i = 0; i < _materials.Length; i++)
            Write(i);
        _renderer.Objects.SetLook(Id, _ownMaterials, Seed);
    }

    private void Write(int index)
    {
        var texture = _textures?[index];
        var unit = texture == null ? -1 : Array.IndexOf(_textures!.OfType<GpuTexture>().Distinct().ToArray(), texture);
        _renderer.Materials.Write(_ownMaterials + index, _materials![index], unit);
    }
}
