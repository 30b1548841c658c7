/*
 * Checks the text that a livery is saved as: what is written, what comes back after loading, and
 * what becomes of damaged or old texts. Two tests go through LayerManager, as the editor does, and
 * the others call LiverySaveData directly. Expected texts are compared whole, so the order of the
 * fields and the form of the numbers count, too.
 */
using Movaria.Game.Livery.Documents;
using Movaria.Game.Livery.Layers;
using Movaria.Game.Startup;
using SkiaSharp;

namespace Movaria.Game.Tests.Livery;

public sealed class LiveryDocumentTests
{
    /// <summary>
    /// Left without its closing brace, so that a case can add more fields.
    /// </summary>
    private const string Decal = """{"s":"Circle","ca":1,"sx":1,"sy":1""";

    /// <summary>Other players and the check of liveries compare these texts, so they never change.</summary>
    [Fact]
    public void ALiveryIsWrittenWithoutWhatIsZero()
    {
        using var game = GameSetup.Create();
        var layers = game.Get<LayerManager>();
        // Of the colour only its alpha of 1 is written, as the rest of black is zero. "dm" and
        // "ds" are written even at zero.
        Assert.Equal("""{"v":"2.1","l":[],"ba":1,"dm":0.0,"ds":0.0}""", layers.SaveToJson(SKColors.Black, 0, 0));

        // Numbers keep four decimal places. 0.03125 lies exactly in the middle and goes to the
        // even digit, 0.0312. 0.12345f is a little more than its name says and becomes 0.1235.
        layers.AddLayer(game.Get<DecalCatalogue>().Find("Circle"), new(1, 0, 0.03125f), new(0.5f, 0.12345f), new(-0.2f, 0.2f), 0);
        Assert.Equal(
            """{"v":"2.1","l":[{"s":"Circle","cr":1,"cb":0.0312,"ca":1,"px":0.5,"py":0.1235,"sx":-0.2,"sy":0.2}],"ba":1,"dm":0.0,"ds":0.5}""",
            layers.SaveToJson(SKColors.Black, 0, 0.5f)
        );
    }

    [Fact]
    public void SavedLoadedAndSavedAgainItIsTheSameEvenWithDecalsThatAreGone()
    {
        using var game = GameSetup.Create();
        var layers = game.Get<LayerManager>();
        // Neither the first decal nor the font of the second layer can be found, yet their names
        // have to survive. The text is already in the form that is written, so it can be compared
        // as it is.
        const string Json =
            """{"v":"2.1","l":[{"s":"Sold in 2025","ca":1,"px":0.25,"sx":1,"sy":1,"r":-12.25,"dn":"Mine"},{"t":true,"tx":"Zoë \"7\"","fn":"Gone","tfs":1.0,"tb":true,"ti":false,"tu":false,"cr":0.502,"ca":1,"sx":2,"sy":2,"dn":"Zoë \"7\"","wx":1.5,"pox":0.1}],"ba":1,"dm":0.3,"ds":1.0}""";

        Assert.True(layers.LoadFromJson(Json, out var body, out float? metallic, out float? smoothness));

        Assert.Equal(Json, layers.SaveToJson(body, metallic!.Value, smoothness!.Value));
    }

    /// <summary>Such files come from crashes, curious players and other people's computers.</summary>
    [Theory]
    [InlineData(Decal + ""","px":NaN,"py":-Infinity,"r":NaN}""", """{"s":"Circle","ca":1,"sx":1,"sy":1}""")]
    [InlineData(
        """{"s":"Circle","cr":"0.25","cg":"x","px":1.7,"py":"?","sx":-5000,"sy":0}""",
        """{"s":"Circle","cr":0.25,"cg":1,"px":1,"py":0.5,"sx":-1000,"sy":0.001}"""
    )]
    [InlineData("""{"s":"NaN","tx":"x","t":"no"}""", """{"s":"NaN","sx":0.001,"sy":0.001}""")]
    [InlineData("""null""", "")]
    [InlineData("""{"s":"Circle","t":null,"sx":1,"sy":1}""", """{"s":"Circle","sx":1,"sy":1}""")]
    [InlineData("""{"t":true,"tx":" GO ","sx":1,"sy":1}""", """{"t":true,"tx":" GO ","sx":1,"sy":1}""")]
    [InlineData("""7,[],{"s":" Circle ","sx":1e99,"sy":2}""", """{"s":"Circle","sx":0.001,"sy":2}""")]
    public void DamagedValuesAreMended(string layers, string mended)
    {
        using var game = GameSetup.Create();

        var livery = LiverySaveData.FromJson($$"""{"v":"2.1","l":[{{layers}}]}""", game.Log);

        // Numbers in quotes are read, and other words give the field's default, 1 for "cg" and 0.5
        // for "py". NaN and infinity count as zero. Positions end at 1 and sizes at 1000 either
        // way, and a size of zero becomes 0.001, as does 1e99, which is too large for a float.
        // Entries that are no objects are dropped. A decal's name loses the spaces around it, a
        // text keeps them.
        Assert.Equal($$"""{"v":"2.1","l":[{{mended}}]}""", livery!.ToJson());
    }

    [Fact]
    public void LiveriesOfTheFirstFormatAreRead()
    {
        using var game = GameSetup.Create();
        // The layer's id and sort order have no place in the new format and are dropped.
        const string Old =
            """{"version":"1","bodyColorR":1,"bodyColorA":1,"layers":[{"layerId":"7","spriteName":"Arrow","colorA":1,"scaleX":2,"scaleY":1,"sortOrder":3,"displayName":"Mine"}]}""";

        Assert.Equal(
            """{"v":"2.1","l":[{"s":"Arrow","ca":1,"sx":2,"sy":1,"dn":"Mine"}],"br":1,"ba":1}""",
            LiverySaveData.FromJson(Old, game.Log)!.ToJson()
        );
        // The old key inside a text means nothing.
        Assert.Single(LiverySaveData.FromJson("""{"v":"2.1","l":[{"t":true,"tx":"\"bodyColorR\"","sx":1,"sy":1}]}""", game.Log)!.layers);
    }
}
