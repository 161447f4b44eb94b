/*
 * Adds the perk components a drop team member has rules for and deletes perk components from an
 * avatar. The rule book is keyed by member, the components sit on the avatar's entity, so each
 * rule found under memberId becomes a row under entity.Id.
 */
using Tharn.Common.RuleBook;
using Entity = Tharn.Common.WorldState.Entity;

namespace Tharn.Sim.Systems;

public sealed partial class TharnBuilder
{
    /// <summary>Rows of the perks that the member has rules for. No match gives perks yet.</summary>
    public void AddPerks(GameState gs, Entity entity, uint memberId, DropTeamMember member)
    {
        var rules = gs.RuleBook;
        // The ratio is turned into health points here: 0.3 of 1000 gives a threshold of 300.
        if (rules.DropTeamLowHealthPerk[memberId] is not null)
            entity.AddLowHealthPerk().LowHealthThreshold = member.LowHealthRatio * member.MaxHealth;
        // An empty trigger list counts as no perk. With triggers present, the member must also
        // have a DropTeamPerks row, since the range comes from there.
        if (rules.TowerProximityTriggers[memberId] is { Count: > 0 })
            entity.AddTowerProximityPerk().Range = rules.DropTeamPerks[memberId]!.TowerProximityBonusRange;
        if (rules.DropTeamMineOnBouncePerk[memberId] is not null) entity.AddMineList();
        // The first stage change is due one full stage duration from now.
        if (rules.DropTeamRapidFirePerk[memberId] is { } rapidFire)
            entity.AddRapidFirePerk().NextStageTick = gs.Time + rapidFire.StageDurationTicks;
        if (rules.DropTeamWeaponDamageStackPerk[memberId] is not null) entity.AddTargetsHitByWeaponHistory();
        if (rules.DropTeamAccuracyBonusPerk[memberId] is not null) entity.AddSniperProjectileImpactCounter();
        if (rules.DropTeamWeaponHitCountdownPerk[memberId] is not null) entity.AddWeaponHitCountdownPerk();
        if (rules.DropTeamTowerWeakSpotKillPerk[memberId] is not null) entity.AddTowerWeakSpotKillPerk();
        if (rules.DropTeamResidualDamageZonePerk[memberId] is not null) entity.AddDamageZoneList();
        if (rules.DropTeamLowWeaponChargePerk[memberId] is not null) entity.AddLowWeaponChargePerk();
    }

    /// <summary>
    /// Goes by entity alone and does not ask which perks the member had. The MineList is deleted in
    /// StripWeapons.
    /// </summary>
    public void DeletePerks(GameState gs, Entity entity)
    {
        var world = gs.WorldState;
        Delete(
            entity.Id, world.LowHealthPerk, world.TowerProximityPerk, world.RapidFirePerk, world.TargetsHitByWeaponHistory,
            world.WeaponHitCountdownPerk, world.TowerWeakSpotKillPerk, world.SniperProjectileImpactCounter, world.DamageZoneList);
    }
}
