using Engine;
using Tharn.Common.RuleBook;
using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>
/// Reads from the rule book which effects a match may show and how many at once, loads them and fills the pool with them.
/// </summary>
public sealed class FxSupplies(IFxProvider fxProvider, FxPool pool)
{
    /// <summary>The pool takes an effect back within a second after its delay. The other one is to spare.</summary>
    private const double Lateness = 2;

    /// <summary>One that is shown, and one that still fades.</summary>
    private const int Overlapping = 2;

    /// <summary>Flashes come once a second at most, and are away for three.</summary>
    private const int Flashes = 3;

    /// <summary>No magazine lets a weapon keep up its rate of fire for long.</summary>
    private const int MostProjectilesOfACreature = 48;

    /// <summary>Never do all players play the same creature, and fire all they have at once.</summary>
    private const int MostCopies = 128;

    private readonly Dictionary<FxBehavior, Need> _needs = [];

    /// <summary>Call again when more players have come: only what is lacking is made.</summary>
    public void Fill(GameState gs)
    {
        foreach (var (id, member) in gs.RuleBook.DropTeamMember)
        {
            AddWeapon(member, gs.RuleBook.DropTeamWeapon[id]?.WeaponCount ?? 0, gs.RuleBook.DropTeamProjectile[id]);
            AddStatuses(member);
            AddFaction(member);
        }

        foreach (var (_, rules) in gs.RuleBook.AbilityRules)
        {
            if (gs.RuleBook.DropTeamMember[rules.DropTeamMemberId] is { } member) AddAbility(member, rules);
        }

        foreach (var (prefab, need) in _needs) pool.Reserve(prefab, Math.Min(need.ByPlayer.Values.Sum(), MostCopies), need.Prepare);
    }

    private void AddWeapon(DropTeamMember member, int weapons, DropTeamProjectile? shot)
    {
        if (fxProvider.GetWeaponFx(member.TharnDbId) is not { } fx) return;
        foreach (var hit in (string[])[fx.Hits.Tharn, fx.Hits.Geometry, fx.Hits.Tower, fx.Hits.Nothing, fx.Hits.Bounce])
            Add(member, hit, 0);
        Add(member, fx.Shot, weapons * Overlapping);
        Add(member, fx.Laser, weapons * Overlapping);
        Add(member, fx.Charge, weapons);
        if (fx.Laser.Length > 0) Add(member, ElectricArcView.FileName, weapons);
        if (shot is null || fxProvider.Find<ProjectileBehavior>(fx.Bullet) is not { } bullet) return;
        var awayTicks = shot.ProjectileLifeDuration + ((bullet.DestroyDelayS + Lateness) * GameState.Hz);
        var flying = weapons * Math.Max(shot.ProjectilesPerShot, 1) * (int)Math.Ceiling(awayTicks / Math.Max(shot.CooldownTicks, 1));
        Add(
            member, bullet, Math.Min(flying, MostProjectilesOfACreature),
            copy => (copy as ProjectileBehaviorSpray)?.AdjustCurves(shot.ProjectileLifeDuration));
    }

    private void AddAbility(DropTeamMember member, AbilityRules rules)
    {
        foreach (var stage in fxProvider.GetAbilityFx(member.TharnDbId)?.Stages ?? [])
        {
            if (stage.AbilityType != rules.Type) continue;
            Add(member, stage.Prefab, Overlapping);
            if (fxProvider.Find<PterodactylsFxBehaviour>(stage.Prefab) is not { } strike) continue;
            foreach (var (part, count) in strike.Parts)
            {
                Add(
                    member, part, count, static copy => copy.GetComponent<LineRenderer>()?.Tint(Color.White));
            }
        }
    }

    private void AddStatuses(DropTeamMember member)
    {
        if (fxProvider.GetEffectFx(member.TharnDbId) is not { EffectApplicationFx: var flashes } fx) return;
        foreach (var status in fx.Effects) Add(member, status.Prefab, 1);
        foreach (var flash in (string[])[flashes.PositivePrefab, flashes.NegativePrefab, flashes.HealPrefab]) Add(member, flash, Flashes);
    }

    private void AddFaction(DropTeamMember member)
    {
        if (fxProvider.GetFactionFx(member.TharnDbId) is not { } fx) return;
        foreach (var link in (FxLink[])[fx.Rage, fx.HealthRegen, fx.MarkSource, fx.MarkTarget, fx.MarkApplication])
            Add(member, link.PrefabName, Overlapping);
    }

    private void Add(DropTeamMember member, string? name, int count) => Add(member, fxProvider.Find<FxBehavior>(name), count, null);

    private void Add(DropTeamMember member, FxBehavior? prefab, int count, Action<FxBehavior>? prepare)
    {
        // What the effect engine draws needs no copies.
        if (prefab is null || FxIds.Of(prefab) != -1) return;
        if (!_needs.TryGetValue(prefab, out var need)) _needs.Add(prefab, need = new Need([], prepare));
        // A player has one creature in the fight at a time.
        need.ByPlayer[member.AvatarId] = Math.Max(need.ByPlayer.GetValueOrDefault(member.AvatarId), count);
    }

    private sealed record Need(Dictionary<uint, int> ByPlayer, Action<FxBehavior>? Prepare);
}
