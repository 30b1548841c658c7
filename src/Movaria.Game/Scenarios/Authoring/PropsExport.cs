/*
 * Groups the props of the loaded city map by model and writes where they stand to a JSON file. The
 * tool is offered only while a city map exists. Run starts Save, which gathers and writes the data
 * in the background and then logs the totals. GameData.Of leaves out cars and splits each prop's
 * home matrix into position, rotation and scale, which the two structs round on construction and
 * can turn back into engine types.
 */
using Movaria.Game.City;
using Movaria.Game.Developer;

namespace Movaria.Game.Scenarios.Authoring;

/// <summary>Writes down where each lamp, tree and bench of the map stands, for modelling programs.</summary>
internal sealed class PropsExport() : DeveloperTool("Save the map's props")
{
    public override bool IsOffered => CityMap.InstanceOrNull is not null;

    public static string FileOf(string map) => $"DynamicObjects/{map}.json";

    public override void Run() => Save(GameHost.Current, CityMap.Instance).Forget();

    private static async Task Save(GameHost game, CityMap map)
    {
        // The scene's name makes the file name, so exporting the same map again writes to the same
        // name.
        string name = FileOf(map.Object.Scene.Name);
        var data = await game.Dispatcher.InBackground(() =>
        {
            var data = GameData.Of(map);
            game.Get<PlayerFiles>().WriteJson(name, data);
            return data;
        });
        game.Log.Info($"{data.Count} props of {data.Data.Length} kinds saved as {name}");
    }
}

/// <summary>The props of a map by kind.</summary>
public sealed record GameData(SerializedDynamicObject[] Data)
{
    public int Count => Data.Sum(kind => kind.PositionsAndRotations.Length);

    /// <summary>
    /// A kind counts as dynamic only if its model has a shape with a mass above 0; a missing shape
    /// fails the pattern too.
    /// </summary>
    public static GameData Of(CityMap map) =>
        new([
            .. map
                .Scene.Props.Where(prop => !prop.IsCar)
                .GroupBy(prop => prop.Model)
                .Select(kind => new SerializedDynamicObject(
                    kind.Key,
                    map.Generated.PropModels[kind.Key].Shape is { Mass: > 0 },
                    [.. kind.Select(prop => PosRotAndScale.Of(prop.Home))]
                )),
        ]);
}

/// <param name="Dynamic">A car can push it over.</param>
public sealed record SerializedDynamicObject(string AddressablePath, bool Dynamic, PosRotAndScale[] PositionsAndRotations);

public sealed record PosRotAndScale(SerializablePosition3 Position, SerializableQuaternion Rotation, SerializablePosition3 Scale)
{
    public static PosRotAndScale Of(Matrix4x4 place)
    {
        Matrix4x4.Decompose(place, out var scale, out var rotation, out var position);
        return new(new(position), new(rotation), new(scale));
    }
}

/// <summary>To the millimetre: more would double the file.</summary>
public readonly record struct SerializablePosition3(float x, float y, float z)
{
    public SerializablePosition3(Vector3 exact)
        : this(MathF.Round(exact.X, 3), MathF.Round(exact.Y, 3), MathF.Round(exact.Z, 3)) { }

    public Vector3 AsVector3() => new(x, y, z);
}

public readonly record struct SerializableQuaternion(float x, float y, float z, float w)
{
    public SerializableQuaternion(Quaternion exact)
        : this(MathF.Round(exact.X, 3), MathF.Round(exact.Y, 3), MathF.Round(exact.Z, 3), MathF.Round(exact.W, 3)) { }

    /// <summary>
    /// Rounding leaves the length slightly off 1: two parts of 0.707 give about 0.99985. A rotation
    /// needs unit length, so it is restored here.
    /// </summary>
    public Quaternion AsQuaternion() => Quaternion.Normalize(new(x, y, z, w));
}
