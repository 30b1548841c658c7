/*
 * Checks who hears a message published through Messenger, in which order, and what ends a
 * subscription. The listeners are Cashier components, plain lambdas and a MessagingBase. They
 * write to the game's Diary, whose whole text is compared, so order and number of deliveries are
 * checked together.
 */
namespace Movaria.Engine.Tests;

public sealed class MessageTests
{
    private static readonly Topic<int> Paid = new("paid");

    [Fact]
    public void Listeners_hear_a_message_at_once_in_order_and_once()
    {
        using var game = new TestGame();
        var messenger = game.Host.Get<Messenger>();
        var (first, second) = (game.World.Create("1").Add<Cashier>(), game.World.Create("2").Add<Cashier>());
        first.Attend();
        // Attending twice must still bring a single "1:5".
        first.Attend();
        second.Attend();

        messenger.Publish(Paid, 5);
        // A topic is matched by name and content type: this new one reaches the same listeners,
        // the next two do not.
        messenger.Publish(new Topic<int>("paid"), 6);
        messenger.Publish(new Topic<string>("paid"), "other content, other topic");
        messenger.Publish(new Topic("paid"));
        Assert.Equal("1:5 2:5 1:6 2:6", game.Diary.Take());

        // Disabling leaves a listener subscribed, destroying its object does not, hence "1:7"
        // alone.
        first.Enabled = false;
        second.Object.Destroy();
        messenger.Publish(Paid, 7);
        Assert.Equal("1:7", game.Diary.Take());
    }

    [Fact]
    public void One_listener_can_fail_or_end_another_during_delivery()
    {
        using var game = new TestGame();
        var messenger = game.Host.Get<Messenger>();
        var victim = game.World.Create("victim").Add<Cashier>();
        messenger.Subscribe(Paid, _ => throw new InvalidOperationException("till jammed"));
        // Runs after the listener that throws and before the victim's turn, so the victim must
        // stay silent though it was subscribed when publishing began.
        messenger.Subscribe(Paid, _ => victim.Object.Destroy());
        victim.Attend();

        messenger.Publish(Paid, 1);
        Assert.Equal("", game.Diary.Take());
        Assert.Equal("till jammed", game.TakeErrors());
    }

    [Fact]
    public void A_predicate_filters_and_a_plain_object_ends_all_its_subscriptions_at_once()
    {
        using var game = new TestGame();
        var messenger = game.Host.Get<Messenger>();
        var clerk = new MessagingBase(messenger);
        messenger.Subscribe(Paid, amount => game.Diary.Write($"large:{amount}"), amount => amount > 100);
        clerk.Subscribe(Paid, amount => game.Diary.Write($"any:{amount}"));
        var small = clerk.Subscribe(Paid, amount => game.Diary.Write($"small:{amount}"), amount => amount < 5);

        // 5 is neither above 100 nor below 5, so only "any" hears it; 4 also passes the filter of
        // "small".
        messenger.Publish(Paid, 5);
        messenger.Publish(Paid, 4);
        small.Dispose();
        messenger.Publish(Paid, 3);
        clerk.UnsubscribeAll();
        messenger.Publish(Paid, 500);

        Assert.Equal("any:5 any:4 small:4 any:3 large:500", game.Diary.Take());
    }

    private sealed class Cashier : Component
    {
        [Inject]
        private Diary _diary;

        public void Attend() => Listen(Paid, OnPaid);

        private void OnPaid(int amount) => _diary.Write($"{Object.Name}:{amount}");
    }
}
