/*
 * Checks that a car's look survives being written to bytes and read back, and that reading damaged
 * or incomplete bytes gives a look or null instead of an exception.
 */
using System.Text;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Multiplayer.Vehicles;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class CarAppearanceTests
{
    [Fact]
    public void ALookArrivesWhole_AndItsPlateShowsOnlyWhatPlatesCan()
    {
        var parts = new CarPartCollection();
        parts.AddPart(new CarPartDefinition { Id = "Spoiler_deck" });
        // The bars and the line break are dropped from the plate and the rest is cut to ten
        // characters, giving "A7 FAR TOO". The livery keeps its bars.
        var sent = new CarAppearance(parts, new CarPaintData(), new CarPlateData { PlateString = "A|||\n7 FAR TOO LONG" }, "livery|||");

        var read = CarAppearance.Read(sent.Write())!;

        Assert.Equal("Spoiler_deck", Assert.Single(read.Parts.GetCarParts()).Id);
        Assert.Equal("A7 FAR TOO", read.Plate.PlateString);
        Assert.Equal("livery|||", read.Livery);
    }

    [Fact]
    public void NothingThatAHostileOwnerSendsGetsThrough()
    {
        byte[] good = new CarAppearance(new CarPartCollection(), new CarPaintData(), new CarPlateData(), null).Write();
        // The fixed seed repeats the same inputs on each run. A copy gets one to five random
        // overwrites and is then cut to a length between nothing and the whole.
        var random = new Random(1);
        for (int i = 0; i < 20_000; i++)
        {
            byte[] bad = [.. good];
            for (int changes = random.Next(1, 6); changes > 0; changes--)
                bad[random.Next(bad.Length)] = (byte)random.Next(256);
            // It may still be a look, or none; it must not throw.
            CarAppearance.Read(bad[..random.Next(bad.Length + 1)]);
        }

        // Empty input, JSON of the wrong shape and lists that are null or hold null must all give
        // null.
        foreach (
            string text in (string[])
                ["", "null", "{}", "[]", "{\"Parts\":{\"_parts\":[null]},\"Paint\":{},\"Plate\":{}}", "{\"Parts\":{\"_parts\":null}}"]
        )
            Assert.Null(CarAppearance.Read(Encoding.UTF8.GetBytes(text)));
    }
}
