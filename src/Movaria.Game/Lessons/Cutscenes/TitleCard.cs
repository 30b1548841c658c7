using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Lessons.Cutscenes;

/// <summary>Over the opening shot: which lesson this is, and what it is about.</summary>
internal sealed class TitleCard : Element
{
    public TitleCard(MissionConfiguration mission, string kind, Strings strings)
    {
        Name = "LessonTitle";
        var words = new Column(Space.S)
        {
            new Label(kind, TypeScale.Heading, Palette.Signal),
            Localized.Label(mission.TitleKey, TypeScale.Hero).Wraps().AtMost(760),
            Localized.Label(mission.DescriptionKey, TypeScale.Subheading).Wraps().AtMost(620),
        };
        Add(new Shade(ShadeSide.Bottom, reach: 0.45f, strength: 190));
        Add(words.Packs(Align.Start).Pin(Anchor.BottomLeft, left: 64, bottom: 56).StaggerChildren(-40, 0, delay: 0.2f));
        Add(new KeyHints(strings, KeyHint.Skip).Pin(Anchor.BottomRight, right: 48, bottom: 56));
    }
}
