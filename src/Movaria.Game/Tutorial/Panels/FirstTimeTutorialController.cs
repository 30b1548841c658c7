using System.Text.Json.Serialization;

namespace Movaria.Game.Tutorial.Panels;

[JsonConverter(typeof(JsonStringEnumConverter<FirstTimeTutorialPopups>))]
public enum FirstTimeTutorialPopups
{
    Welcome = 1,
    StartEngine = 2,
    PutOnSeatbelt = 3,
    Accelerate = 4,
    SlowDown = 5,
    Blinker = 6,
    GPS = 7,
    TrafficSign = 8,
    TiltControl = 9,
    SteeringControl = 10,
    ArrowControl = 11,
    Mistakes = 12,
}

/// <summary>
/// Shows the tips that the learner's car has reached, one at a time, and each once in an attempt. Who doesn't need one yet may
/// need it when he comes by again.
/// </summary>
public sealed class FirstTimeTutorialController : Component
{
    private readonly Queue<InteractWithControl> _panelsQueue = [];
    private readonly HashSet<InteractWithControl> _shown = [];
    private InteractWithControl? _activePanel;

    public required IReadOnlyDictionary<FirstTimeTutorialPopups, InteractWithControl> MappedPanels { get; init; }

    /// <summary>Shown in this order before all others, and again after a restart.</summary>
    public IReadOnlyList<InteractWithControl> StartPanels { get; init; } = [];

    protected override void OnCreated()
    {
        foreach (var panel in MappedPanels.Values.Union(StartPanels))
        {
            panel.PanelCompleted += panel.Close;
            panel.Hidden += ShowNext;
        }

        Listen(Topics.UI.SHOW_TUTORIAL_PANEL, Enqueue);
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, Reset);
    }

    protected override void OnStarted() => Begin();

    private void Begin()
    {
        foreach (var panel in StartPanels)
            _panelsQueue.Enqueue(panel);
        if (!_activePanel.IsAlive)
            ShowNext();
    }

    /// <summary>A tip without a panel is left out.</summary>
    private void Enqueue(FirstTimeTutorialPopups id)
    {
        if (!MappedPanels.TryGetValue(id, out var panel))
            return;

        _panelsQueue.Enqueue(panel);
        if (!_activePanel.IsAlive)
            ShowNext();
    }

    private void ShowNext()
    {
        _activePanel = null;
        while (_panelsQueue.TryDequeue(out var next))
        {
            if (_shown.Contains(next) || !next.IsWanted())
                continue;

            _shown.Add(_activePanel = next);
            next.Open();
            return;
        }
    }

    private void Reset()
    {
        _panelsQueue.Clear();
        _shown.Clear();
        _activePanel.Alive?.Close();
        Begin();
    }
}
