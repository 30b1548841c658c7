using Movaria.Rendering;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Engine.Picture;

/// <summary>Shows a shared <see cref="Model"/>, or a <see cref="Mesh"/> of its own, where its object stands.</summary>
public sealed class MeshView : Placed
{
    [Inject]
    private Renderer _renderer;
    private Model? _ownModel;

    /// <summary>Stays its maker's, who frees it after the last view is gone.</summary>
    public Model? Model { get; init; }

    /// <summary>Is uploaded for this view alone and freed with it.</summary>
    public MeshData? Mesh { get; init; }

    /// <summary>The same for a large one, packed beside the game.</summary>
    public PackedModel? Packed { get; init; }

    public bool CastsShadow { get; init; } = true;

    /// <summary>For colours, lamps and pictures of this one copy; there from <c>OnCreated</c> on.</summary>
    public DrawnObject Drawn { get; private set; } = null!;

    protected override void OnCreated()
    {
        var model = Model ?? (_ownModel = _renderer.AddModel(Packed ?? new(Mesh ?? throw new InvalidOperationException($"{this} has no mesh."))));
        Drawn = _renderer.Add(model, Transform.Matrix);
        (Drawn.Visible, Drawn.CastsShadow) = (false, CastsShadow);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Drawn.Visible = true;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Drawn.Visible = false;
    }

    protected override void OnDestroyed()
    {
        Drawn.Remove();
        if (_ownModel is not null)
            _renderer.Remove(_ownModel);
    }

    protected override void OnMoved() => Drawn.Transform = Transform.Matrix;
}
