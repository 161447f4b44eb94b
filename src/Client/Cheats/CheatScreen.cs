using Client.Screens;
using Client.View;
using Engine;

namespace Client.Cheats;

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
    public MetaCheats Meta = new();

    /// <summary>The first of those that are there is open at first.</summary>
    public CheatTab[] Tabs = [];

    public bool IsOpen { get; private set; }

    /// <summary>Leaves the tabs for what works at a place, and anywhere.</summary>
    public void ShowTabs(CheatWindowCategories place)
    {
        foreach (var tab in Tabs) tab.Button.SceneObject.Active = tab.Category == place || tab.Category == CheatWindowCategories.Shared;
        if (!Array.Exists(Tabs, static tab => tab.Button.SceneObject.Active && tab.Content.Active))
            Open(Tabs.First(static tab => tab.Button.SceneObject.Active));
    }

    protected override void OnCreated()
    {
        _tab.Clicked.AddListener(Toggle);
        foreach (var tab in Tabs) tab.Button.Clicked.AddListener(() => Open(tab));
        // In a fight the mouse aims, and can't press the tab.
        KeyStep.Add(SceneObject, () =>
        {
            if (Runtime.Input.WasPressed(Key.F2)) Toggle();
        });
    }

    protected override void OnDestroyed() => _sequence.Kill();

    private void Open(CheatTab opened)
    {
        foreach (var tab in Tabs) tab.Content.Active = tab == opened;
    }

    private void Toggle()
    {
        (IsOpen, _content.Active) = (!IsOpen, true);
        _sequence.Restart().Unscaled().X(_cheatPanel, IsOpen ? 0 : _cheatPanel.Size.X, 0.25f).Call(() => _content.Active = IsOpen);
    }

    /// <summary>A page of the panel, and the button that opens it.</summary>
    public sealed class CheatTab
    {
        public CheatWindowCategories Category;
        public Button Button = null!;
        public SceneObject Content = null!;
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
    /// <summary>What belongs to the lobby.</summary>
    public sealed class MetaCheats
    {
        public Button RefreshProfileButton = null!;
        public Button UpgradeFromMinimumToUp = null!;
        public Button UpgradeFromMinimumToUp5x = null!;
        public Button Show3dProfile = null!;
        public Button Hide3dProfile = null!;
        public Button Show3dProfileTharn = null!;
        public Button InvokePreRegPurchase = null!;
        public Button InvokeCheatPurchaseAnalytics = null!;
        public Button MakeTharnPhoto = null!;

        /// <summary>Numbers of creature, armour, scope, ammo and barrel.</summary>
        public InputField[] PhotoFields = [];
        public RawImage TharnPhoto = null!;
    }
}
