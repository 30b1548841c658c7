/*
 * Topics that name a marker by its Guid, so that sender and listener need share no marker object;
 * a tuple adds the new state or position.
 */
namespace Movaria.Game.Core;

public static partial class Topics
{
    /// <summary>Markers and routes on the maps.</summary>
    public static partial class Minimap
    {
        public static readonly Topic<Guid> REMOVE_MARKER = new("minimapRemoveMarker");
        public static readonly Topic<(Guid Id, bool IsActive)> SET_MARKER_ACTIVE = new("minimapSetMarkerActive");
        public static readonly Topic<(Guid Id, Vector3 Position)> SET_MARKER_POSITION = new("minimapSetMarkerPosition");
    }
}
