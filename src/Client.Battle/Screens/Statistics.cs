using Client.View;
using Engine;
using Nexarch.Domain.Model.Game;
using Tharn.Common;
using Tharn.Meta;

namespace Client.Battle;

public enum PlayerColorType
{
    Ally = 0,
    Enemy = 1,
    Local = 2,
}

/// <summary>The best value of a match so far and whose it is; no name while nobody has one.</summary>
public sealed class TopInfo
{
    public float Value { get; set; }

    public string Name { get; set; } = "";

    public PlayerColorType Color { get; set; }
}

public sealed class CombatRanksData
{
    public TopInfo TopDamage { get; } = new();

    public TopInfo BestStreak { get; } = new();

    public TopInfo TopTowerDamage { get; } = new();

    public TopInfo TopTowersDestroyed { get; } = new();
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

/// <summary>A screen with a table of players.</summary>
public interface IPlayerStatisticTable
{
    void Refresh(IPlayerStatisticElement row, int tharnType, int rank, bool isEliminated);

    IPlayerStatisticElement CreateStatsElement(
        bool ally, bool self, string name, string clientId, string leagueId, int level, int maxLevel);
}

/// <summary>The table that a player holds up during the match.</summary>
public interface IMatchStatisticWindow : IExtendedWindow, IPlayerStatisticTable
{
    IBattleInfoBarWindow BattleInfoBar { get; }

    void Update();

    void UpdateCombatRanks(CombatRanksData data);
}

public enum PostCombatRewardsState
{
    Available = 0,
    Disabled = 1,
    Rewarded = 2,
}

/// <summary>The rewards of a match.</summary>
public sealed record PostCombatRewards
{
    public PostCombatRewardsState AdState { get; init; }

    public PostCombatRewardsState PremiumState { get; init; }

    public int BattleKeys { get; init; }

    public int BattleSoft { get; init; }

    public int BattleHard { get; init; }

    public int AdSoft { get; init; }

    public int AdHard { get; init; }

    public int AdKeys { get; init; }

    public int PremiumSoft { get; init; }

    public IReadOnlyList<TharnRewardLimit.FarmedRewardLimit> FarmedRewardLimits { get; init; } = [];

    public bool HasAdBonus => AdState == PostCombatRewardsState.Rewarded;

    public bool HasPremiumBonus => PremiumState == PostCombatRewardsState.Rewarded;

    public int TotalKeys => BattleKeys + (HasAdBonus ? AdKeys : 0);

    public int TotalSoft => BattleSoft + (HasAdBonus ? AdSoft : 0) + (HasPremiumBonus ? PremiumSoft : 0);

    public int TotalHard => BattleHard + (HasAdBonus ? AdHard : 0);
}

/// <summary>Results and rewards after a match, on two pages.</summary>
public interface IPostCombatStatisticWindow : IExtendedWindow, IPlayerStatisticTable
{
    UIMessage Continue { get; }

    UIMessage Switch { get; }

    UIMessage ShowAd { get; }

    UIMessage GetPremium { get; }

    void UpdateTeamData(uint allyTeam, uint team, uint winTeam, MatchMode mode, int score, int playerConnected, int playerEliminated);

    void Update(uint allyTeam, uint winTeam, MatchEndReason matchEndReason);

    /// <summary>Until the first call there is only the page with the tables.</summary>
    void SetRewards(PostCombatRewards rewards);

    void SetDropTeam(TharnPlayerSnapshot player);

    /// <param name="player">Before the match.</param>
    void SetPlayerExpUpdates(TharnPlayerSnapshot player, int expChange);

    /// <param name="player">Before the match.</param>
    void SetLeagueData(LeagueTransition leagueTransition, TharnPlayerSnapshot player, TharnCatalog catalog, int ratingChange);

    /// <summary>Cards for the player's own; in the tables everybody's medals, rating and final place.</summary>
    void SetAchievements(IReadOnlyCollection<GameResult.Player> participants, IReadOnlyCollection<Achievement> ownAchievements);

    void ShowTutorialFlag();

    void HideAllTutorialFlags();

    void SwitchWindows();

    void UpdateRewardLimitTimer(TimeSpan delay);
}

/// <summary>Offers more of the rewards for a video.</summary>
public interface IPostCombatVideoAdPopup : IExtendedWindow
{
    UIMessage MainMenu { get; }

    UIMessage ShowAd { get; }

    void SetData(int softFrom, int softTo, int hardFrom, int hardTo, int keysFrom, int keysTo, int bonus);
}
