/*
 * Builds ids for custom cars and their liveries, made unique by a fresh GUID where none is given.
 */
namespace Movaria.Game.Cars.Ownership;

public static class CustomCarInstanceIdGenerator
{
    /// <summary>
    /// For "shop" and "my car" this gives "shop-my-car-" and 32 hex digits. Only the car id is
    /// sanitized; the source goes in as it is.
    /// </summary>
    public static string NewInstanceId(string? source, string? baseCarId) =>
        $"{FirstNonEmpty(source, "owned-instance")}-{Sanitize(baseCarId)}-{Guid.NewGuid():N}";

    public static string NewLiveryProjectId(string? instanceId) => $"livery-{FirstNonEmpty(instanceId, $"{Guid.NewGuid():N}")}";

    public static string Sanitize(string? raw) =>
        string.IsNullOrEmpty(raw) ? "car" : string.Concat(raw.Select(letter => char.IsLetterOrDigit(letter) || letter == '_' ? letter : '-'));

    /// <summary>Null if all are empty.</summary>
    public static string? FirstNonEmpty(params ReadOnlySpan<string?> values)
    {
        foreach (string? value in values)
        {
            if (!string.IsNullOrEmpty(value))
                return value;
        }

        return null;
    }
}
