/*
 * Shows one error at a time in a popup. The overloads turn a failed response or an exception into
 * text and pass it to ShowMessage(string), which replaces the message on display and opens the
 * popup.
 */
using Movaria.Services.Requests;

namespace Movaria.Sample.Shared;

/// <summary>Says what went wrong, in the words of who reported it.</summary>
public sealed class ErrorPanel : PopupPanel
{
    private readonly Label _message = new Label("", TypeScale.Body).Wraps().Named("ErrorMessage");

    public ErrorPanel() =>
        Fill(
            new Column(Space.M)
            {
                new Label("Error", TypeScale.Heading, Palette.Amber),
                _message,
                new Button("Close", ButtonKind.Primary).Named("ErrorClose").OnClick(Hide),
            }
        );

    public void ShowMessage(ResponseData? responseData)
    {
        if (responseData is not null)
            ShowMessage($"ErrorCode: {responseData.ErrorCode}\nError: {responseData.Error}");
    }

    public void ShowMessage(string className, string methodName, Exception exception) =>
        ShowMessage($"{className}.{methodName}\n{exception.Message}");

    /// <summary>
    /// An empty message is ignored, so it neither opens the popup nor wipes the text shown before.
    /// </summary>
    public void ShowMessage(string message)
    {
        if (message == "")
            return;
        _message.Text = message;
        Appear();
    }
}
