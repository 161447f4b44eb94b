using System.Numerics;
using Tharn.Common;
using Tharn.Sim.Systems;
using Entity = Tharn.Common.RuleBook.Entity;

namespace Tharn.Tests.Systems;

/// <summary>Perks that no match gives yet. Each system runs alone, on creatures that have its rows.</summary>
public sealed class PerkTests : IDisposable
{
    private static readonly Vector3 Place = new(0, 0, -40);
    private readonly RulesMatch _match = new();
    private readonly EffectFactory _effects = new(isServer: true);
    private readonly TharnBuilder _builder = new();

    public void Dispose() => _match.Dispose();

    [Fact]
    public void SteadyHitsRaiseTheStageOfRapidFireAndAPauseLowersIt()
    {
        var id = Add(rules =>
        {
            var perk = rules.AddDropTeamRapidFirePerk();
            (perk.HitCountThreshold, perk.MaxStageCount, perk.StageDurationTicks) = (3, 2, 10);
            (perk.RangePerStage, perk.CooldownTicksPerStage) = (5, -0.5f);
        });
        var system = new RapidFirePerkSystem();
        var stages = new List<int>();
        foreach (var hits in (int[])[3, 3, 3, 2])
        {
            _match.Rows.RapidFirePerk[id]!.HitCount = hits;
            _match.State.Time += 10;
            _match.Rows.EffectModifiers[id]!.Reset();
            system.Execute(_match.State);
            stages.Add(_match.Rows.RapidFirePerk[id]!.Stage);
        }

        Assert.Equal([1, 2, 2, 1], stages);
        Assert.Equal(
            (5, -0.5f),
            (_match.Rows.EffectModifiers[id]!.AttackRangeIncreaseFlat, _match.Rows.EffectModifiers[id]!.AttackCooldownReductionFlat));
    }

    [Fact]
    public void AKillHealsLoadsAndShortensACooldown()
    {
        var effect = _match.AddEffect(EffectType.Haste, 1);
        var killer = Add(rules =>
        {
            var perks = rules.AddDropTeamPerks();
            (perks.HealOnKillRatio, perks.MaxHealOnKillRatio, perks.RestoreChargeOnKillCount, perks.AbilityCooldownMod) = (0.5f, 0.3f, 2,
                0.5f);
            rules.AddOnKillTriggers().Add().EffectRulesId = effect;
            rules.DropTeamWeapon!.WeaponCount = 1;
            rules.AddDropTeamWeaponCharge().MaxChargeCount = 3;
            var ability = _match.AddAbility(rules, _ => { });
            (ability.Type, ability.CooldownTicks) = (AbilityType.Sniper, 15);
        });
        _match.Health(killer).CurrentHealth = 100;
        _match.Rows[Add()]!.AddKill().KillerId = killer;
        _match.Rows[Add()]!.AddKill();
        new PerkOnKillSystem(_effects).Execute(_match.State);

        Assert.Equal(300, _match.Rows.IncomingHealingDelayed[killer]!.CmpAt(0).Amount);
        Assert.Equal(5, _match.Rows.WeaponCharge.CmpAt(0).CurrentChargeCount);
        Assert.Equal(effect, Assert.Single(_match.Rows.EffectList[killer]!.Items.ToArray()).EffectRulesId);

        // The next cooldown lasts half as long, rounded to the even number; the one after it is whole again.
        _match.Rows.Kill.Clear();
        var ability = _match.Rows.Ability.CmpAt(0);
        var cooldowns = new List<int>();
        for (var i = 0; i < 2; i++)
        {
            _match.Rows.Input[killer]!.AbilityButtonPressedMask[0] = true;
            _match.TickUntil(() => ability.Stage == AbilityStage.Cooldown, 40);
            cooldowns.Add(ability.StageEndTick - ability.StageStartTick);
            _match.TickUntil(() => ability.Stage == AbilityStage.Idle, 40);
        }

        Assert.Equal([8, 15], cooldowns);
    }

    [Fact]
    public void WhoIsHitOftenSuffersMoreAndBurnsInTheEnd()
    {
        var burn = _match.AddEffect(EffectType.BurnPercentage, 0.1f, 10);
        var attacker = Add(rules =>
        {
            var stacks = rules.AddDropTeamWeaponDamageStackPerk();
            (stacks.StacksMax, stacks.Lifetime, stacks.ExtraDamagePerStack) = (2, 20, 0.5f);
            (rules.AddDropTeamArsonistPerk().TriggerHealthRatio, rules.DropTeamArsonistPerk!.BurnEffectId) = (0.4f, burn);
        });
        var victim = Add(team: 1);
        var (memory, arson) = (new WeaponDamageStackPerkSystem(), new ArsonistPerkSystem(_effects));
        foreach (var expected in (float[])[100, 150, 200, 200])
        {
            var hit = DamageUtils.CreateDamage(_match.State, attacker, victim, 100, RulesMatch.Bullet, 0, 0);
            new DamagePipelineSystemGroup().Execute(_match.State);
            Assert.Equal(expected, hit.Amount);
            memory.Execute(_match.State);
            arson.Execute(_match.State);
            _match.Rows.OutgoingDamage.Clear();
        }

        Assert.Equal(burn, Assert.Single(_match.Rows.EffectList[victim]!.Items.ToArray()).EffectRulesId);
        Assert.Equal(200, _match.Rows.TargetsHitByWeaponHistory[attacker]!.CmpAt(0).Damage);
        _match.State.Time += 21;
        memory.Execute(_match.State);
        Assert.Equal(0, _match.Rows.TargetsHitByWeaponHistory[attacker]!.Count);
    }

