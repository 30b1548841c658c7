/*
 * Checks what choices on the settings screen do to the running game, and how values from an older
 * game are taken over. The tests of the screen click options by name through MenuGame and then
 * read the settings object, the picture options, the messenger or the log. The two tests of older
 * values plant them first, in a save file or in the Preferences, because they have to be there
 * when the game or the UISizeController is built.
 */
using Movaria.Game.FreeRide;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Online;
using Movaria.Game.Options;
using Movaria.Game.Saving;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Menus;

public sealed class SettingsScreenTests
{
    [Fact]
    public void The_lowest_quality_takes_effects_traffic_mirrors_and_the_night_with_it()
    {
        using var game = new MenuGame();
        var picture = game.Host.Get<PictureModule>();
        var settings = SettingsManager.Instance.GetCurrentSettings();
        game.Go("Settings", "QUALITY_ULTRA", "LOOK_NOIR");
        Assert.True(picture.Options is { Saturation: 0, Bloom: true, Reflections: true });
        Assert.Equal((0.5f, 1), (settings.TrafficDensity, settings.Mirror));

        // Low quality overrides single choices: traffic falls from 0.5 to 0, mirrors from 1 to 0,
        // and bloom and reflections go off. The mirror toggle has to show this too.
        game.Go("QUALITY_LOW", "LOOK_VIBRANT");
        Assert.True(picture.Options is { Saturation: 1, Bloom: false, Occlusion: false, Reflections: false });
        Assert.Equal((0f, 0), (settings.TrafficDensity, settings.Mirror));
        Assert.False(game.Find<Toggle>("SETTING_MIRRORS")!.IsOn);
        // LOOK_VIBRANT was picked at low quality, yet high quality shows the saturation 0 of
        // LOOK_NOIR picked at ultra. A look chosen at low quality must not replace the one used
        // above it.
        game.Go("QUALITY_HIGH");
        Assert.Equal(0, picture.Options.Saturation);
        game.Go("QUALITY_LOW");

        game.Go("Back", "Singleplayer", "FreeRide");
        game.AssertOnly<MapSelectionScreen>();
        // The night is missing from the map screen altogether, not just impossible to choose.
        Assert.Null(game.Find<Element>("Night"));
    }

    [Fact]
    public void Up_and_down_lead_through_all_rows_to_the_chosen_option_of_each()
    {
        using var game = new MenuGame();
        game.Go("Settings", "QUALITY_MEDIUM");
        string?[] rows = ["QUALITY_MEDIUM", "SETTING_FULL_SCREEN", "LOOK_DEFAULT", "SETTING_MIRRORS"];
        Assert.Equal(rows, Steps(UiKey.Down));
        Assert.Equal(rows.Reverse(), Steps(UiKey.Up));

        // Notes the focused name, then presses the key three times for the four rows. The walk up
        // begins where the walk down ended, on SETTING_MIRRORS, so it has to give the same names
        // reversed.
        IEnumerable<string?> Steps(UiKey key)
        {
            var steps = new List<string?> { game.Root.Focus.Current!.Name };
            for (int step = 1; step < rows.Length; step++)
            {
                game.Press(key);
                steps.Add(game.Root.Focus.Current.Name);
            }

            return steps;
        }
    }

    [Fact]
    public void Looking_at_the_settings_changes_and_announces_nothing()
    {
        using var game = new MenuGame();
        var settings = SettingsManager.Instance.GetCurrentSettings();
        (settings.Quality, settings.TrafficDensity, settings.Units) = (3, 0.83f, 1);
        var announced = new List<int>();
        game.Host.Get<Messenger>().Subscribe(Topics.Settings.UNITS, announced.Add, CancellationToken.None);

        var events = new List<string>();
        game.Host.Get<LocalLog>().Written += line =>
        {
            if (line.StartsWith("event", StringComparison.Ordinal))
                events.Add(line);
        };
        // Opening the screen logs the graphics category and changing to the controls logs the
        // other; the click on SETTING_BLOOM between them adds no event. A traffic density of 0.83
        // would show it if the screen wrote back a value of its own.
        game.Go("Settings", "SETTING_BLOOM", "SETTINGS_CONTROLS");
        Assert.Equal(["event open_settings category=\"graphics\"", "event open_settings category=\"controls\""], events);
        Assert.Equal(0.83f, settings.TrafficDensity);
        Assert.Empty(announced);

        var record = PersistentDataManager.Instance.GetDataHandler<SettingsDataHandler>();
        Assert.Equal(1, record.GetSpeedUnits());
        // A real choice is announced once and stored. This also proves that the subscription
        // works, so the empty list above means something.
        game.Go("UNITS_METRIC");
        Assert.Equal([0], announced);
        Assert.Equal(0, record.GetSpeedUnits());
    }

    [Theory]
    [InlineData(ControlsType.SteeringWheelLeft, 0.75f)]
    [InlineData(ControlsType.ArrowsLeft, 0.5f)]
    public void A_car_steers_as_it_did_in_an_older_game(ControlsType controls, float sensitivity)
    {
        var saves = Directory.CreateTempSubdirectory();
        File.WriteAllText(
            Path.Combine(saves.FullName, "SettingsData.json"),
            $$"""{ "Version": 1, "SettingsData": { "settings": { "Controls": {{(int)controls}}, "Sensitivity": 0.25 } } }"""
        );
        // Also after it has been saved anew.
        for (int start = 0; start < 2; start++)
        {
            // The first start turns the stored 0.25 into 0.75 for the steering wheel or 0.5 for
            // the arrows. The second reads what SaveData wrote; converting it again would change
            // the number and fail.
            using var game = new StartedGame(new GarageOpening(), new GameOptions { SaveFolder = saves.FullName });
            Assert.Equal(sensitivity, SettingsManager.Instance.GetCurrentSettings().Sensitivity);
            PersistentDataManager.Instance.GetDataHandler<SettingsDataHandler>().SaveData();
            game.Host.StepFor(0.1f);
        }

        saves.Delete(recursive: true);
    }

    [Fact]
    public void Each_part_of_the_driving_display_has_its_own_size_and_begins_with_that_of_an_older_game()
    {
        using var game = new GameHost();
        game.Get<Preferences>().Set("ScreenSizeUI", 1f);
        var size = new UISizeController(game.Get<Preferences>());
        // Both bands start from the old common size 1, which gives the factor 1.15. Setting the
        // top to 0 brings it to 0.85 and leaves the bottom alone, and the magnifier made earlier
        // follows without being made again.
        var (top, bottom) = (Sized(HudBand.Top), Sized(HudBand.Bottom));
        Assert.Equal((1.15f, 1.15f), (top.Factor, bottom.Factor));
        size[HudBand.Top] = 0;
        Assert.Equal((0.85f, 1.15f), (top.Factor, bottom.Factor));

        Magnifier Sized(HudBand band) => (Magnifier)size.Sized(new Element(), band, CancellationToken.None);
    }
}
