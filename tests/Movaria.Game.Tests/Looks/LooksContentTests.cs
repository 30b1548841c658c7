using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Game.Economy;
using Movaria.Game.Looks;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.Looks.Customize.Lists;
using Movaria.Game.Looks.Customize.States;
using Movaria.Game.Looks.Paint;
using Movaria.Game.Looks.Parts;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Looks;

public sealed class LooksContentTests
{
    private readonly IReadOnlyList<CarPartData> _parts = new CarPartRespository().GetAllParts();

    [Fact]
    public void All_that_is_on_sale_has_a_price_and_a_name_and_every_price_has_its_goods()
    {
        using var game = GameSetup.Create();
        var surfaces = PaintSurfaces.Of(new CarDesign { TwoTone = "roof" });
        string[] anchors = [.. surfaces.Select(surface => surface.Anchor), .. PartKind.All.Select(kind => kind.AnchorId)];
        string[] keys =
        [
            .. _parts.Select(part => part.PartName),
            .. anchors.Select(CustomizationAnchorsDisplayData.NameKeyOf),
            .. surfaces.SelectMany(surface => surface.FloatProperties).Select(property => property.Keyword.DisplayName),
        ];
        string[] goods = [.. _parts.Select(part => part.Id), .. surfaces.Select(surface => surface.Anchor), LicensePlateState.LICENSE_PLATE_ITEM_ID];
        var prices = PriceList
            .ReadAll(game.Get<Assets>())
            .Where(price => price.ItemSubCategory is ItemSubcategory.ExteriorCustomization or ItemSubcategory.InteriorCustomization)
            .ToList();

        Assert.All(keys, key => Assert.True(game.Get<Strings>().Has(key)));
        Assert.Equal(goods.Order(), prices.Select(price => price.Id).Order());
        Assert.All(prices, price => Assert.Equal(price.Id.EndsWith("_Stock"), price.Price == 0));
    }

    [Fact]
    public void Parts_are_found_by_where_they_belong()
    {
        var parts = new CarPartRespository();
        Assert.Equal(_parts.Count, Enum.GetValues<CarPartType>().Sum(type => parts.GetAllPartsByType(type).Count()));
        Assert.Contains(parts.GetAllPartsByAnchorIdAndType(AnchorNames.SPOILER_ANCHOR, CarPartType.Exterior), part => part.Id == "Spoiler_gt");
        Assert.Empty(parts.GetAllPartsByAnchorIdAndType(AnchorNames.SPOILER_ANCHOR, CarPartType.Interior));
        Assert.True(AnchorNames.IsBodyKitCompatible(AnchorNames.RIM_ANCHOR) && !AnchorNames.IsBodyKitCompatible(AnchorNames.SPOILER_ANCHOR));
    }

    [Fact]
    public void Every_car_has_the_materials_of_all_surfaces()
    {
        using var game = GameSetup.Create();
        string[] painted = ["BodyPaint", "Rim", "Glass", "DayLight", "CabinLight", "ButtonLight", "Plate"];
        var faults = game.Get<CarDesigns>()
            .All.AsParallel()
            .SelectMany(car =>
            {
                var materials = new Workshop(car).Model.Assemble().SubMeshes.Where(part => part.Indices.Count > 0).Select(part => part.Material);
                string[] missing =
                [
                    .. painted.Except(materials),
                    .. materials.Contains("PaintSecond") == car.HasSecondColour ? [] : (string[])["a second colour or its paint"],
                ];
                return missing.Select(what => $"{car.Id} lacks {what}");
            });

        Assert.Empty(faults.ToList());
    }

    [Fact]
    public void Every_part_suits_a_car_and_has_an_icon_like_no_other()
    {
        using var game = GameSetup.Create();
        var cars = game.Get<CarDesigns>().All;
        var unseen = _parts.Where(part => !part.IsStock).ToHashSet();
        while (unseen.Count > 0)
        {
            var car = cars.MaxBy(car => unseen.Count(part => part.Suits(car)))!;
            var workshop = new Workshop(car);
            var suiting = unseen.Where(part => part.Suits(car)).ToList();
            Assert.True(suiting.Count > 0, $"{unseen.First().Id} suits no car");
            foreach (var parts in suiting.GroupBy(part => part.AnchorId))
            {
                var alike = PartSketches
                    .OfParts(workshop, car.Parts, [.. parts])
                    .GroupBy(icon => Convert.ToBase64String(icon.Value.PeekPixels().GetPixelSpan()), icon => icon.Key);
                Assert.All(alike, ids => Assert.Single(ids));
            }

            unseen.ExceptWith(suiting);
        }
    }

    [Fact]
    public void Every_category_opens_on_small_open_and_heavy_cars()
    {
        using var game = new CustomizeGame();
        var cars = game.Game.Host.Get<CarDesigns>().All;
        foreach (
            var car in cars.Where(car => car.Starter || car.Side.Open || !car.Side.Cabin)
                .DistinctBy(car => (car.Side.Open, car.Side.Cabin ? "" : car.Category))
        )
        {
            game.Show(car.Id);
            foreach (string tab in (string[])[AnchorNames.INTERIOR_ANCHOR, AnchorNames.EXTERIOR_ANCHOR])
            {
                game.Press(tab);
                var view = game.Find<Element>(nameof(CustomizeScreen)).Children[0].Children.OfType<CustomizeView>().Single();
                foreach (var category in view.Categories.Children.Cast<CarPartButton>())
                {
                    category.Click();
                    Assert.True(category.IsSelected && view.Parts.Children.Count == 1 && game.Offer is null, $"{car.Id}: {category.AnchorId}");
                }
            }
        }

        Assert.Empty(game.Game.Complaints);
    }
}
