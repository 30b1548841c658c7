using System.Security.Cryptography;
using System.Text;
using Movaria.Game.Livery.Layers;
using SkiaSharp;

namespace Movaria.Game.Livery.Moderation;

/// <summary>A livery as a moderator sees it. Fingerprints are SHA-256 in small hexadecimal digits.</summary>
/// <param name="LiveryFingerprint">Of its text.</param>
/// <param name="PreviewPngBytes">Null for a livery without layers.</param>
public sealed record LiveryModerationSnapshot(string LiveryKey, string LiveryFingerprint, byte[]? PreviewPngBytes)
{
    public string? RenderFingerprint { get; } = PreviewPngBytes is null ? null : Fingerprint(PreviewPngBytes);

    public bool IsEmpty => PreviewPngBytes is null;

    public static string Fingerprint(string text) => Fingerprint(Encoding.UTF8.GetBytes(text));

    public static string Fingerprint(byte[] bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes));
}

/// <summary>
/// Takes the pictures when they are asked for, beside the game, and keeps the last of each livery: the same text always
/// shows the same picture.
/// </summary>
public sealed class LiveryModerationSnapshotStore(LiveryPersistence files, LayerReader reader, Dispatcher dispatcher)
{
    /// <summary>On every machine, so that moderators see all liveries alike.</summary>
    private const int ModerationSnapshotSize = 1024;

    private readonly Dictionary<string, LiveryModerationSnapshot> _snapshots = [];

    /// <summary>Of the stored livery that the car wears; null if it wears none.</summary>
    public async Task<LiveryModerationSnapshot?> Take(LiveryTarget car)
    {
        if (car.GetResolvedPersistentProjectId() is not { } key)
            return null;

        var map = car.Map;
        var known = _snapshots.GetValueOrDefault(key);
        var snapshot = await dispatcher.InBackground(() =>
        {
            if (!files.TryLoadJson(key, out string? json) || string.IsNullOrWhiteSpace(json))
                return null;
            string fingerprint = LiveryModerationSnapshot.Fingerprint(json);
            if (known?.LiveryFingerprint == fingerprint)
                return known;
            // A car wears no livery that can't be read: nobody gets to see it.
            reader.Read(json, out var layers, "LiveryModerationService: Failed to inspect livery JSON for empty-state detection");
            if (layers.Count == 0)
                return new LiveryModerationSnapshot(key, fingerprint, null);
            using var sheet = LiveryBaker.Draw(layers, map, ModerationSnapshotSize);
            using var png = sheet.Encode(SKEncodedImageFormat.Png, 100);
            return new LiveryModerationSnapshot(key, fingerprint, png.ToArray());
        });
        if (snapshot is not null)
            _snapshots[key] = snapshot;
        return snapshot;
    }

    /// <summary>Forgets one livery's picture.</summary>
    public void Clear(string liveryKey) => _snapshots.Remove(liveryKey);
}
