using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The table that a player holds up during the match.</summary>
public interface IMatchStatisticWindow : IExtendedWindow, IPlayerStatisticTable
{
    IBattleInfoBarWindow BattleInfoBar { get; }

    void Update();

    void UpdateCombatRanks(CombatRanksData data);
}

/// <summary>A screen with a table of players.</summary>
public interface IPlayerStatisticTable
{
    void Refresh(IPlayerStatisticElement row, int tharnType, int rank, bool isEliminated);

    IPlayerStatisticElement CreateStatsElement(
        bool ally, bool self, string name, string clientId, string leagueId, int level, int maxLevel);
}

/// <summary>One player's row in a table of results.</summary>
public interface IPlayerStatisticElement : IDisposable
{
    int TharnType { get; set; }

    bool IsEliminated { get; set; }

    /// <summary>A shown number changed, so the rows may have to be sorted.</summary>
    bool HasChanges { get; set; }

    void SetData(uint kills, uint death, uint assists, float damage);

    void SetRoleSprite(Sprite? icon, int rank);

    void SetWaitingForChooseTharn();

    void SetEliminated();
}

public enum PlayerColorType
{
    Ally = 0,
    Enemy = 1,
    Local = 2,
}

public sealed class CombatRanksData
{
    public TopInfo TopDamage { get; } = new();

    public TopInfo BestStreak { get; } = new();

    public TopInfo TopTowerDamage { get; } = new();

    public TopInfo TopTowersDestroyed { get; } = new();
}

/// <summary>The best value of a match so far and whose it is; no name while nobody has one.</summary>
public sealed class TopInfo
{
    public float Value { get; set; }

    public string Name { get; set; } = "";

    public PlayerColorType Color { get; set; }
}
