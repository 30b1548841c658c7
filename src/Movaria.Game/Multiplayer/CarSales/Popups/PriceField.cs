using System.Globalization;

namespace Movaria.Game.Multiplayer.CarSales.Popups;

/// <summary>A price that is typed, or changed in steps: by the wheels beside it, and with up and down.</summary>
internal sealed class PriceField : Element
{
    private const int Step = 1_000,
        MostDigits = 10;

    private readonly int _least;
    private string _accepted;

    public PriceField(int price, int least, string placeholder)
    {
        _least = least;
        _accepted = price.ToString(CultureInfo.InvariantCulture);
        Field = new TextField(_accepted, placeholder, MostDigits) { Allows = char.IsAsciiDigit }.Named("SalePrice");
        Field.Changed += Normalize;
        Add(
            new Row(Space.S)
            {
                new Button("", icon: Symbol.Minus).Named("LessMoney").OnClick(() => Change(-Step)),
                Field.Grows(),
                new Button("", icon: Symbol.Plus).Named("MoreMoney").OnClick(() => Change(Step)),
            }.Packs(Align.Center)
        );
    }

    /// <summary>What was typed can be a price. Anything else is taken back.</summary>
    public event Action? Accepted;

    public TextField Field { get; }

    // Left and right lead on to the buttons.
    protected override void OnKey(ref KeyEvent e)
    {
        if (e.Key is not (UiKey.Up or UiKey.Down) || Root?.Focus.Current != Field)
            return;

        e.Handled = true;
        Change(e.Key == UiKey.Up ? Step : -Step);
    }

    private void Change(int by)
    {
        long price = long.TryParse(Field.Text, NumberStyles.None, CultureInfo.InvariantCulture, out long typed) ? typed : 0;
        Field.Set(Math.Clamp(price + by, _least, int.MaxValue).ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>No zeros in front, and no more than a price can be.</summary>
    private void Normalize(string typed)
    {
        bool isPrice = int.TryParse(typed, NumberStyles.None, CultureInfo.InvariantCulture, out int price);
        if (isPrice || typed.Length == 0)
        {
            _accepted = isPrice ? price.ToString(CultureInfo.InvariantCulture) : "";
            Accepted?.Invoke();
        }

        Field.Set(_accepted, notify: false);
    }
}
