using System.Globalization;
using Movaria.Game.Economy;
using Movaria.Game.Livery.Layers;

namespace Movaria.Game.LiveryStudio.Editing;

/// <summary>What a layer costs: each decal has a price of its own, and all texts share one.</summary>
public static class LiveryPricing
{
    public const string TextLayerPriceId = "Text Layer";

    public static string? GetLayerPriceId(DecalLayer? layer) => layer?.IsTextLayer == true ? TextLayerPriceId : layer?.Sprite?.Name;

    /// <summary>0 for what has no price.</summary>
    public static float GetDecalPrice(string? priceId) => GameEconomyManager.InstanceOrNull?.GetPriceData(priceId).Price ?? 0;

    /// <summary>Empty for what is free.</summary>
    public static string FormatTextLayerPriceLabel(float price) => price <= 0 ? "" : ((int)price).ToString(CultureInfo.InvariantCulture);
}
