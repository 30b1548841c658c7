using Movaria.Modelling;
using Movaria.People.Animation.Acts;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Garage.Drivers;

/// <summary>A workshop stool of two tyres with a cushion, behind who stands at the origin.</summary>
internal static class DriverSeat
{
    private const float Radius = 0.27f,
        TyreHeight = 0.19f;

    public static MeshData Mesh()
    {
        var mesh = new MeshBuilder();
        var middle = new Vector3(0, 0, -Repertoire.SeatBehind - Radius);
        for (int tyre = 0; tyre < 2; tyre++)
        {
            float foot = tyre * TyreHeight;
            Ring("Tyre", foot, Radius - 0.035f, foot + 0.035f, Radius);
            Ring("Tyre", foot + 0.035f, Radius, foot + TyreHeight - 0.045f, Radius);
            Ring("Tyre", foot + TyreHeight - 0.045f, Radius, foot + TyreHeight - 0.01f, Radius - 0.035f);
        }

        Ring("HallAccent", 2 * TyreHeight, Radius - 0.025f, Repertoire.SeatHeight - 0.02f, Radius - 0.025f);
        Ring("HallAccent", Repertoire.SeatHeight - 0.02f, Radius - 0.025f, Repertoire.SeatHeight, Radius - 0.05f);
        return mesh.Mesh;

        void Ring(string material, float foot, float footRadius, float top, float topRadius) =>
            mesh.Tube(material, middle + Vector3.UnitY * foot, middle + Vector3.UnitY * top, footRadius, topRadius, sides: 28);
    }
}
