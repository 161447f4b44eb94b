using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The testers' panel, which slides in from the right.</summary>
public sealed class CheatScreen : Component
{
    private readonly SequenceSlot _sequence = new();

    /// <summary>It is authored out of the window, with only its tab in it.</summary>
    [Authored]
    private RectTransform _cheatPanel = null!;

    /// <summary>There only while some of it can be seen.</summary>
    [Authored]
    private SceneObject _content = null!;

    [Authored]
    private Button _tab = null!;

    public SharedCheats Shared = new();
    public GameCheats Game = new();

    public bool IsOpen { get; private set; }

    protected override void OnCreated()
    {
        _tab.Clicked.AddListener(Toggle);
        // In a fight the mouse aims, and can't press the tab.
        KeyStep.Add(SceneObject, () =>
        {
            if (Runtime.Input.WasPressed(Key.F2)) Toggle();
        });
    }

    protected override void OnDestroyed() => _sequence.Kill();

    private void Toggle()
    {
        (IsOpen, _content.Active) = (!IsOpen, true);
        _sequence.Restart().Unscaled().X(_cheatPanel, IsOpen ? 0 : _cheatPanel.Size.X, 0.25f).Call(() => _content.Active = IsOpen);
    }

    /// <summary>The buttons that work anywhere.</summary>
    public sealed class SharedCheats
    {
        public Button FinishTutorial = null!;
        public Button NonFatalCrashCommandButton = null!;
    }

    /// <summary>The buttons that need a match.</summary>
    public sealed class GameCheats
    {
        public SceneObject Content = null!;
        public Button SwitchOnBots = null!;
        public Button SwitchOffBots = null!;
        public Button MaxTokensCommandButton = null!;
        public Button ZeroTokensCommandButton = null!;
        public Button HasteCommandButton = null!;
        public Button NextSpawnTpButton = null!;
        public Button PrevSpawnTpButton = null!;

        /// <summary>One for each <see cref="Tharn.Sim.Systems.CheatKillCommandType"/>.</summary>
        public Button[] KillButtons = [];

        /// <summary>One for each <see cref="Screens.CheatEndGameCommandType"/>.</summary>
        public Button[] EndGameButtons = [];
    }
}
