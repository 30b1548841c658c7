using Movaria.Game.Cars.Performance;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Tuning.Performance;

/// <summary>
/// Goes through the engines of a car, one command each, and shows them in the panel. A part of
/// <see cref="UIPerformanceTab"/>.
/// </summary>
internal sealed class EngineOptionsElement : Element
{
    private readonly Label _engineNameLabel = new Label("", TypeScale.Subheading).Centered().Shrinking().Named("EngineName");
    private UIDetailedPerformanceElement? _detailedPerformanceElement;
    private IReadOnlyList<Command> _commands = [];
    private int _selectedCommandIndex;

    public EngineOptionsElement()
    {
        Visible = false;
        Add(
            new Row(Space.S)
            {
                new Button("", icon: Symbol.ChevronLeft).Named("PreviousOption").OnClick(PreviousOption),
                _engineNameLabel.Grows(),
                new Button("", icon: Symbol.ChevronRight).Named("NextOption").OnClick(NextOption),
            }.Packs(Align.Center)
        );
    }

    /// <param name="engineName">The id of the command to begin with.</param>
    public void Init(IReadOnlyList<Command> commandList, string engineName, UIDetailedPerformanceElement detailedElement)
    {
        (_commands, _detailedPerformanceElement) = (commandList, detailedElement);
        Select(Math.Max(0, commandList.ToList().FindLastIndex(command => command.Id == engineName)));
    }

    public void NextOption() => Select(_selectedCommandIndex + 1);

    public void PreviousOption() => Select(_selectedCommandIndex - 1);

    public void ExecuteSwap() => _commands[_selectedCommandIndex].Execute();

    public void Open() => Visible = true;

    public void Close() => Visible = false;

    private void Select(int index)
    {
        _selectedCommandIndex = (index + _commands.Count) % _commands.Count;
        var engine = (CarEngine)_commands[_selectedCommandIndex].Args[0];
        _engineNameLabel.Text = Localized.Text(engine.Name);
        _detailedPerformanceElement!.UpdateContent(engine);
    }
}
