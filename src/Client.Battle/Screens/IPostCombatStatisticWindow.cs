using Client.View;
using Nexarch.Domain.Model.Game;
using Tharn.Common;
using Tharn.Meta;

namespace Client.Battle;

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

public enum PostCombatRewardsState
{
    Available = 0,
    Disabled = 1,
    Rewarded = 2,
}
