using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>How far a player is along the chests that battles bring. Steps count from 1.</summary>
public sealed record BattleChestData
{
    public int Step { get; init; } = 1;

    /// <summary>The first step whose chest waits to be opened; 0 for none.</summary>
    public int StepAvailableToOpenChest { get; init; }

    /// <summary>The look of the league in which that chest was earned.</summary>
    public int AvailableChestLeagueStyle { get; init; }

    /// <summary>For each step, the battles from the first one to the end of it.</summary>
    public IReadOnlyList<int> FinishBattles { get; init; } = [];

    /// <summary>Fought so far, over all steps.</summary>
    public int CurrentBattles { get; init; }

    /// <summary>To the next chest.</summary>
    public int BattlesToOpen { get; init; }

    public int AvailableChestCount { get; init; }

    /// <summary>The match that the player comes from has brought the only chest that waits.</summary>
    public bool IncrementChestCount { get; init; }

    public bool PremiumIsActive { get; init; }

    public bool PremiumKeysBonusEnabled { get; init; }

    /// <summary>For the whole row.</summary>
    public int MaxBattlesCount => FinishBattles.Count > 0 ? FinishBattles[^1] : 0;

    public int MaxChestCount => FinishBattles.Count;

    public static BattleChestData Create(
        ITharnDb tharnDb, ITharnCatalog catalog, TharnPlayerSnapshot player, BattleChest chest, bool afterBattle, bool premiumIsActive)
    {
        if (chest.IsDisabled) return new BattleChestData();
        var (count, battles) = (chest.ChestsCount, 0);
        var waiting = count > 0 ? chest.AvailableToOpenChestStep : 0;
        var data = new BattleChestData
        {
            Step = chest.Step,
            // The row was longer when the chest was earned.
            StepAvailableToOpenChest = Math.Min(waiting, chest.CurrentProgression().Count),
            AvailableChestLeagueStyle =
                waiting > 0 ? tharnDb.GetLeagueSettings(chest.GetChestLeague(waiting).Value)?.LeaguePopupGradColor ?? 0 : 0,
            FinishBattles = [.. chest.CurrentProgression().Select(entry => battles += entry.BattlesToOpen)],
            BattlesToOpen = chest.BattlesToReceiveChest,
            AvailableChestCount = count,
            PremiumIsActive = premiumIsActive,
            PremiumKeysBonusEnabled = catalog.PremiumConfig.BattleChestBonusEnabled,
        };
        data = data with { CurrentBattles = data.StartOf(data.Step) + chest.BattlesPlayed };
        var hasJustEnded = chest.BattlesPlayed == 0 || (data.Step == data.MaxChestCount && data.CurrentBattles == data.FinishOf(data.Step));
        return data with { IncrementChestCount = afterBattle && count == 1 && hasJustEnded };
    }

    /// <summary>The battles before a step.</summary>
    public int StartOf(int step) => FinishOf(step - 1);

    public int FinishOf(int step) => step < 1 ? 0 : FinishBattles[step - 1];
}
