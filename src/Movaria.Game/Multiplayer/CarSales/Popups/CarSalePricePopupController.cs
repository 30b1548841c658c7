/*
 * Asks the seller for a price and passes on only one that the bounds check accepts. Open keeps the
 * figures and the callback, Build lays out the dialog from them, and both submitting the field and
 * the confirm button lead to Confirm.
 */
using Movaria.Game.Menus.Popups;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.CarSales.Popups;

/// <summary>Asks the seller for his price.</summary>
internal sealed class CarSalePricePopupController : CarSalePopup
{
    private int _calculatedValue,
        _minimumPrice;
    private Action<int> _confirmed = null!;
    private TextField _field = null!;
    private Label _error = null!;

    /// <param name="confirmed">Gets a price that will do, when this has closed.</param>
    public void Open(int calculatedValue, int minimumPrice, Action<int> confirmed)
    {
        (_calculatedValue, _minimumPrice, _confirmed) = (calculatedValue, minimumPrice, confirmed);
        // Comes after the assignment because Build reads both figures.
        Open();
    }

    protected override Element Build()
    {
        // The field starts at the minimum, which is also the floor of the step buttons. Typing can
        // still go below it, so Confirm checks again.
        var price = new PriceField(_minimumPrice, _minimumPrice, Text("ENTER_PRICE"));
        _field = price.Field;
        price.Accepted += () => _error.Visible = false;
        _field.Submitted += _ => Confirm();
        _error = new Label("", TypeScale.Body, Palette.Brake) { Visible = false }
            .Wraps()
            .Named("SalePriceError");
        var dialog = new Dialog(
            Symbol.CarKey,
            Text("SET_SALE_PRICE"),
            Text("SET_SALE_PRICE_NOTE"),
            new Button(Text("CANCEL_BUTTON")).Named("CancelSale").OnClick(Close),
            new Button(Text("CONFIRM_BUTTON"), ButtonKind.Primary).Named("ConfirmSale").OnClick(Confirm)
        )
        {
            FirstFocus = _field,
        };
        dialog.Body.Holding(
            Sum("ESTIMATED_VALUE_FORMAT", _calculatedValue, Palette.Paper),
            Sum("MINIMUM_PRICE_FORMAT", _minimumPrice, Palette.Mist),
            price,
            _error
        );
        return Overlay(dialog);
    }

    private void Confirm()
    {
        // With a minimum of 5,000, "4999" gives a fault whose bound, 5,000, goes into the message.
        // The popup stays open for another try.
        if (MultiplayerCarSalePriceBounds.TryParseAndValidatePrice(_field.Text, _minimumPrice, out int price) is { } fault)
        {
            _error.Text = Text(fault.Key, NumberFormatter.Format(fault.Bound));
            _error.Visible = true;
            return;
        }

        Close();
        _confirmed(price);
    }
}
