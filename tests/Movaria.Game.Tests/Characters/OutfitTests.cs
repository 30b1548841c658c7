using Movaria.Game.Cameras.Rig;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Characters.Demo;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Modelling;

namespace Movaria.Game.Tests.Characters;

public sealed class OutfitTests : IDisposable
{
    private readonly GameHost _game = GameSetup.Create();
    private readonly CharacterBuilder _driver;

    public OutfitTests()
    {
        _driver = _game.World.Create("Driver").Add(new CharacterBuilder());
        _driver.TryInitialize(isInGarage: true);
        _game.StepUntil(() => _driver.IsSpawnComplete);
    }

    private CharacterCustomizeManager Customization => _game.Get<CharacterCustomizeManager>();

    private Dictionary<string, CustomizeData.MaterialData> Saved => Customization.GetCustomizeDictionary("Male");

    private OutfitController Outfits => _driver.OutfitController;

    private string Top => Outfits.WornIn(OutfitCategory.Top)!.Value.Outfit.Name;

    [Fact]
    public void What_is_tried_on_is_never_part_of_the_saved_look()
    {
        string[] before = [.. Saved.Keys];
        _game.Finish(Outfits.AddTemporaryOutfitToCharacterAsync(Outfit("Male_Top_Tee")));
        _game.Finish(Outfits.AddTemporaryOutfitToCharacterAsync(Outfit("Male_Top_Polo")));
        Publish(Topics.Customization.CHARACTER_OUTFIT_CATEGORY, OutfitCategory.Top);
        Publish(Topics.Customization.CHARACTER_MATERIAL_ID, "_R_Color");
        Publish(Topics.Customization.PICKER_COLOR_CHANGED_CHARACTER, SkiaSharp.SKColors.Red);

        Assert.Equal("Male_Top_Polo", Top);
        Assert.Equal(before, Saved.Keys);
        Assert.NotEqual(StoredColor.Of(SkiaSharp.SKColors.Red), Saved["Male_Top_Hoodie"]._R_Color);

        _game.Finish(Outfits.ResetToDefaultOutfitsAsync());
        Assert.Equal("Male_Top_Hoodie", Top);
    }

    [Fact]
    public void What_is_put_on_for_good_replaces_its_like_and_takes_over_its_colours()
    {
        var worn = Saved["Male_Top_Hoodie"]._R_Color;
        // Two clicks in one frame, faster than any clothes are made.
        Outfits.AddTemporaryOutfitToCharacterAsync(Outfit("Male_Top_Tee")).Forget();
        _game.Finish(Outfits.AddOutfitToCharacter(Outfit("Male_Top_Shirt")));

        Assert.Equal("Male_Top_Shirt", Top);
        Assert.DoesNotContain("Male_Top_Hoodie", Saved.Keys);
        Assert.Equal(worn, Saved["Male_Top_Shirt"]._R_Color);
        Assert.False(Outfits.IsTryingOn);
    }

    [Fact]
    public void What_belongs_to_an_outfit_is_seen_only_with_it()
    {
        var outfits = Outfits.Character.Outfits;
        int tee = outfits.FindIndex(outfit => outfit.Name == "Male_Top_Tee");
        outfits[tee] = outfits[tee] with { RendererObjectNames = ["Badge"] };
        var mesh = new MeshBuilder();
        mesh.Box("PaintedMetal", Vector3.Zero, Vector3.One);
        var badge = _driver.Object.AddChild("Badge").Add(new MeshView { Mesh = mesh.Mesh });

        _game.Finish(Outfits.AddTemporaryOutfitToCharacterAsync(Outfit("Male_Top_Polo")));
        Assert.False(badge.Enabled);
        _game.Finish(Outfits.AddTemporaryOutfitToCharacterAsync(outfits[tee]));
        Assert.True(badge.Enabled);
    }

