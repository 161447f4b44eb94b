/*
 * Builds the figures on a creature's card from its balance and from what it wears. The constructor
 * copies the bare figures, and Create starts from those and folds in the UiStatMods of the details
 * found in the weapon and armor slots. A slot without a detail adds nothing, so a creature with
 * empty slots gets its bare figures back.
 */
using Tharn.Meta;

namespace Client.Lobby;

using Tharn = global::Tharn.Meta.Tharn;

/// <summary>The numbers on a creature's card.</summary>
public readonly record struct TharnStatsData(int HP, int FactionHp, double Speed, int DPS, int FactionDMG, int Range, int Lives)
{
    public TharnStatsData(TharnBalance balance) : this(
        balance.TharnStats.HP, balance.TharnStats.FactionHP, balance.TharnStats.Speed, balance.TharnStats.DPS,
        balance.TharnStats.FactionDmg,
        balance.TharnStats.Range, balance.Lives)
    {
    }

    /// <summary>With what the creature's modules add. Each adds whole numbers, as a share of the creature's own.</summary>
    public static TharnStatsData Create(Tharn tharn, TharnBalance balance)
    {
        var own = new TharnStatsData(balance);
        // Each share is taken of own, not of the running sum, so modules don't compound and their
        // order doesn't matter. The cast drops the fraction for each module separately: with 250
        // HP, two mods of 0.15 add 37 each, 74 together and not 75.
        return tharn.WeaponSlots.SelectMany(slot => slot.TryGetDetail()).Select(detail => detail.Blueprint.UiStatMods)
            .Concat(tharn.ArmorSlots.SelectMany(slot => slot.TryGetDetail()).Select(detail => detail.Blueprint.UiStatMods))
            .Aggregate(own, (stats, mods) => new TharnStatsData(
                stats.HP + (int)(mods.HPMod * own.HP),
                stats.FactionHp + (int)(mods.FactionHPMod * own.FactionHp),
                stats.Speed + (int)(mods.SpeedMod * own.Speed),
                stats.DPS + (int)(mods.DPSMod * own.DPS),
                stats.FactionDMG + (int)(mods.FactionDmgMod * own.FactionDMG),
                stats.Range + (int)(mods.RangeMod * own.Range),
                stats.Lives + (int)(mods.LivesMod * own.Lives)));
    }
}
