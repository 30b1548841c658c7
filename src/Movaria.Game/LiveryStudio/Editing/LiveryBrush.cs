using Movaria.Game.Livery.Layers;

namespace Movaria.Game.LiveryStudio.Editing;

/// <summary>Size, stretch, turn and mirror: of the layer that is being placed, or of the next one.</summary>
public sealed class LiveryBrush
{
    public const float ScaleMinClamp = 0.05f,
        ScaleMaxClamp = 5;

    public float BrushScale { get; private set; } = 1;

    /// <summary>Never below zero: the flips mirror.</summary>
    public float BrushSheerX { get; private set; } = 1;

    /// <inheritdoc cref="BrushSheerX"/>
    public float BrushSheerY { get; private set; } = 1;

    /// <summary>Degrees, against the clock.</summary>
    public float BrushRotation { get; private set; }

    public bool HFlip { get; set; }

    public bool VFlip { get; set; }

    /// <summary>As a layer has it.</summary>
    public Vector2 Scale => new Vector2(HFlip ? -BrushSheerX : BrushSheerX, VFlip ? -BrushSheerY : BrushSheerY) * BrushScale;

    /// <summary>Values below zero leave what they stand for as it is.</summary>
    public void SetBrushScale(float uniform, float sx, float sy)
    {
        BrushScale = uniform >= 0 ? MathF.Max(uniform, ScaleMinClamp) : BrushScale;
        BrushSheerX = sx >= 0 ? MathF.Max(sx, ScaleMinClamp) : BrushSheerX;
        BrushSheerY = sy >= 0 ? MathF.Max(sy, ScaleMinClamp) : BrushSheerY;
    }

    public void SetBrushRotation(float rotation) => BrushRotation = rotation;

    /// <summary>Then it gives the layer just what that has.</summary>
    public void InitBrushStateFromLayer(DecalLayer layer)
    {
        (BrushScale, BrushRotation) = (1, layer.Rotation);
        (BrushSheerX, BrushSheerY) = (MathF.Abs(layer.Scale.X), MathF.Abs(layer.Scale.Y));
        (HFlip, VFlip) = (layer.Scale.X < 0, layer.Scale.Y < 0);
    }

    public void ResetBrushState()
    {
        (BrushScale, BrushSheerX, BrushSheerY, BrushRotation) = (1, 1, 1, 0);
        (HFlip, VFlip) = (false, false);
    }
}
