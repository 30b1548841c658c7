using System.Text;
using Movaria.Game.Characters;
using Movaria.Game.Multiplayer.Characters;
using Movaria.Game.Startup;
using MaterialData = Movaria.Game.Characters.CustomizeData.MaterialData;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class CharacterAppearanceTests : IDisposable
{
    private readonly GameHost _game = GameSetup.Create();

    private CharacterCustomizeManager Customization => _game.Get<CharacterCustomizeManager>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ALookArrivesWhole_AndWhatIsMissingOrUnknownIsReplacedByFirstClothes()
    {
        var own = Customization.DefaultLook("Female");
        own.Remove(own.Keys.First(outfit => outfit.Contains("_Top_")));
        own["Female_Top_RacingJacket"] = new MaterialData { Smoothness = 0.3f };
        Assert.Equal(own.Keys.Order(), Looks(CharacterAppearance.Of("Female", own)).Keys.Order());
        Assert.Equal(0.3f, Looks(CharacterAppearance.Of("Female", own))["Female_Top_RacingJacket"].Smoothness);

        var longer = CharacterAppearance.Read(
            """{"characterName":"Female","materialKeys":["Female_Top_Tee"],"materialValues":[{},{}]}"""u8.ToArray()
        );
        Assert.Contains("Female_Top_Tee", longer!.ToLook(Customization).Keys);
        Assert.Contains("\"materialKeys\"", Encoding.UTF8.GetString(longer.Write()));

        var strange = new Dictionary<string, MaterialData> { ["Female_Top_Armour"] = new() };
        Assert.Equal(Customization.DefaultLook("Female").Keys.Order(), Looks(CharacterAppearance.Of("Female", strange)).Keys.Order());
        Assert.Equal(Customization.DefaultLook("Nobody").Keys.Order(), Looks(CharacterAppearance.Of("Nobody", [])).Keys.Order());
    }

    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("{}")]
    [InlineData("{\"CharacterName\":\"Male\",\"MaterialKeys\":[\"a\",\"b\"],\"MaterialValues\":[{}]}")]
    [InlineData("{\"CharacterName\":\"Male\",\"MaterialKeys\":[null],\"MaterialValues\":[{}]}")]
    [InlineData("{\"CharacterName\":\"Male\",\"MaterialKeys\":[\"a\"],\"MaterialValues\":[null]}")]
    public void NoneOfTheseIsALook(string message) => Assert.Null(CharacterAppearance.Read(Encoding.UTF8.GetBytes(message)));

    private Dictionary<string, MaterialData> Looks(CharacterAppearance sent) => CharacterAppearance.Read(sent.Write())!.ToLook(Customization);
}
