using Movaria.Game.Looks.Catalogue;

namespace Movaria.Game.Tests.Looks;

public sealed class CarCustomizationsCatalogueTests
{
    [Fact]
    public void Pieces_sit_where_the_list_says_and_the_list_learns_where_they_were_moved()
    {
        using var game = new GameHost();
        var errors = new List<string>();
        game.Log.Written += entry => errors.Add(entry.Message);
        var assets = game.Get<Assets>();
        assets.Add<Template>("pieces/box", piece => piece.Add(new CarCustomizationObject { CustomizationId = "roof box" }));
        assets.Add<Template>("pieces/stone", _ => { });
        var catalogue = game.World.Create("Car").Add(new CarCustomizationsCatalogue());
        var box = Entry("roof box", "pieces/box");
        catalogue.Add(box);
        catalogue.Add(Entry("roof box", "pieces/box"));
        catalogue.Add(Entry("stone", "pieces/stone"));
        catalogue.Add(Entry("nothing", "pieces/nothing"));
        Assert.Equal(3, catalogue.Customizations.Count);
        Assert.True(box.IsMatch("box roof") && box.IsMatch("") && !box.IsMatch("roof rack"));

        foreach (var entry in catalogue.Customizations.Append(box))
            entry.Load();
        var placed = Assert.Single(game.World.FindAll<CarCustomizationObject>()).Transform;
        Assert.Equal((box.Position, box.Scale), (placed.LocalPosition, placed.LocalScale));
        Assert.Equal(2, errors.Count);

        placed.LocalPosition = Vector3.UnitZ;
        catalogue.UpdateLoadedEntries();
        Assert.Equal(Vector3.UnitZ, Assert.Single(catalogue.GetCustomizations("roof box")).Position);
        Assert.True(box.IsLoaded());
        box.Unload();
        Assert.False(box.IsLoaded());
        Assert.Empty(game.World.FindAll<CarCustomizationObject>());

        catalogue.Remove(catalogue.Customizations[^1]);
        Assert.Equal(["roof box", "stone"], catalogue.Customizations.Select(entry => entry.Id));
        box.Load();
        catalogue.RemoveElement(box);
        Assert.Equal((1, false), (game.World.FindAll<CarCustomizationObject>().Count(), box.IsLoaded()));
        catalogue.ClearData();
        Assert.Empty(catalogue.Customizations);

        CarCustomizationEntry Entry(string id, string address) =>
            new(catalogue)
            {
                Id = id,
                AssetEntry = address,
                Position = Vector3.UnitY,
                Scale = new(2),
            };
    }
}
