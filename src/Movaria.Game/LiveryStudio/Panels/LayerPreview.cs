using Movaria.Game.Livery.Layers;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>The layer that is being worked on, in its colour. Not there for a group.</summary>
internal sealed class LayerPreview : Element
{
    public void Show(DecalLayer? layer)
    {
        Clear();
        Visible = layer is not null;
        if (layer is not null)
            Add(new DecalIcon(layer).Pin(Anchor.Fill, left: 4, top: 4, right: 4, bottom: 4));
    }

    protected override void Paint(Painter painter) => painter.Fill(LocalBounds, LayerListItem.Backdrop, Corner.Small);
}
