using Movaria.Game.Garage;
using Movaria.Game.Loading;
using Movaria.Game.Looks.Customize.Panels;
using Movaria.Game.Menus;
using Movaria.Game.PhotoStudio.Cars;
using Movaria.Game.PhotoStudio.Controls;
using Movaria.Game.PhotoStudio.Photography;
using Movaria.Game.States;
using Movaria.Plays.Garage;
using SkiaSharp;

namespace Movaria.Plays.PhotoStudio;

internal static class PhotoStudioWords
{
    extension(Player player)
    {
        public async Task Choose(string car)
        {
            if (UIManager.Instance.CurrentScreen is not UIGarage)
                await player.Click("Garage");
            await player.UntilInGarageScreen();
            await player.BrowseTo(car);
        }

        public Task UntilBackInGarage() =>
            player.Until(
                "the garage is there again",
                () => GameStateManager.Instance.IsGarageState && UIManager.Instance.CurrentScreen is UIGarage { TakesInput: true },
                atMost: 60
            );

        public bool Says(string key) => player.Shown().OfType<Label>().Any(label => label.Text == player.Game.Get<Strings>().Get(key));

        public async Task EnterStudio()
        {
            await player.Click("photoStudioButton");
            await player.UntilOnSet(PhotoStudioMaps.PHOTO_STUDIO_1);
        }

        public async Task UntilOnSet(string scene)
        {
            await player.Until(
                $"the car stands on the set of {scene}",
                () =>
                    LevelManager.Instance.GameStateConfiguration.SceneName == scene
                    && player.Game.World.Find<PhotoStudioCarSpawner>() is { ActiveCar: not null }
                    && player.Game.World.Find<PhotoStudioUI>() is { TakesInput: true },
                atMost: 60
            );
            await SceneLoaderManager.Settled();
            await player.Wait(0.5f);
        }

        /// <summary>Takes the photograph and keeps it.</summary>
        public async Task Photograph(string name)
        {
            await player.Wait(0.5f);
            await player.Click("photoButton");
            player.KeepPhotograph(name);
        }

        public void KeepPhotograph(string name)
        {
            using var photograph = SKBitmap.FromImage(player.Game.World.Find<PhotoStudioPictureTaker>()!.Picture);
            player.Keep(photograph, name);
        }

        /// <summary>Each control of a page, by mouse. What it does has to be seen in the viewfinder.</summary>
        public async Task UseEveryControl(string page)
        {
            await player.Click(page);
            await player.Wait(0.4f);
            string[] controls =
            [
                .. player
                    .Shown()
                    .Where(element => element is Slider or Toggle or HoldButton or AimStick or HSVColorPicker)
                    .Select(element => element.Name!),
            ];
            var before = await player.Look();
            foreach (string control in controls)
            {
                if (control == "tailLights")
                {
                    // These are seen from behind only.
                    await player.Drag(new(100, 350), new(880, 350));
                    await player.Wait(1);
                    before?.Dispose();
                    before = await player.Look();
                }

                await player.Reveal(control);
                await player.Use(player.Find(control)!);
                await player.Wait(0.5f);
                var after = await player.Look();
                player.Check($"{control} changes the picture", before is null || Difference(before, after!) > 8);
                before?.Dispose();
                before = after;
            }

            player.Keep(before, page);
            before?.Dispose();
        }

        /// <summary>Sets a slider to a share of its length, by mouse.</summary>
        public async Task Slide(string slider, float share)
        {
            await player.Reveal(slider);
            await player.Click(player.PlaceIn(player.Find(slider)!, share));
        }

        /// <summary>Scrolls the list of controls until this one can be reached.</summary>
        private async Task Reveal(string control)
        {
            var element = player.Find(control) ?? throw new PlayException($"there is no \"{control}\" in the studio");
            for (var parent = element.Parent; parent is not null; parent = parent.Parent)
                (parent as ScrollView)?.Reveal(element);
            await player.Wait(0.4f);
        }

        private async Task Use(Element control)
        {
            var middle = player.PlaceIn(control);
            if (control is AimStick or HoldButton)
                await player.Drag(middle, control is AimStick ? player.PlaceIn(control, 0.8f, 0.3f) : middle, seconds: 0.6f);
            else
                await player.Click(
                    // Thin fog isn't seen in a hall.
                    control is Slider
                        ? player.PlaceIn(control, control.Name == "backGroundFogEndDistance" ? 0.3f : 0.85f)
                    : control is HSVColorPicker ? player.PlaceIn(control, 0.68f, 0.32f)
                    : middle
                );
        }
    }

    /// <summary>The largest one between two pictures, 0 to 255, when both are so small that a film's grain is gone.</summary>
    private static int Difference(SKBitmap one, SKBitmap other)
    {
        // The viewfinder, without the controls.
        var frame = new SKRectI(one.Width / 25, one.Height / 6, one.Width * 7 / 10, one.Height * 8 / 10);
        using SKBitmap first = Shrink(one, frame),
            second = Shrink(other, frame);
        return first.Pixels.Zip(second.Pixels, (a, b) => Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue)).Max();
    }

    private static SKBitmap Shrink(SKBitmap picture, SKRectI frame)
    {
        using var part = new SKBitmap();
        picture.ExtractSubset(part, frame);
        return part.Resize(new SKSizeI(frame.Width / 8, frame.Height / 8), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }
}
