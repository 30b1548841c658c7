using System.Text.Json.Serialization;
using SkiaSharp;

namespace Movaria.Game.Multiplayer.Gestures;

/// <summary>The emojis that there are. Their places travel as numbers: new ones go to the end.</summary>
internal sealed record EmojiList(EmojiList.Emoji[] Emojis)
{
    public const string Address = "people/emojis";

    public sealed record Emoji([property: JsonConverter(typeof(JsonStringEnumConverter<Symbol>))] Symbol Symbol, string Colour)
    {
        /// <summary>Drawn by code: a bright shape whose gaps are dark.</summary>
        public Element Show(float size) => new EmojiFace(Symbol, SKColor.Parse(Colour)).Size(size, size);
    }

    private sealed class EmojiFace(Symbol symbol, SKColor colour) : Element
    {
        protected override void Paint(Painter painter)
        {
            // Eyes and mouth are holes in the shape.
            if (symbol is not (Symbol.Heart or Symbol.ThumbUp))
                painter.Circle(new SKPoint(Bounds.Width / 2, Bounds.Height / 2), Bounds.Width * 0.39f, Palette.Ink);
            painter.Icon(symbol, LocalBounds, colour);
        }
    }
}
