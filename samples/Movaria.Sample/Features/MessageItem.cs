/*
 * Stacks a user's picture and name above the text of a message, and fills both in with one call of
 * Initialize.
 */
using Movaria.Sample.Profile;

namespace Movaria.Sample.Features;

/// <summary>What a user has written, under his picture and name. Nothing carries messages yet.</summary>
public sealed class MessageItem : Stack
{
    private readonly BasicUserItem _user;
    private readonly Label _message = new Label("", TypeScale.Body, Palette.Mist).Wraps();

    public MessageItem(AvatarSettings avatars)
        : base(horizontal: false, Space.Xs)
    {
        _user = new BasicUserItem(avatars);
        this.Holding(_user, _message);
    }

    public string Message => _message.Text;

    public void Initialize(Services.Requests.UserData? userData, string? message)
    {
        // Without a user or a text nothing is touched, so the name and the message on show keep
        // belonging together.
        if (userData is null || string.IsNullOrEmpty(message))
            return;
        _message.Text = message;
        _user.Initialize(userData);
    }
}