    [Fact]
    public void A_look_from_a_damaged_or_later_game_still_dresses_everybody()
    {
        Customization.SetSaveData(
            new CustomizeData
            {
                CharacterName = "Nobody",
                OutfitPieces =
                {
                    ["Male"] = new() { ["Male_Top_Cape"] = new() },
                    ["Female"] = new() { ["Female_Top_Tee"] = null! },
                },
            }
        );

        Assert.Equal("Male", Customization.GetCurrentCharactersCustomization().CharacterName);
        Assert.All(_game.Get<OutfitDataDatasheet>().OutfitDataList, who => Assert.NotEmpty(Customization.GetCustomizeDictionary(who.CharacterName)));
        Assert.Contains("Male_Top_Cape", Saved.Keys);
        Assert.DoesNotContain(null, Customization.GetCustomizeDictionary("Female").Values);
    }

    [Fact]
    public void Whoever_begins_anew_owns_the_first_clothes_again()
    {
        var saves = _game.Get<PersistentDataManager>();
        Assert.True(saves.DeleteAllData());

        Assert.Superset(Saved.Keys.ToHashSet(), saves.GetData<InventoryData>().CharacterParts);
    }

    [Fact]
    public void Only_one_character_stands_in_the_garage_and_a_change_is_told_two_frames_later()
    {
        var other = _game.World.Create("Maya").Add(new CharacterBuilder { CharacterName = "Female" });
        other.TryInitialize(isInGarage: true);
        int told = 0;
        _game.Get<Messenger>().Subscribe(Topics.CharacterGarageAnimation.NEW_CHARACTER_LOADED, () => told++);

        Assert.False(Customization.ActivateCharacterByName("Male"));
        Assert.True(Customization.ActivateCharacterByName("Female"));
        Assert.Equal(0, told);
        _game.StepUntil(() => told == 1);
        Assert.False(_driver.Object.Active);
        Assert.Equal(other.OutfitController, Customization.GetActiveOutfitController());
        Assert.Same(Customization.GetCustomizeDictionary("Female"), Customization.GetActiveOutfitData());
    }

    [Fact]
    public void Outside_the_garage_he_is_dressed_when_he_is_asked_and_once_only()
    {
        var walker = _game.World.Create("Walker").Add(new CharacterBuilder());
        walker.TryInitialize();
        _game.StepFor(0.5f);
        Assert.False(walker.IsSpawnComplete);

        walker.OnSpawnedLocal();
        walker.InitializeOutfitController(new() { ["Male_Top_Tee"] = new() });
        Assert.True(_game.StepUntil(() => walker.IsSpawnComplete));
        Assert.Equal("Male_Top_Hoodie", walker.OutfitController.WornIn(OutfitCategory.Top)!.Value.Outfit.Name);
    }

    [Fact]
    public void Bystanders_never_come_twice_and_a_place_without_one_is_named()
    {
        SceneObject[] places = [_game.World.Create("A"), _game.World.Create("B"), _game.World.Create("C")];
        var errors = new List<string>();
        _game.Log.Written += entry => errors.Add(entry.Message);
        _game
            .World.Create("Scene")
            .Add(
                new ScenarioCharactersSpawner
                {
                    SpawnSlots = [.. places.Select(place => new ScenarioCharactersSpawner.SpawnSlot(place, ["Male", "Female"]))],
                }
            );
        _game.Step(0.02f);

        Assert.Equal(["Female", "Male"], places.SelectMany(place => place.Children).Select(child => child.Name).Order());
        Assert.Contains("There are no available characters for C", errors);
    }

    [Fact]
    public void A_hidden_outfit_is_discovered_once()
    {
        var hidden = new OutfitDatasheet("Male_Top_Secret", OutfitCategory.Top) { IsInvisible = true, IsLocked = true };
        var (first, later) = (_game.World.Create("First"), _game.World.Create("Later"));
        first.Add(new DiscoverOutfit { Outfit = hidden }).Press();
        later.Add(new DiscoverOutfit { Outfit = hidden });
        _game.Step(0.02f);

        Assert.Equal((true, false), (Outfits.IsVisible(hidden), Outfits.IsUnlocked(hidden)));
        Assert.Equal((false, false), (first.Active, later.Active));
    }

