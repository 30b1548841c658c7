using Movaria.Game.Characters.Catalogue;

namespace Movaria.Game.Characters;

// The catalogue by number, for scenes that go through all there is.
public sealed partial class OutfitController
{
    public int NumOutfitModels => Character.Outfits.Count;

    public int NumOutfitCategoryModels => Character.Categories.Count;

    /// <summary>None, and a line in the log, for a number that doesn't exist.</summary>
    public OutfitDatasheet? GetOutfitModel(int outfitModelIndex) =>
        ModelAt(Character.Outfits, outfitModelIndex, "No Outfits Models", "Wrong outfitModelIndex");

    /// <inheritdoc cref="GetOutfitModel"/>
    public OutfitCategoryDatasheet? GetOutfitCategoryModel(int outfitCategoryModelIndex) =>
        ModelAt(Character.Categories, outfitCategoryModelIndex, "No Outfit Cateory Models", "Wrong outfitCategoryModelIndex");

    private T? ModelAt<T>(List<T> models, int index, string noModels, string wrongIndex)
        where T : class
    {
        if (index >= 0 && index < models.Count)
            return models[index];
        Log.Error(models.Count == 0 ? noModels : wrongIndex);
        return null;
    }
}