    [Fact]
    public void LowReservesHelpACreature()
    {
        var (first, second) = (_match.AddEffect(EffectType.Haste, 1), _match.AddEffect(EffectType.Root, 1));
        var id = Add(rules =>
        {
            rules.DropTeamMember!.LowHealthRatio = 0.3f;
            rules.AddDropTeamLowHealthPerk();
            rules.AddLowHealthTriggers().Add().EffectRulesId = first;
            rules.AddDropTeamLowWeaponChargePerk().EffectRulesId = second;
            rules.DropTeamWeapon!.WeaponCount = 2;
            rules.AddDropTeamWeaponCharge();
        });
        void Run()
        {
            new LowHealthPerkSystem(_effects).Execute(_match.State);
            new LowWeaponChargePerkSystem(_effects).Execute(_match.State);
        }

        foreach (var charge in _match.Rows.WeaponCharge.Values) charge.CurrentChargeCount = 1;
        _match.Health(id).CurrentHealth = 301;
        Run();
        Assert.Equal(0, _match.Rows.EffectList[id]!.Count);
        _match.Health(id).CurrentHealth = 300;
        _match.Rows.WeaponCharge.CmpAt(1).CurrentChargeCount = 0;
        Run();
        Run();
        Assert.Equal([first, second], _match.Rows.EffectList[id]!.Items.ToArray().Select(effect => effect.EffectRulesId));
    }

    [Fact]
    public void OwnTowersStrengthenWhoeverIsNearAndBrokenWeakSpotsWhoeverBrokeThem()
    {
        var (near, broke) = (_match.AddEffect(EffectType.Haste, 1), _match.AddEffect(EffectType.Root, 1));
        var id = Add(rules =>
        {
            rules.AddDropTeamPerks().TowerProximityBonusRange = 20;
            rules.AddTowerProximityTriggers().Add().EffectRulesId = near;
            rules.AddDropTeamTowerWeakSpotKillPerk();
            rules.AddOnTowerWeakspotDestroyTriggers().Add().EffectRulesId = broke;
        });
        var towerId = _match.Rows.CaptureTower.IdAt(0);
        var system = new TowerProximityPerkSystem(_effects);
        foreach (var (z, team, isNear) in ((float, int, bool)[])[(-10, 1, false), (-10, 0, true), (-40, 0, false)])
        {
            _match.MoveTo(id, new Vector3(0, 0, z));
            _match.Rows.TeamRef[towerId]!.TeamId = _match.Team(team);
            system.Execute(_match.State);
            Assert.Equal(isNear, EffectUtils.FindEffect(_match.Rows.EffectList[id]!, near) is not null);
        }

        _match.Rows.TowerWeakSpotKill.Insert(towerId + 1).KillerId = id;
        new TowerWeakspotDestroyPerkSystem(_effects).Execute(_match.State);
        Assert.NotNull(EffectUtils.FindEffect(_match.Rows.EffectList[id]!, broke));
    }

    [Fact]
    public void WhoHangsOnOneArcSharesWhatOthersDo()
    {
        var tesla = Add(rules =>
            (rules.AddDropTeamTeslaGunPerk().DamageDivisionRatio, rules.DropTeamTeslaGunPerk!.DamageTypeIndex) = (0.2f, RulesMatch.Blast));
        var friend = Add();
        var (carrier, linked, beyond) = (Add(team: 1), Add(team: 1), Add(team: 1));
        var emitter = _match.Rows[carrier]!.AddElectricArcEmitterList().Add();
        (emitter.OwnerId, emitter.DropTeamId, emitter.BounceCount) = (tesla, _match.MemberOf(tesla), 1);
        foreach (var id in (uint[])[linked, beyond]) _match.Rows[carrier]!.AddElectricArcList().Add().TransformId = id;
        DamageUtils.CreateDamage(_match.State, friend, linked, 100, RulesMatch.Bullet, 0, 0);
        DamageUtils.CreateDamage(_match.State, friend, beyond, 100, RulesMatch.Bullet, 0, 0);
        DamageUtils.CreateDamage(_match.State, tesla, linked, 100, RulesMatch.Bullet, 0, 0);
        new TeslaGunDamageDivisionPerkSystem().Execute(_match.State);

        var share = Assert.Single(_match.Rows.OutgoingDamageDelayed[friend]!.Items.ToArray());
        Assert.Equal((carrier, 20f, RulesMatch.Blast), (share.TargetId, share.Amount, share.DamageTypeIndex));
        Assert.Null(_match.Rows.OutgoingDamageDelayed[tesla]);
    }

    private uint Add(Action<Entity>? rules = null, int team = 0)
    {
        var id = _match.Add(team, Place + new Vector3(_match.Rows.Avatar.Count * 5, 0, 0), rules);
        var member = _match.MemberOf(id);
        _builder.AddPerks(_match.State, _match.Rows[id]!, member, _match.Rules.DropTeamMember[member]!);
        return id;
    }
}
