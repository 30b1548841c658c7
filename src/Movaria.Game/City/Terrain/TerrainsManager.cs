namespace Movaria.Game.City.Terrain;

/// <summary>
/// Loads the tiles of the land: all at once, or on the lowest quality only those near the player. Its owner calls
/// <see cref="Update"/> once a frame.
/// </summary>
public sealed class TerrainsManager(Assets assets, Clock time, Log log)
{
    /// <summary>The player moves 20 m between two looks at the list.</summary>
    public const float TRESHOLD_SQR = 400;

    /// <summary>Seconds that a tile stays at least, so that driving to and fro doesn't load it again and again.</summary>
    public const float TERRAIN_LIFETIME_TRESHOLD = 15;

    /// <summary>A map whose scene brings its own land.</summary>
    private const string Rome = "Rome";

    private readonly Dictionary<TerrainAsset, (AssetHandle<TerrainTile> Handle, double SpawnedTime)> _handles = [];
    private SceneTerrains? _sceneTerrains;
    private Transform? _player;
    private Vector3 _lastUpdatePosition = new(float.PositiveInfinity);
    private float _spawnTreshold,
        _despawnTreshold;
    private bool _allLoaded,
        _inRome;

    /// <param name="quality">0 is the lowest.</param>
    public void Initialize(string scene, Transform player, SceneTerrains sceneTerrains, int quality)
    {
        _inRome = scene == Rome;
        if (_inRome)
            return;

        (_player, _sceneTerrains, _allLoaded) = (player, sceneTerrains, quality != 0);
        ComputeSpawnDespawnTresholds(quality);
        if (!_allLoaded)
            SpawnInitialTerrain();
        else
            foreach (var tile in sceneTerrains.TerrainAssets)
                Spawn(tile);
    }

    public void ComputeSpawnDespawnTresholds(int quality)
    {
        float radius = 475 + 50 * Math.Clamp(quality, 0, 2);
        (_spawnTreshold, _despawnTreshold) = (Square(radius), Square(radius + (quality <= 1 ? 50 : 100)));

        static float Square(float metres) => metres * metres;
    }

    /// <summary>Loads what lies around the place of the last look; none before the first.</summary>
    public void SpawnInitialTerrain()
    {
        if (_inRome || _sceneTerrains is null)
            return;
        foreach (var tile in _sceneTerrains.TerrainAssets)
            if (DistanceSquared(tile) <= _spawnTreshold)
                Spawn(tile);
    }

    public void Update()
    {
        if (_allLoaded || _inRome || _player is null || _sceneTerrains is null)
            return;
        if (Vector3.DistanceSquared(_player.Position, _lastUpdatePosition) < TRESHOLD_SQR)
            return;

        _lastUpdatePosition = _player.Position;
        for (int i = 0; i < _sceneTerrains.TerrainAssets.Count; i++)
        {
            var tile = _sceneTerrains.TerrainAssets[i];
            float distance = DistanceSquared(tile);
            if (!_handles.TryGetValue(tile, out var loaded))
            {
                if (distance <= _spawnTreshold)
                    Spawn(tile);
            }
            else if (distance >= _despawnTreshold && time.Now - loaded.SpawnedTime >= TERRAIN_LIFETIME_TRESHOLD)
            {
                _handles.Remove(tile);
                loaded.Handle.Dispose();
            }
        }
    }

    /// <summary>Gives all tiles back and forgets the map.</summary>
    public void ClearData()
    {
        foreach (var (handle, _) in _handles.Values)
            handle.Dispose();
        _handles.Clear();
        (_player, _sceneTerrains, _lastUpdatePosition) = (null, null, new(float.PositiveInfinity));
    }

    private void Spawn(TerrainAsset tile)
    {
        if (_handles.ContainsKey(tile))
            return;
        var handle = assets.Load<TerrainTile>(tile.Reference);
        _handles[tile] = (handle, time.Now);
        TerrainLoaded(tile, handle).Forget();
    }

    /// <summary>A tile that failed is forgotten, so that the next look tries again.</summary>
    private async Task TerrainLoaded(TerrainAsset tile, AssetHandle<TerrainTile> handle)
    {
        await handle;
        if (handle.Status != AssetStatus.Failed)
            return;
        log.Error("Failed to load the terrain! " + handle.Error?.Message);
        if (_handles.TryGetValue(tile, out var loaded) && loaded.Handle == handle)
            _handles.Remove(tile);
        handle.Dispose();
    }

    private float DistanceSquared(TerrainAsset tile)
    {
        var outside = Vector3.Max(Vector3.Abs(_lastUpdatePosition - tile.Bounds.Center) - tile.Bounds.Extents, Vector3.Zero);
        return outside.LengthSquared();
    }
}
