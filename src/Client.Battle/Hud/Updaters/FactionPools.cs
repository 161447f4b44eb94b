using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>A creature's health and whatever its faction protects it with, as health bars show them.</summary>
/// <param name="Shell">Armor, carapace or force protection; 0 where the faction has none.</param>
/// <param name="RegenProgress">Of force protection: how much of the wait before it grows again has passed.</param>
internal readonly record struct FactionPools(
    float Hp, float HpMax, float Shell = 0, float ShellMax = 0, bool IsRegenerating = false, float RegenProgress = 0)
{
    /// <summary>Null while a row that the faction needs is missing.</summary>
    public static FactionPools? Read(GameState state, uint avatarId, FactionType faction)
    {
        var world = state.WorldState;
        if (world.Health[avatarId] is not { } health) return null;
        var shell = faction switch
        {
            FactionType.Red => world.Armor[avatarId],
            FactionType.Green => world.Carapace[avatarId],
            FactionType.Blue => world.ForceProtection[avatarId],
            _ => null,
        };
        if (faction is FactionType.Default) return new FactionPools(health.CurrentHealth, health.MaxHealth);
        if (shell is null) return null;
        var regen = faction switch
        {
            FactionType.Red => world.HealthRegen[avatarId],
            FactionType.Green => world.CarapaceRegen[avatarId],
            _ => null,
        };
        return new FactionPools(
            health.CurrentHealth, health.MaxHealth, shell.CurrentHealth, shell.MaxHealth, regen is { IsActive: true },
            faction is FactionType.Blue ? GetRegenProgress(state, avatarId, shell) : 0);
    }

    private static float GetRegenProgress(GameState state, uint avatarId, Health shield)
    {
        var memberId = state.WorldState.Avatar[avatarId]?.SelectedDropTeamMemberId ?? 0;
        if (state.RuleBook.DropTeamForceProtection[memberId] is not { } rules) return 0;
        var cooldown = shield.CurrentHealth > 0 ? rules.NoDamageRegenCooldownTicks : rules.FullRegenCooldownTicks;
        if (cooldown <= 0) return 1;
        var lastDamage = state.WorldState.ForceProtectionLastDamage[avatarId]?.LastDamageTick ?? -1;
        return Math.Clamp(1 - ((cooldown + lastDamage - state.Time) / (float)cooldown), 0, 1);
    }
}
