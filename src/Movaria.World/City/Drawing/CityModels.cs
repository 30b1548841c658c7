using Movaria.City.Props;
using Movaria.City.Signs;
using Movaria.Rendering;
using Movaria.Rendering.Gl;
using Movaria.Rendering.Meshes;
using Movaria.Traffic.Drawing;

namespace Movaria.City.Drawing;

/// <summary>A city's meshes, lettering and cars on the graphics card. They are uploaded once and serve every visit until the player goes to another city.</summary>
public sealed class CityModels
{
    /// <summary>How far each level of a tree is seen, in radii. The last is for the plain look alone.</summary>
    private static readonly float[] TreeReach = [6.5f, 22, 33, float.MaxValue];

    /// <summary>Single plants at the edge of a field are seen up to 40 m away.</summary>
    private static readonly float[] CropReach = [6, 12];

    private readonly Dictionary<string, Model> _props = [];
    private readonly Dictionary<PackedModel, Model> _surfaces = [];
    private readonly IEnumerator<float> _upload;
    private readonly Renderer _renderer;
    private readonly GeneratedCity _city;
    private readonly bool _isOnlyUser;
    private readonly Lock _lettering = new();
    private BuffersAhead[] _ahead = [];
    private bool _isRemoved;

    /// <param name="isOnlyUser">No other renderer will want this city: it gives up each mesh that the card has got.</param>
    public CityModels(Renderer renderer, GeneratedCity city, CarFleet fleet, bool isOnlyUser)
    {
        (_renderer, _city, _isOnlyUser, Fleet, _upload) = (renderer, city, isOnlyUser, fleet, UploadAll(renderer, city, isOnlyUser).GetEnumerator());
        fleet.DefineMaterials();
    }

    public CarFleet Fleet { get; }

    public GpuTexture? Lettering { get; private set; }

    /// <summary>One that stands nowhere on the map, such as a train, is uploaded when it is first asked for.</summary>
    public Model PropOf(string name)
    {
        if (_props.TryGetValue(name, out var known))
            return known;

        var mesh = _city.PropModels[name].Mesh;
        var model = _props[name] = _renderer.AddModel(
            mesh,
            name.StartsWith("Tree", StringComparison.Ordinal) ? TreeReach[..(mesh.LevelCount - 1)]
                : CropModels.HasPlants(name) ? CropReach
                : []
        );
        if (_isOnlyUser)
            mesh.DropGeometry();
        return model;
    }

    /// <summary>None for an empty one.</summary>
    public Model? Of(PackedModel surface) => _surfaces.GetValueOrDefault(surface);

    private IEnumerable<string> PlacedProps =>
        _city.Chunks.SelectMany(chunk => chunk.Props).Concat(_city.CountryTrees).Select(prop => prop.Model).Distinct();

    /// <summary>
    /// Most of the upload, in parts for other threads whose contexts share the renderer's. <see cref="Upload"/> must wait for
    /// them, and then has little left to do.
    /// </summary>
    public IReadOnlyList<Action> UploadAhead()
    {
        PackedModel[] models =
        [
            .. _city.Surfaces.Where(surface => !surface.IsEmpty),
            .. Fleet.Models,
            .. PlacedProps.Select(name => _city.PropModels[name].Mesh),
        ];
        // Two copy faster than one; with more they would only wait for each other.
        _ahead = [_renderer.FillAhead(models.Where((_, i) => i % 2 == 0)), _renderer.FillAhead(models.Where((_, i) => i % 2 != 0))];
        return [.. _ahead.Select(part => (Action)part.Fill), LetterAhead];
    }

    /// <summary>Goes on where the upload stands, in pieces of a millisecond or so, and tells the share that is done.</summary>
    public IEnumerable<float> Upload()
    {
        while (!_isRemoved && _upload.MoveNext())
            yield return _upload.Current;
    }

    /// <summary>Frees the card's memory; the city's scene must have ended.</summary>
    public void Remove()
    {
        Array.ForEach(_ahead, part => part.Dispose());
        lock (_lettering)
            _isRemoved = true;
        Fleet.Remove();
        foreach (var model in _props.Values.Concat(_surfaces.Values))
            _renderer.Remove(model);
        _props.Clear();
        _surfaces.Clear();
        Lettering?.Dispose();
        Lettering = null;
    }

    private IEnumerable<float> UploadAll(Renderer renderer, GeneratedCity city, bool isOnlyUser)
    {
        foreach (var car in Fleet.Upload())
        {
            if (isOnlyUser)
            {
                car.Model.DropGeometry();
                car.Driver.DropGeometry();
            }
            yield return 0;
        }

        foreach (string name in PlacedProps)
        {
            yield return 0;
            PropOf(name);
        }

        var surfaces = city.Surfaces.Where(surface => !surface.IsEmpty).ToList();
        foreach (var surface in surfaces)
        {
            yield return _surfaces.Count / (float)surfaces.Count;
            _surfaces[surface] = renderer.AddModel(surface, surface.LevelCount > 1 ? [2.3f] : []);
            if (isOnlyUser)
                surface.DropGeometry();
        }

        yield return 1;
        Lettering ??= CreateLettering();
        if (isOnlyUser)
            city.Signs.DropPixels();
        yield return 1;
        renderer.MakeRoomForShadows();
    }

    private GpuTexture CreateLettering() =>
        _city.Signs.Packed is { } packed
            ? _renderer.CreateTexture(packed)
            : _renderer.CreateTexture(SignAtlas.Size, SignAtlas.Size, _city.Signs.Pixels);

    private void LetterAhead()
    {
        lock (_lettering)
            if (!_isRemoved)
                Lettering ??= CreateLettering();
    }
}
