using Movaria.Cars.Design;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Economy;
using Movaria.Game.Startup;
using Movaria.People.Animation.Acts;
using Movaria.People.Figure;

namespace Movaria.Game.Tests.Characters;

public sealed class CharacterContentTests
{
    [Fact]
    public void All_that_a_character_can_wear_or_do_has_a_name_a_price_and_a_movement()
    {
        using var game = GameSetup.Create();
        var characters = game.Get<OutfitDataDatasheet>().OutfitDataList;
        var outfits = characters.SelectMany(character => character.Outfits).ToList();
        var emotes = game.Get<Assets>().Get<AnimationList>(AnimationList.Address).Animations;
        var given = characters.SelectMany(character => character.Categories).Select(category => category.DefaultOutfit ?? "");
        string[] keys = [.. outfits.Select(outfit => outfit.TextKey), .. emotes.Select(emote => emote.TextKey)];
        string[] forSale =
        [
            .. outfits.Select(outfit => outfit.Name).Except(given),
            .. emotes.Where(emote => !emote.IsFree).Select(emote => emote.TriggerName),
        ];

        Assert.All(keys, key => Assert.True(game.Get<Strings>().Has(key), key));
        Assert.Equal(outfits.Count, outfits.Select(outfit => outfit.Name).Distinct().Count());
        Assert.Equal(
            forSale.Order(),
            PriceList.ReadAll(game.Get<Assets>()).Where(price => price.ItemCategory == ItemCategory.Character).Select(price => price.Id).Order()
        );
        Assert.Subset(
            new Repertoire(new BodyPlan(new BodyShape(BodyType.Male)).Skeleton).Names.ToHashSet(),
            emotes.Select(emote => emote.TriggerName).ToHashSet()
        );
        // Skins, and only they, are known by their name.
        Assert.All(outfits, outfit => Assert.Equal(outfit.Category == OutfitCategory.Skin, outfit.Name.Contains("Skin")));
    }

    [Fact]
    public void Every_special_car_comes_with_a_driver_who_fits_under_its_roof()
    {
        using var game = GameSetup.Create();
        var drivers = game.Get<CharacterSpawnableReferences>();
        var special = game.Get<CarDesigns>().All.Where(car => car.Special);

        Assert.All(special, car => Assert.NotEmpty(drivers.GetCharacterBySpecialCarName(car.Id)));
        // Also whoever buys a body kit for it.
        Assert.Equal("Race_Driver", drivers.GetCharacterBySpecialCarName($"stallard-68{CarsManager.BODY_KIT_PREFIX}1"));
        Assert.All(game.Get<OutfitDataDatasheet>().OutfitDataList, character => Assert.InRange(character.Figure.Height, 1.5f, 1.72f));
    }
}