    [Fact]
    public void A_scene_with_a_character_turns_its_camera_to_the_place_for_it()
    {
        var camera = _game.World.Create("Eye").Add(new VirtualCamera());
        _game.World.Create("Somebody").Add(new CharacterSpawning { Type = CharacterSpawning.SpawnType.FEMALE, CameraName = "Eye" });
        Assert.Null(camera.LookAt);

        var place = _game.World.Create("Camera Track Pos");
        _game.World.Create("Nobody").Add(new CharacterSpawning { CameraName = "Eye" });
        Assert.Null(camera.LookAt);
        _game
            .World.Create("Somebody else", at: Pose.At(Vector3.UnitX))
            .Add(new CharacterSpawning { Type = CharacterSpawning.SpawnType.MALE, CameraName = "Eye" });
        Assert.Equal((place.Transform, Vector3.UnitX), (camera.LookAt, _game.World.FindObject("Male")!.Transform.Position));
    }

    [Fact]
    public void The_catalogue_can_be_gone_through_by_number()
    {
        Assert.Equal(Outfits.Character.Outfits, Enumerable.Range(0, Outfits.NumOutfitModels).Select(Outfits.GetOutfitModel));
        Assert.Equal(Outfits.Character.Categories, Enumerable.Range(0, Outfits.NumOutfitCategoryModels).Select(Outfits.GetOutfitCategoryModel));
        Assert.Equal(Outfits.NumOutfitCategoryModels * Outfits.NumOutfitCategoryModels, Outfits.OutfitMatrixFlags.Count);
        Assert.Equal(
            ["Wrong outfitModelIndex", "Wrong outfitCategoryModelIndex"],
            Told(() =>
            {
                Assert.Null(Outfits.GetOutfitModel(Outfits.NumOutfitModels));
                Assert.Null(Outfits.GetOutfitCategoryModel(-1));
            })
        );
    }

    [Fact]
    public void What_is_taken_off_comes_back_with_the_saved_look()
    {
        _game.Finish(Outfits.RemoveOutfit(Outfit("Male_Top_Tee")));
        Assert.Equal("Male_Top_Hoodie", Top);

        _game.Finish(Outfits.RemoveOutfit(Outfit("Male_Top_Hoodie")));
        Assert.Null(Outfits.WornIn(OutfitCategory.Top));
        Assert.NotNull(Outfits.WornIn(OutfitCategory.Bottom));
        Assert.Contains("Male_Top_Hoodie", Saved.Keys);

        _game.Finish(Outfits.ResetToDefaultOutfitsAsync());
        Assert.Equal("Male_Top_Hoodie", Top);
    }

    [Fact]
    public void Whatever_lacks_a_character_or_clothes_says_so()
    {
        Assert.Equal(
            ["CharacterCustomizerSaveData targetGender NOT_SET"],
            Told(() => CharacterCustomizerSaveData.Of(CharacterCustomizerSaveData.Gender.NOT_SET))
        );

        _game.Finish(Outfits.RemoveAllOutfits());
        Assert.Equal(["No current piece to render"], Told(() => Publish(Topics.Customization.CHARACTER_MATERIAL_ID, "_R_Color")));

        var finder = _game.Get<CharacterCustomizationFinderManager>();
        Assert.Equal((_driver, Outfits), (finder.GetCharacterBuilder(), finder.GetOutfitController()));
        _driver.Object.DestroyNow();
        Assert.Equal(["CharacterCustomizationFinderManager characterBuilder = null!"], Told(() => Assert.Null(finder.GetCharacterBuilder())));
    }

    public void Dispose() => _game.Dispose();

    private List<string> Told(Action action)
    {
        var told = new List<string>();
        _game.Log.Written += Hear;
        action();
        _game.Log.Written -= Hear;
        return told;

        void Hear(LogEntry entry) => told.Add(entry.Message);
    }

    private OutfitDatasheet Outfit(string name) => Customization.GetCharacter("Male").Find(name)!;

    private void Publish<T>(Topic<T> topic, T value) => _game.Get<Messenger>().Publish(topic, value);
}
