using Movaria.Rendering.Meshes;

namespace Movaria.City.Props;

/// <summary>What flies through the city's air: drops, leaves, pigeons and a helicopter. All look along Z.</summary>
public static class AmbientModels
{
    private const string Matt = "Fabric",
        Metal = "PaintedMetal";

    /// <summary>A handful.</summary>
    public static MeshData Drops()
    {
        var (mesh, dice) = (new MeshBuilder(), new Dice(5));
        for (var i = 0; i < 60; i++)
        {
            var at = Within(.2f, ref dice);
            Spindle(mesh, "Drops", at, at + Within(.022f, ref dice), .005f, sides: 3);
        }
        return mesh.Mesh;
    }

    /// <summary>A few that fall together; in other colours and sizes they are splinters or sheets of paper.</summary>
    public static MeshData Leaves(Vector3 colour, float size = 1)
    {
        var (mesh, dice) = (new MeshBuilder(), new Dice(9));
        for (var i = 0; i < 7; i++)
        {
            var (at, along) = (Within(.55f, ref dice), Vector3.Normalize(Within(1, ref dice)) * .075f * size);
            var across = Vector3.Normalize(Vector3.Cross(along, Within(1, ref dice))) * .055f * size;
            mesh.Tint = colour * dice.Between(.8f, 1.3f);
            Sheet(mesh, Matt, at - along, at + across, at + along, at - across);
        }
        return mesh.Mesh;
    }

    /// <summary>Stands on the origin, with its wings folded.</summary>
    public static MeshData Pigeon()
    {
        var mesh = new MeshBuilder { Tint = new Vector3(.55f, .58f, .66f) };
        Spindle(mesh, Matt, new(0, .09f, -.17f), new(0, .18f, .14f), .075f);
        mesh.Tint = new Vector3(.12f, .2f, .22f);
        Spindle(mesh, Matt, new(0, .14f, .06f), new(0, .3f, .14f), .042f);
        Sheet(mesh, Matt, new(-.02f, .11f, -.1f), new(.02f, .11f, -.1f), new(.05f, .08f, -.26f), new(-.05f, .08f, -.26f));
        mesh.Tint = new Vector3(.7f, .3f, .2f);
        Spindle(mesh, Matt, new(0, .265f, .13f), new(0, .25f, .2f), .012f);
        foreach (var x in (float[])[-.025f, .025f])
            mesh.Tube(Matt, new(x, 0, 0), new(x, .09f, 0), .006f, .006f, 4);
        return mesh.Mesh;
    }

    /// <summary>Reaches from the origin along X.</summary>
    public static MeshData Wing()
    {
        var mesh = new MeshBuilder { Tint = new Vector3(.8f, .82f, .88f) };
        Sheet(mesh, Matt, new(0, 0, .07f), new(.18f, 0, .1f), new(.2f, 0, -.07f), new(0, 0, -.08f));
        mesh.Tint = new Vector3(.25f, .26f, .3f);
        Sheet(mesh, Matt, new(.18f, 0, .1f), new(.3f, 0, .04f), new(.38f, 0, -.08f), new(.2f, 0, -.07f));
        return mesh.Mesh;
    }

    public static MeshData Helicopter()
    {
        var mesh = new MeshBuilder { Tint = new Vector3(.75f, .06f, .04f) };
        Spindle(mesh, Metal, new(0, .3f, -2.8f), new(0, -.1f, 2.6f), 1.15f, sides: 12);
        mesh.Tube(Metal, new(0, .4f, -1.8f), new(0, .8f, -7), .42f, .14f);
        Spindle(mesh, "WindowGlass", new(0, .35f, .2f), new(0, 0, 2.75f), .92f, sides: 12);
        mesh.Tint = new Vector3(.9f);
        Spindle(mesh, Metal, new(0, 1.05f, -1.9f), new(0, 1.1f, .8f), .5f);
        Sheet(mesh, Metal, new(0, .2f, -7), new(0, .8f, -6.3f), new(0, 2.2f, -7.2f), new(0, 2.2f, -7.6f));
        Sheet(mesh, Metal, new(-1.1f, .7f, -5.6f), new(-1.1f, .7f, -5.1f), new(1.1f, .7f, -5.1f), new(1.1f, .7f, -5.6f));
        mesh.Tint = new Vector3(.04f);
        mesh.Tube(Metal, new(0, 1.2f, 0), new(0, 1.8f, 0), .12f, .1f);
        foreach (var x in (float[])[-1.05f, 1.05f])
        {
            mesh.Tube(Metal, new(x, -1.45f, -1.5f), new(x, -1.45f, 1.9f), .06f, .06f, 5);
            foreach (var z in (float[])[-.8f, 1])
                mesh.Tube(Metal, new(x, -1.45f, z), new(x * .5f, -.7f, z), .05f, .05f, 5);
        }
        return mesh.Mesh;
    }

    public static MeshData Rotor()
    {
        var mesh = new MeshBuilder { Tint = new Vector3(.03f) };
        Sheet(mesh, Metal, new(-5.4f, 0, -.17f), new(-5.4f, 0, .17f), new(5.4f, 0, .17f), new(5.4f, 0, -.17f));
        Sheet(mesh, Metal, new(-.17f, 0, -5.4f), new(-.17f, 0, 5.4f), new(.17f, 0, 5.4f), new(.17f, 0, -5.4f));
        return mesh.Mesh;
    }

    private static Vector3 Within(float reach, ref Dice dice) => new Vector3(dice.Between(-1, 1), dice.Between(-1, 1), dice.Between(-1, 1)) * reach;

    /// <summary>A face that is seen from both sides.</summary>
    private static void Sheet(MeshBuilder mesh, string material, Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        mesh.Quad(material, a, b, c, d);
        mesh.Quad(material, d, c, b, a);
    }

    /// <summary>An egg between two points.</summary>
    private static void Spindle(MeshBuilder mesh, string material, Vector3 from, Vector3 to, float radius, int sides = 7)
    {
        var rings = Math.Max(2, sides - 2);
        for (var i = 0; i < rings; i++)
        {
            var (near, far) = (MathF.SinCos(i * MathF.PI / rings), MathF.SinCos((i + 1) * MathF.PI / rings));
            mesh.Tube(material, At(near.Cos), At(far.Cos), radius * near.Sin, radius * far.Sin, sides, cap: false);
        }

        Vector3 At(float cosine) => Vector3.Lerp(from, to, (1 - cosine) / 2);
    }
}
