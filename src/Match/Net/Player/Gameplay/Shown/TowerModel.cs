using Tharn.Common.WorldState;
using Tharn.Sim;

namespace Tharn.Net.Gameplay;

public enum TowerCaptureState
{
    Inactive = 0,
    Captured = 1,
}

/// <summary>Whose tower it is, as the player sees it.</summary>
public enum TowerColorState
{
    Neutral = 0,
    Ally = 1,
    Enemy = 2,
}

/// <summary>One capture tower for the views.</summary>
public sealed class TowerModel
{
    private uint _clientTeamId;

    public uint TowerId { get; private set; }

    /// <summary>Which tower of the map it is.</summary>
    public int BodyIndex { get; private set; }

    public int WeakSpotCount => WeakSpots.Length;

    public float CaptureProgress { get; private set; }

    public TowerCaptureState CaptureState { get; private set; }

    public TowerColorState ColorState { get; private set; }

    public bool IsTutorialActive { get; private set; }

    public TowerWeakSpotModel[] WeakSpots { get; private set; } = [];

    public void Init(GameState gs, uint towerId, CaptureTower tower, uint clientTeamId)
    {
        _clientTeamId = clientTeamId;
        TowerId = towerId;
        if (gs.RuleBook.CaptureTower[tower.RulebookId] is not { } rules) return;
        BodyIndex = rules.TowerIndex;
        WeakSpots = new TowerWeakSpotModel[rules.WeakSpotCount];
        for (var i = 0; i < WeakSpots.Length; i++) WeakSpots[i] = new TowerWeakSpotModel();
    }

    public void Update(GameState gs, uint towerId, CaptureTower tower, bool tutorialIsActive)
    {
        TowerId = towerId;
        CaptureProgress = tower.CaptureProgress;
        CaptureState = GetTowerState(tower);
        ColorState = GetColorState(tower);
        IsTutorialActive = tutorialIsActive && CaptureState != TowerCaptureState.Captured;
    }

    public static TowerCaptureState GetTowerState(CaptureTower tower) =>
        tower.State == CapturePointState.Captured ? TowerCaptureState.Captured : TowerCaptureState.Inactive;

    public TowerColorState GetColorState(CaptureTower tower) =>
        tower.CaptureTeamId == 0 ? TowerColorState.Neutral
        : tower.CaptureTeamId == _clientTeamId ? TowerColorState.Ally
        : TowerColorState.Enemy;
}

public sealed class TowerWeakSpotModel
{
    public bool IsAlive { get; private set; }

    public bool IsTutorialActive { get; private set; }

    public float MaxHealth { get; private set; }

    public float CurrentHealth { get; private set; }

    public void Update(GameState gs, uint weakSpotId, bool tutorialIsActive)
    {
        var health = gs.WorldState.Health[weakSpotId];
        IsAlive = health is not null;
        CurrentHealth = health?.CurrentHealth ?? 0;
        MaxHealth = health?.MaxHealth ?? 0;
        IsTutorialActive = tutorialIsActive;
    }
}
