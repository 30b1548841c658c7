/*
 * Steps the player through the male and the female character with two arrows and shows the name of
 * the current one. A press moves the index in the customization manager, writes the new name into
 * the look and publishes SPAWN_CHARACTER. CHARACTER_SPAWNED comes back through the bus, renews the
 * label and allows the next step.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;

namespace Movaria.Game.Garage.Dressing;

/// <summary>Two arrows that step through the player's own characters. Between two steps the new one must have come.</summary>
public sealed class CustomizationCharacterSelector : Element
{
    private readonly CharacterCustomizeManager _customization;
    private readonly CharacterSpawnableReferences _spawnableReferences;
    private readonly Messenger _messenger;
    private readonly Label _name = new("", TypeScale.Heading);
    /// <summary>
    /// False from a step until CHARACTER_SPAWNED arrives; presses in between are dropped.
    /// </summary>
    private bool _canGoNext = true;

    /// <param name="bus">Its subscriptions last as long as the screen is open.</param>
    public CustomizationCharacterSelector(
        CharacterCustomizeManager customization,
        CharacterSpawnableReferences spawnableReferences,
        MessagingBase bus,
        Messenger messenger
    )
    {
        (_customization, _spawnableReferences, _messenger) = (customization, spawnableReferences, messenger);
        Button previous = Arrow("PreviousCharacter", Symbol.ChevronLeft, -1),
            next = Arrow("NextCharacter", Symbol.ChevronRight, 1);
        Add(new Panel().Holding(new Row(Space.S) { previous, _name.Centered().Shrinking().Grows(), next }.Packs(Align.Center)).Pad(Space.S));
        bus.Subscribe(Topics.Customization.CHARACTER_SPAWNED, ShowCharacter);
        foreach (string owned in (string[])[CharacterSpawnableReferences.Male, CharacterSpawnableReferences.Female])
            InventoryManager.Instance.AddCharacterPartToInventory(owned);
        // Called directly, so that the label is filled without waiting for a spawn message.
        ShowCharacter();
    }

    /// <summary>There is nobody to choose beside a special car, whose driver comes with it.</summary>
    public void Show(bool state) => Visible = state && !_spawnableReferences.IsSpecialCharacter(_customization.CurrentCharacter);

    public void ChangeCharacter(int direction)
    {
        // The screen hands this method to the page's turn control too, so a hidden selector has to
        // refuse by itself.
        if (!_canGoNext || !Visible)
            return;

        _canGoNext = false;
        int count = _spawnableReferences.GarageCount;
        // Adding the count keeps the remainder from going negative: with a count of 5, index 0 and
        // direction -1 give (0 - 1 + 5) % 5 = 4. Other entries are passed over, so the loop ends
        // only if the male or the female character is among the first GarageCount entries.
        do _customization.CurrentCharacter = (_customization.CurrentCharacter + direction + count) % count;
        while (
            _spawnableReferences.GetCharacterNameByIndex(_customization.CurrentCharacter)
                is not (CharacterSpawnableReferences.Male or CharacterSpawnableReferences.Female)
        );

        string name = _spawnableReferences.GetCharacterNameByIndex(_customization.CurrentCharacter);
        var look = _customization.GetCurrentCharactersCustomization();
        // Written before the message goes out, because ShowCharacter and the screen read the name
        // from this look once the character has come.
        look.SelectedCharacterName = look.CharacterName = name;
        _messenger.Publish(Topics.Customization.SPAWN_CHARACTER, name);
    }

    private Button Arrow(string name, Symbol symbol, int direction) =>
        new Button("", ButtonKind.Quiet, symbol).Named(name).OnClick(() => ChangeCharacter(direction));

    private void ShowCharacter()
    {
        _canGoNext = true;
        _name.Text = _customization.GetCharacter(_customization.GetCurrentCharactersCustomization().CharacterName).Figure.Name;
    }
}
