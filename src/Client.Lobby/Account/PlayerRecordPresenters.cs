using Client.Content;
using Client.Texts;
using ReactiveBindings;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Five numbers: the team's power, victories, times best of a match, highest damage, and medals.</summary>
public sealed class PlayerStatsPresenter : Presenter
{
    public PlayerStatsPresenter(PlayerProfileProperties profile, TharnPlayerSnapshot player)
    {
        var record = player.Profile.BattleStatistics;
        int[] values =
        [
            player.DropTeam.FindAllInstalledTharn().Sum(tharn => tharn.FullPower.FullPower),
            record.WinGamesCount, record.MvpCount, record.TopDamage, record.GetAchievements().Sum(medal => medal.Count),
        ];
        profile.Stats.Fill(values.Length,
            (item, index) => Lifetime.Retain(new PlayerStatPresenter(new PlayerStatProperties(item), values[index])));
    }
}

public sealed class PlayerStatPresenter : Presenter
{
    private readonly IMutableProperty<bool> _tooltip;

    public PlayerStatPresenter(PlayerStatProperties stat, int value)
    {
        _tooltip = stat.TooltipOn;
        stat.Value.Value = value;
        Lifetime.Retain(stat.ShowTooltip.Subscribe(() => SetTooltip(true)));
        SetTooltip(false);
    }

    /// <summary>Off first, so that showing it again is a change.</summary>
    private void SetTooltip(bool isOn)
    {
        _tooltip.Value = false;
        _tooltip.Value = isOn;
    }
}

/// <summary>All medals, and how often the player has won each.</summary>
public sealed class PlayerMedalsPresenter : Presenter
{
    public PlayerMedalsPresenter(PlayerProfileProperties profile, AchievementDb db, TharnPlayerSnapshot player)
    {
        AchievementDb.AchievementItem[] medals =
        [
            db.BestInTeam, db.TopKillStreak, db.TopKills, db.TopDamage, db.TowerDestroyer, db.TopTowerDamage, db.TopAssists,
            db.TopTowerCapture,
            db.TopDeaths, db.TopTokens,
        ];
        var counts = player.Profile.BattleStatistics.GetAchievements().ToDictionary(medal => medal.Name, medal => medal.Count);
        profile.Medals.Fill(medals.Length, (item, index) =>
        {
            var (shown, medal) = (new PlayerMedalProperties(item), medals[index]);
            (shown.Icon.Value, shown.Name.Value) = ((int)medal.SmallMedal, medal.NameKey);
            shown.Count.Value = counts.GetValueOrDefault(medal.Name);
        });
    }
}

/// <summary>The creatures of the team, slot by slot.</summary>
public sealed class PlayerTharnSlotsTooltipPresenter : Presenter
{
    public PlayerTharnSlotsTooltipPresenter(PlayerProfileProperties profile, ITharnDb tharnDb, TharnPlayerSnapshot player)
    {
        var slots = player.DropTeam.FindAllOpenSlots().ToArray();
        profile.TharnSlots.Fill(slots.Length, (item, index) =>
        {
            var (shown, slot) = (new PlayerTharnSlotProperties(item), slots[index]);
            shown.Number.Value = StringExtensions.IntToRoman(slot.Number);
            shown.IsEmpty.Value = !slot.InstalledTharn.TryGetValue(out var tharn);
            if (tharn is null) return;
            shown.TharnName.Value = "@" + tharnDb.GetUi(tharn.TharnDbId)?.DisplayName;
            shown.TharnLevel.Value = tharn.Level;
            shown.TharnPower.Value = tharn.FullPower.FullPower;
            shown.TharnRank.Value = tharn.Grade;
        });
    }
}
