using System.Globalization;
using Movaria.Game.Audio;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Online.Accounts;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Results;

/// <summary>The card that the first pass of an exam earns.</summary>
public sealed class UIDriversLicense : LessonPanel
{
    [Inject]
    private Assets _assets;

    [Inject]
    private Preferences _preferences;

    private PassportPhoto _photo = null!;
    private LicenceCard? _card;

    /// <summary>The panel doesn't count as presented as long as it is open, so notices wait until the player has taken the card.</summary>
    public UIDriversLicense() => IsPresented = false;

    public event Action? Closed;

    public void Show() => Open();

    protected override void OnCreated()
    {
        base.OnCreated();
        _photo = Object.Add(new PassportPhoto());
        _photo.Taken += () => _card?.Show(_photo.Portrait);
    }

    protected override void OnOpen()
    {
        base.OnOpen();
        _photo.TakePortrait();
        AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Win);
    }

    protected override void OnClose()
    {
        if (!IsDestroyed)
            Closed?.Invoke();
    }

    protected override Element Build()
    {
        var (type, mapName) = (Configuration.VehicleType, Configuration.MapName);
        string city = MapsListsContainer.From(_assets).GetMapData(mapName) is { } map ? Text(map.LocalizedStringMapName) : mapName;
        string name = _preferences.Get(LoginConstants.PlayerNickname, "");
        _card = new LicenceCard(
            Text("LICENCE_TITLE"),
            type switch
            {
                VehicleType.Van => Symbol.VanUtility,
                VehicleType.Truck => Symbol.Truck,
                VehicleType.Bus => Symbol.Bus,
                _ => Symbol.CarHatchback,
            },
            (Text("LICENCE_NAME"), name),
            (Text("LICENCE_CITY"), city),
            (Text("LICENCE_CLASS"), Text(VehicleUnlocks.NameKeyOf(type))),
            (Text("LICENCE_DATE"), DateTime.Today.ToString(Text("LICENCE_DATE_FORMAT"), CultureInfo.InvariantCulture)),
            (Text("STARS_EARNED"), ProgressionMissionManager.Instance.GetStarsText(type, mapName))
        );
        _card.Show(_photo.Portrait);
        var page = new Column(Space.Xl)
        {
            new Label(Text("LICENCE_HEADLINE"), TypeScale.Hero, Palette.Signal).Shrinking().EnterFrom(-80, 0),
            _card.Named("Licence").EnterFrom(0, 120, 0.1f),
            Focused(new Button(Text("LICENCE_TAKE"), ButtonKind.Primary, Symbol.CheckBold).Named("CloseLicence").OnClick(Close)),
        };
        return new Element { Frost(), page.Packs(Align.Center).Pin(Anchor.Center, left: Space.Page, right: Space.Page) };
    }
}
