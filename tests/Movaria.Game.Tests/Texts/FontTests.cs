using System.Reflection;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Texts;

public sealed class FontTests
{
    /// <summary>Each weight and width is a file of its own; a style without one would fail when its screen is first painted.</summary>
    [Fact]
    public void Every_style_of_text_has_its_font()
    {
        var styles = new[] { typeof(TextStyle).Assembly, typeof(GameSetup).Assembly }
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type => !type.ContainsGenericParameters)
            .SelectMany(type => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            .Where(field => field.FieldType == typeof(TextStyle))
            .ToList();
        Assert.True(styles.Count > 15);
        Assert.All(styles, field => Assert.True(TextShaper.Shape("Movaria", (TextStyle)field.GetValue(null)!).Width > 0));
    }
}
