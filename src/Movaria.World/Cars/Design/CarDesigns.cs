using System.Text.Json;
using System.Text.Json.Nodes;
using Movaria.Engine.Content;
using Movaria.Engine.Files;

namespace Movaria.Cars.Design;

/// <summary>
/// The designs of all cars. A file states only what differs from its "base": a list such as ["coupe", "velarro"],
/// merged in that order. Bodies give the proportions, makes the face, so a new model takes a few lines.
/// Make it on the main thread; ask it on any. The first to ask does the merging. A damaged car is left out.
/// </summary>
public sealed class CarDesigns
{
    private const string Models = "cars/models";
    private const int MostBases = 8;

    private readonly Assets _assets;
    private readonly Dictionary<string, (string Address, JsonObject Json)> _files = [];
    private readonly Lazy<OrderedDictionary<string, CarDesign>> _designs;

    public CarDesigns(Assets assets)
    {
        _assets = assets;
        foreach (string address in ((string[])["cars/bodies", "cars/makes", Models]).SelectMany(assets.AddressesIn))
            OrLeaveOut(address, () => ReadFile(address));
        _designs = new(MakeAll);
    }

    /// <summary>In the order of their ids.</summary>
    public IReadOnlyList<CarDesign> All => _designs.Value.Values;

    public CarDesign Get(string id) => _designs.Value.GetValueOrDefault(id) ?? throw new KeyNotFoundException($"There is no {Models}/{id}.json.");

    private static void Merge(JsonObject target, JsonObject changes)
    {
        foreach (var (key, value) in changes)
        {
            if (value is JsonObject inner && target[key] is JsonObject known)
                Merge(known, inner);
            else
                target[key] = value?.DeepClone();
        }
    }

    // A kit names only the parts it brings; the others stay as the car has them.
    private static void CompleteKits(JsonObject car)
    {
        foreach (var kit in (car["kits"] as JsonArray ?? []).OfType<JsonObject>())
        {
            var parts = car["parts"]?.DeepClone() as JsonObject ?? [];
            Merge(parts, kit["parts"] as JsonObject ?? []);
            kit["parts"] = parts;
        }
    }

    private void ReadFile(string address)
    {
        string name = Path.GetFileName(address);
        if (!_files.TryAdd(name, (address, _assets.Read<JsonObject>(address))))
            throw new InvalidDataException($"{address}.json has the same name as {_files[name].Address}.json.");
    }

    private OrderedDictionary<string, CarDesign> MakeAll()
    {
        var designs = new OrderedDictionary<string, CarDesign>();
        foreach (string address in _assets.AddressesIn(Models).Where(address => !_assets.LeftOut.ContainsKey(address)))
        {
            string id = Path.GetFileName(address);
            OrLeaveOut(address, () => designs.Add(id, Read(id)));
        }

        return designs;
    }

    private void OrLeaveOut(string address, Action read)
    {
        try
        {
            read();
        }
        catch (Exception fault)
        {
            // Whatever is wrong with one file, the other cars are sound.
            _assets.LeaveOut(address, fault);
        }
    }

    private CarDesign Read(string id)
    {
        var json = new JsonObject();
        MergeWithBases(json, id, depth: 0);
        json.Remove("base");
        CompleteKits(json);
        try
        {
            var car = (CarDesign)Json.Read(json, typeof(CarDesign)) with { Id = id };
            return DesignCheck.FaultOf(car) is { } fault ? throw new InvalidDataException($"{Models}/{id}.json or one of its bases, {fault}") : car;
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"{Models}/{id}.json or one of its bases, entry {error.Path}: {error.Message}", error);
        }
    }

    private void MergeWithBases(JsonObject target, string name, int depth)
    {
        var (address, own) = _files[name];
        if (depth > MostBases)
            throw new InvalidDataException($"{address}.json, entry $.base: it is based on itself.");

        JsonNode?[] bases = own["base"] switch
        {
            JsonArray several => [.. several],
            { } one => [one],
            null => [],
        };
        foreach (string baseName in bases.Select(entry => $"{entry}"))
        {
            if (!_files.ContainsKey(baseName))
                throw new InvalidDataException($"{address}.json, entry $.base: there is no body, make or model \"{baseName}\".");
            MergeWithBases(target, baseName, depth + 1);
        }

        Merge(target, own);
    }
}
