/*
 * Maps the recipe names used in content files to functions that write a perk's or gem's rows.
 * PerkRecipe.Write looks a name up and runs the function with a PerkWriter, which reads numbers by
 * key with a fallback and builds effects and triggers. An effect is connected in one of two ways:
 * through a trigger, or by storing its entity id in a perk row of the creature. Those rows are the
 * shared state, since a gem often fills fields beside those of its perk. Perks must therefore run
 * before their gems, or a gem finds no row or has its fields reset.
 */
using Tharn.Sim.Systems;
using static Tharn.Common.AbilityStage;
using static Tharn.Common.EffectTargetType;
using static Tharn.Common.EffectType;
using static Tharn.Sim.Rules.PerkWriter;

namespace Tharn.Sim.Rules;

/// <summary>
/// All perks and gems. A recipe says which rows the creature gets and which attributes their numbers come from; names that end in "Gem" are
/// made for a gem's slot of a perk. Gems that extend a perk do nothing where that perk is missing.
/// </summary>
internal static class PerkRecipes
{
    /// <summary>
    /// Content refers to these keys by exact spelling, letter case included; PerkRecipe reports an
    /// unknown name when it is read, and looking one up in Write would throw. The initializer
    /// assigns through the indexer, so a name entered twice raises no error and the later recipe
    /// replaces the earlier.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Action<PerkWriter>> All = new Dictionary<string, Action<PerkWriter>>
    {
        // Low health.
        ["AbilityLifeStealOnLowHealthPerk"] = p => OnLowHealth(p, AbilityLifeSteal, p.Gem("parametersNew/LowLifeAbilityLeechRatio", 0.41f)),
        ["DamageBoostOnLowHealthPerk"] = p => OnLowHealth(p, DamageBoost, p.Perk("parametersNew/LowLifeDamageMod", 1.5f)),
        ["WeaponLifeStealOnLowHealthPerk"] = p => OnLowHealth(p, WeaponLifeSteal, p.Gem("parametersNew/LowLifeWeaponLeechRatio", 0.2f)),

        // A number of hits.
        ["AttackSpeedOnHitCountPerk"] = p =>
            OnHitCount(p, AttackCooldownReduction, p.PerkDuration, p.Perk("parametersNew/HitCountAttackCooldownReductionMod", 0.5f)),
        ["HasteOnHitCountPerk"] = p => OnHitCount(p, Haste, p.GemDuration, p.Gem("parameters/SalvoFireAccelerationMod", 0.5f)),
        ["ResistanceOnHitCountPerk"] = p =>
            OnHitCount(p, DamageResistanceRockets, p.GemDuration, p.Gem("parametersNew/SolvoFireResistanceValue", 0.3f)),

        // Near an own tower.
        ["DamageBoostNearTowerGem"] = p => NearTower(p, Constant(p, DamageBoost, p.Perk("parametersNew/AllyTowerDamageMod", 0.15f))),
        ["ResistanceNearTowerGem"] = p => NearTower(p, Constant(p, DamageResistance, p.Gem("parametersNew/AllyTowerDamageRes", -0.13f))),
        ["HealNearTowerGem"] = p => NearTower(p, Periodic(
            p.Effect(HealOverTime, p.PerkDuration),
            p.Gem("parameters/AllyTowerHealAmount", 500),
            p.Gem("parameters/AllyTowerHealPeriod", 4))),

        // Kills.
        ["DamageBoostOnKillGem"] = p =>
            p.On(p.RuleBook.OnKillTriggers, Constant(p, DamageBoost, p.Gem("parametersNew/KillHealDamageBonusMod", 0.45f))),
        ["LifeStealOnKillPerk"] = p =>
            p.On(
                p.RuleBook.OnKillTriggers,
                p.Effect(LifeSteal, p.GemDuration).Constant.SetValue(p.Gem("parametersNew/KillHealLeechRatio", 0.5f))),
        ["CooldownModOnKill"] = p => p.Member.AddDropTeamPerks().AbilityCooldownMod = p.Perk("parameters/CooldownModOnKill", 0.5f),
        ["HealOnKillPerk"] = p =>
        {
            // The same row also takes the cooldown, charge and tower range of other recipes, so
            // set just the fields that belong to this one.
            var perks = p.Member.AddDropTeamPerks();
            perks.HealOnKillRatio = p.Perk("parametersNew/KillHealRatio", 0.1f);
            perks.MaxHealOnKillRatio = p.Perk("parametersNew/KillHealMaximumRatio", 0.5f);
        },
        ["RestoreChargeOnKillPerk"] = p => p.Member.AddDropTeamPerks().RestoreChargeOnKillCount = Whole(p.Perk("parameters/ChargeNum", 10)),
        ["TokenOnAssistPerk"] = p => p.Member.AddDropTeamTokenPerks().TokenBonusOnAssist = p.Gem("parameters/BonusTokens", 1),
        ["TokenOnKillPerk"] = p => p.Member.AddDropTeamTokenPerks().TokenBonusOnKill = p.Perk("parameters/BonusTokens", 2),
        ["TokenOnTowerWeakSpotKillPerk"] = p =>
            p.Member.AddDropTeamTokenPerks().TokenBonusOnWeakSpotKill = p.Gem("parameters/BonusTokens", 1),

        // A destroyed weak spot of a tower.
        ["DamageBoostOnTowerWeakspotDestroyPerk"] = p =>
        {
            var window = p.Member.AddDropTeamTowerWeakSpotKillPerk();
            // Keeps the longer time if the row already has one: with 8 s stored and 5 s read, 8 s
            // stay. A plain assignment would let a later, shorter perk cut the earlier one off.
            window.DurationTicks = Math.Max(window.DurationTicks, Window(p));
            OnWeakSpotDestroyed(p, DamageBoost, p.Perk("parametersNew/TowerWeakspotDamageMod", 0.25f));
        },
        ["LTharnDamageBoostOnTowerWeakspotDestroyPerk"] = p => OnWeakSpotDestroyed(
            p, LTharnDamageBoost, p.Gem("parameters/TowerWeakspotDamageL", 3) * p.Both("parametersNew/TowerWeakspotDamageMod", 0.3f)),
        ["MTharnDamageBoostOnTowerWeakspotDestroyPerk"] = p => OnWeakSpotDestroyed(
            p, MTharnDamageBoost, p.Gem("parameters/TowerWeakspotDamageM", 2) * p.Both("parametersNew/TowerWeakspotDamageMod", 0.3f)),

        // Weapon hits.
        ["AccuracyBonusPerk"] = p =>
        {
            var value = p.Perk("parametersNew/HitCountDamageBonusMod", 0);
            // Hits on enemies set this off, but the boost goes to the carrier itself. The number
            // of hits it takes is kept apart, in the accuracy row below.
            var trigger = p.OnWeaponHit(HitTargetType.Enemy, Self, Constant(p, DamageBoost, value));
            trigger.IsSniper = trigger.IsAccuracyPerk = true;
            p.Member.AddDropTeamAccuracyBonusPerk().ActivationCount = Whole(p.Perk("parameters/HitCount", 10));
        },
        ["WeakSpotDebuffPerk"] = p =>
            OnWeakSpotHit(p, Enemy, Constant(p, DamageVulnerability, p.Perk("parameters/HeadshotDebuffVulnValue", 0))),
        ["WeakSpotHealPerk"] = p => OnWeakSpotHit(p, Self, p.Effect(HealByPercentageOfAbsentHealth, p.GemDuration)
            .Constant.SetValue(p.Gem("parametersNew/HeadshotDebuffHealRatio", 0))),
        ["ChangeCooldownDurationOnWeakSpotHitPerk"] = p =>
        {
            // Makes no effect and no trigger; the three numbers in this row are the whole perk.
            var cooldown = p.Member.AddDropTeamChangeCooldownDurationPerk();
            cooldown.MaxModifierValue = p.Gem("parametersNew/HeadshotDebuffCooldownMaxMod", 0.85f);
            cooldown.CooldownModifierDelta = p.Gem("parametersNew/HeadshotDebuffCooldownMod", 0.1f);
            cooldown.WeakSpotHeat = p.Gem("parametersNew/HeadshotDebuffWeakSpotHeatRatio", 0.1f);
        },
        ["WeaponDamageStackPerk"] = p =>
        {
            // ArsonistGem writes the Lifetime of this same kind of row, so on a creature that has
            // both the recipe that runs last decides it.
            var stacks = p.Member.AddDropTeamWeaponDamageStackPerk();
            stacks.ExtraDamagePerStack = p.Gem("parameters/DamagePerStack", 0.1f);
            stacks.StacksMax = Whole(p.Gem("parameters/DamageMaxStacks", 1));
            stacks.Lifetime = Ticks(p.Gem("parameters/DamageDuration", 1));
        },
        ["DamageResistanceOnLowWeaponChargeGem"] = p => p.Member.AddDropTeamLowWeaponChargePerk().EffectRulesId =
            p.Effect(DamageResistance, p.GemDuration).Constant.SetValue(p.Gem("parametersNew/DamageResistValue", -0.1f)).Entity.Id,

        // Stages of the creature's first ability.
        ["ArtilleryEnlargeGem"] = p =>
        {
            // The duration is passed as a function of the ability and the value as a function
            // without arguments, so OnAbilityStage decides when to call them. The three
            // multipliers are separate effects on the same stage.
            p.OnAbilityStage(FirstStage, ExplosionRadiusMultiplier, Endless, () => p.Gem("parameters/ExplosionRadiusMultiplier", 2));
            p.OnAbilityStage(FirstStage, DispersionMultiplierH, Endless, () => p.Gem("parameters/DispersionMultiplierH", 2));
            p.OnAbilityStage(FirstStage, DispersionMultiplierV, Endless, () => p.Gem("parameters/DispersionMultiplierV", 2));
        },
        ["ArtillerySpeedupPerk"] = p =>
            p.OnAbilityStage(FirstStage, ProjectileSpeedMultiplier, Endless, () => p.Perk("parametersNew/ProjectileSpeedMod", 0.235f)),
        ["DamageResistanceOnRageExitPerk"] = p => p.OnAbilityStage(
            Cooldown,
            DamageResistance,
            _ => Ticks(p.Gem("parameters/DamageSnipeResistanceDuration", 0)),
            () => p.Gem("parametersNew/SnipeExitDamageResistValue", 0)),
        ["DamageResistanceWhileRageModePerk"] = p => p.OnAbilityStage(
            FirstStage, DamageResistance, ability => ability.FirstStageTicks, () => p.Gem("parametersNew/WhileSnipeDamageResistValue", 0)),
        ["HasteOnAbilityActivationGem"] = p => p.OnAbilityStage(
            FirstStage, Haste, _ => Ticks(p.Gem("parameters/GemEffectDuration", 3)), () => p.Gem("parameters/SpeedIncreaseValue", 1)),
        ["SmallSniperDamageResistance"] = p => p.OnAbilityStage(
            Cooldown,
            DamageResistance,
            _ => Ticks(p.Gem("parameters/SmallSniperResistanceDuration", 5)),
            () => p.Gem("parameters/SmallSniperResistanceValue", -0.5f)),
        ["SmallSniperHaste"] = p => p.OnAbilityStage(
            Cooldown, Haste, _ => Ticks(p.Gem("parameters/SmallSniperHasteDuration", 3)), () => p.Gem("parameters/SmallSniperHasteMod", 1)),
        ["ArtillerySlowdownGem"] = p =>
        {
            // Made once before the loop, so that the triggers of several abilities share one
            // effect row instead of getting copies.
            var slow = p.Effect(Slow, Ticks(p.Gem("parameters/GemEffectDuration", 3)))
                .Constant.SetValue(p.Gem("parameters/EnemySlowMod", -0.15f));
            // The table holds the abilities of the whole rule book, not just this creature's.
            foreach (var (id, ability) in p.RuleBook.AbilityRules)
            {
                // Without the test for the owner, artillery of other creatures would get triggers
                // from this gem as well.
                if (ability.DropTeamMemberId != p.Member.Id || ability.Type != AbilityType.Artillery) continue;
                // One trigger for each matching ability. It ties the ability and its first stage
                // to the slow effect by id, and a creature without artillery gets none.
                var trigger = p.Member.AddAbilityOnProjectileHitTriggers().Add();
                trigger.AbilityRulesId = id;
                trigger.AbilityStage = FirstStage;
                trigger.EffectRulesId = slow.Entity.Id;
            }
        },

        // A charge that hits several at once.
        ["CarnoMultihitPerk"] = p =>
        {
            // Built first because the row below stores its id. The 50 is in seconds and passes
            // through Ticks.
            var shield = p.Effect(DamageResistanceFlak, Ticks(p.Perk("parameters/PerkEffectDuration", 50)))
                .Constant.SetValue(p.Perk("parametersNew/ChargeMultihitDamageResistValue", -0.472f));
            var charge = p.Member.AddDropTeamCarnoMultihitPerk();
            charge.HitsToActivate = Whole(p.Perk("parameters/hits_required", 3));
            // Cleared here and filled by the slow or the weakness gem through OnMultihit. Run
            // after such a gem, this line would wipe out its effect.
            charge.SecondaryEffectId = 0;
            charge.ShieldEffectId = shield.Entity.Id;
        },
        ["CarnoMultihitSlowGem"] = p => OnMultihit(p, Slow, "parameters/slow_amount", -0.8f),
        ["CarnoMultihitWeaknessGem"] = p => OnMultihit(p, DamageReduction, "parametersNew/ChargeMultihitDamageReductionValue", -0.5f),

        // Fire.
        ["ArsonistGem"] = p =>
        {
            // The value counts for one period, not for the whole burn: 0.0043 at a time, with a
            // period of 1 s and a duration of 5 s.
            var burn = Periodic(
                p.Effect(BurnPercentage, Ticks(p.Perk("parameters/PerkEffectDuration", 5))),
                p.Perk("parametersNew/ApplyBurnDamageRatio", 0.0043f),
                p.Perk("parameters/ApplyBurnPeriodS", 1));

            // Keeps count, for each target, of the damage that sets it on fire in the end.
            p.Member.AddDropTeamWeaponDamageStackPerk().Lifetime = Ticks(p.Perk("parameters/ApplyBurnTimeoutS", 1));
            // The spread and vulnerability gems look for this row and give up without it.
            var arson = p.Member.AddDropTeamArsonistPerk();
            arson.TriggerHealthRatio = p.Perk("parametersNew/ApplyBurnHealthLossActivationRatio", 0.3f);
            arson.BurnEffectId = burn.Entity.Id;
        },
        ["ArsonistSpreadGem"] = p =>
        {
            // Needs the row that ArsonistGem writes, so that recipe has to run earlier.
            if (p.Member.DropTeamArsonistPerk is not { } arson) return;
            // A second burn beside the one of ArsonistGem, with a strength and period of its own,
            // for targets reached by spreading.
            var burn = Periodic(
                p.Effect(BurnPercentage, Ticks(p.Both("parameters/PerkEffectDuration", 5))),
                p.Gem("parameters/ApplyBurnSpreadDamageMod", 3),
                p.Gem("parameters/ApplyBurnPeriodS", 1));
            // The value slot of this periodic effect holds the radius, 5, and not an amount of
            // damage. The period says how often it spreads.
            var spread = Periodic(
                p.Effect(EffectSpread, Ticks(p.Gem("parameters/ApplyBurnSpreadDurationS", 5))),
                p.Gem("parameters/ApplyBurnRadius", 5),
                p.Gem("parameters/ApplyBurnSpreadPeriodS", 1));
            // Links the spreading to the burn it hands on; without the reference the spread effect
            // would not name any burn.
            spread.Entity.AddEffectRulesRef().EffectRulesId = burn.Entity.Id;
            // There is one secondary slot, which ArsonistVulnerabilityGem uses too, so the later
            // of the two gems replaces the earlier.
            arson.SecondaryEffectId = spread.Entity.Id;
        },
        ["ArsonistVulnerabilityGem"] = p =>
        {
            if (p.Member.DropTeamArsonistPerk is not { } arson) return;
            // Uses the same slot as the spreading gem. The effect is built and its id stored in
            // one go, since nothing else refers to it.
            arson.SecondaryEffectId = p.Effect(DamageVulnerability, Ticks(p.Gem("parameters/PerkEffectDuration", 5)))
                .Constant.SetValue(p.Gem("parametersNew/ApplyBurnVulnerabilityValue", 0.07f)).Entity.Id;
        },

        // Every so many shots a stronger one.
        ["EmpoweredShotDispersionGem"] = p =>
        {
            var shot = EmpoweredShot(p);
            // The catalog gives a change and the row holds a factor: -0.2 becomes 0.8, and 0 would
            // leave the dispersion as it is.
            shot.EmpoweredShotDispersionMultiplierH = 1 + p.Perk("parametersNew/ConcShotDispHMod", -0.2f);
            shot.EmpoweredShotDispersionMultiplierV = 1 + p.Perk("parametersNew/ConcShotDispVMod", -0.2f);
        },
        ["EmpoweredShotRangeGem"] = p => EmpoweredShot(p).EmpoweredShotRangeMultiplier = 1 + p.Gem("parametersNew/ConcShotRangeMod", 0.15f),
        ["EmpoweredShotDotGem"] = p =>
        {
            // Called for what it writes, not for its result: it makes sure that the row with the
            // shot interval exists.
            EmpoweredShot(p);
            // The flag marks this trigger as one for empowered shots, which sets it apart from the
            // plain trigger that OnHitPoison returns.
            OnHitPoison(p, p.Gem("parameters/ConcShotDOTdps", 500), p.Gem("parameters/ConcShotDOTfrequency", 1)).IsEmpowered = true;
        },

        // Mines that bounce.
        ["MineOnBounceGem"] = p =>
        {
            p.Member.AddDropTeamMineOnBouncePerk();
            // Removes the row that makes projectiles follow, so a weapon with that trait loses it
            // when its shots become bouncing mines.
            p.Member.DelDropTeamProjectileFollow();
            // ResidualDamageZoneGem takes its damage from this row, so it has to run after the
            // numbers below are set.
            var mine = p.Member.AddDropTeamMine();
            mine.ExplosionDelayTicks = Ticks(p.Perk("parameters/BounceMinesDelay", 3));
            mine.ExplosionDamage = p.Perk("parameters/BounceMinesDamage", 500);
            mine.ExplosionRadius = p.Perk("parameters/BounceMinesRadius", 5);
        },
        ["MineOnBounceBonusDamageGem"] = p =>
        {
            // Adds the mine row without setting its delay, damage or radius, which come from
            // MineOnBounceGem. The gem for range does the same.
            p.Member.AddDropTeamMine();
            var bounce = p.Member.AddDropTeamMineOnBouncePerk();
            bounce.MaxExplosionDamageBonus = p.Gem("parametersNew/BounceMinesDamageMax", 5);
            bounce.ExplosionDamagePerBounce = p.Gem("parametersNew/BounceMinesDamageStep", 0.12f);
        },
        ["MineOnBounceBonusRangeGem"] = p =>
        {
            p.Member.AddDropTeamMine();
            var bounce = p.Member.AddDropTeamMineOnBouncePerk();
            bounce.MaxExplosionRadiusBonus = p.Gem("parametersNew/BounceMinesRangeMax", 1);
            bounce.ExplosionRadiusPerBounce = p.Gem("parametersNew/BounceMinesAOEStep", 0.125f);
        },

        // Several projectiles on one target.
        ["MultiHitDamageBonusGem"] = p =>
        {
            var hits = p.Member.AddDropTeamMultiHitDamagePerk();
            // Equal bounds mean that the perk alone leaves no room for extra hits. The gem below
            // raises the upper one, so it must run later or this line takes its gain back.
            hits.MinHitCount = hits.MaxHitCount = Whole(p.Perk("parameters/MultihitHitCountMin", 2));
            hits.MinDamageBonusRatio = p.Perk("parameters/MultihitMod", 0.2f);
        },
        ["MultiHitDamageBonusPerHitGem"] = p =>
        {
            var hits = p.Member.AddDropTeamMultiHitDamagePerk();
            // With the defaults of 4 here and 2 in the perk, two extra hits can count, at 0.06
            // each.
            hits.MaxHitCount = Whole(p.Perk("parameters/MultihitHitCountMax", 4));
            hits.DamageBonusRatioPerExtraHit = p.Gem("parameters/MultihitGemBonusMod", 0.06f);
        },

        // Needles that infect.
        ["NeedleGunInfectionPerk"] = p =>
        {
            var infection = p.Member.AddDropTeamInfectionPerk();
            infection.HitCountStack = Whole(p.Perk("parameters/HitCount", 3));
            infection.HitCountCapacity = Whole(p.Perk("parameters/HitCountCapacity", 3));
            infection.InfectionProjectilesCount = Whole(p.Perk("parameters/InfectionProjectilesCount", 5));
            infection.InfectionRadius = p.Perk("parameters/InfectionRadius", 10);
            infection.CounterResetTime = Ticks(p.Perk("parameters/CounterResetTimeS", 20));
            // The three catalog changes from here on become factors by adding 1: 0.25 gives 1.25,
            // 1 gives 2 and 0.1 gives 1.1.
            infection.InfectionProjectileDamageMultiplier = 1 + p.Perk("parametersNew/InfectionProjectileDamageMod", 0.25f);
            infection.InfectionProjectileLifeTimeMultiplier = 1 + p.Perk("parametersNew/InfectionProjectileLifeTimeMod", 1);
            infection.SpeedCoef = 1 + p.Perk("parametersNew/InfectionProjectileSpeedMod", 0.1f);
        },
        ["NeedleGunInfectionOnDeathGem"] = p =>
        {
            // Fills fields that the perk does not touch, so these two recipes leave each other's
            // numbers alone.
            var infection = p.Member.AddDropTeamInfectionPerk();
            infection.FireOnDeath = true;
            infection.InfectionOnKillProjectilesCount = Whole(p.Gem("parameters/InfectionProjectilesOnKillCount", 6));
        },
        ["NeedleGunInfectionDotGem"] = p => OnHitPoison(
            p,
            p.Gem("parameters/InfectionProjectilesDoTDamage", 100),
            p.Gem("parameters/InfectionProjectilesDamageIntervalS", 1)).IsInfectionDotGem = true,

        // Projectiles that live longer or fly faster.
        ["ProjectileModsPerk"] = p =>
        {
            // Changes the weapon's own rows in place, so the weapon must be written before, and a
            // second run would multiply again. A creature may have either row, both or neither.
            if (p.Member.DropTeamProjectile is { } shot)
                shot.ProjectileLifeDuration = Whole((1 + p.Perk("parametersNew/CloudsDurationMod", 0.15f)) * shot.ProjectileLifeDuration);
            // The cast cuts toward zero: 30 ticks at a factor of 1.15 make 34.5 and are stored as
            // 34.
            if (p.Member.DropTeamProjectileBounce is { } bounce)
                bounce.LifeAfterCollision = (int)((1 + p.Perk("parametersNew/CloudsDurationMod", 0.15f)) * bounce.LifeAfterCollision);
        },
        ["ProjectileSpeedGem"] = p =>
        {
            if (p.Member.DropTeamProjectile is not { } shot) return;
            var speed = p.Member.AddDropTeamProjectileAcceleration();
            // One factor for the lowest, the normal and the highest speed, so that their
            // proportions stay the same.
            var factor = 1 + p.Gem("parametersNew/CloudsSpeedMod", 0.05f);
            speed.ProjectileSpeedMin *= factor;
            shot.ProjectileSpeed *= factor;
            speed.ProjectileSpeedMax *= factor;
            // Held between 0 and 50: a weapon with 50 projectiles gains none, and a negative
            // change cannot push the count below 0.
            shot.ProjectilesPerShot = Math.Clamp(shot.ProjectilesPerShot + Whole(p.Gem("parameters/CloudsBulletPerShot", 1)), 0, 50);
            // The default of 0 makes the factor 1, so the radius stays as it is unless a number is
            // given.
            if (p.Member.DropTeamSpraygun is { } cloud) cloud.HitRadius *= 1 + p.Gem("parametersNew/CloudsRadiusMod", 0);
        },

        // The longer the fire, the faster.
        ["RapidFireGem"] = p =>
        {
            var rapid = p.Member.AddDropTeamRapidFirePerk();
            rapid.MaxStageCount = Whole(p.Perk("parameters/RapidFireMaxStage", 5));
            rapid.HitCountThreshold = Whole(p.Perk("parameters/RapidFireHitCount", 4));
            // Reset here and filled by the range gem, as DamageReductionEffectId is by the
            // weakness gem. Both gems must run after this recipe.
            rapid.RangePerStage = 0;
            var cooldown = p.Perk("parameters/RapidFireCooldown", -0.3f);
            // Multiplied by the tick rate directly, so a fraction of a tick survives. Zero leaves
            // the stored value alone, as it does for the stage duration below.
            if (cooldown != 0) rapid.CooldownTicksPerStage = cooldown * GameState.Hz;
            var stage = Ticks(p.Perk("parameters/RapidFireStageDuration", 1));
            if (stage != 0) rapid.StageDurationTicks = stage;
            rapid.DamageReductionEffectId = 0;
        },
        ["RapidFireRangeGem"] = p =>
        {
            // Whole steps: 15.7 counts as 15. Nothing happens unless RapidFireGem has added the
            // row.
            if (p.Member.DropTeamRapidFirePerk is { } rapid)
                rapid.RangePerStage = MathF.Truncate(p.Gem("parameters/RapidFireRangePerStage", 15));
        },
        ["RapidFireWeaknessGem"] = p =>
        {
            if (p.Member.DropTeamRapidFirePerk is not { } rapid) return;
            var reduction = p.Gem("parametersNew/RapidFireDamageReductionValue", -0.07f);
            // Leaves before an effect is made, so a reduction of 0 adds no row that does nothing.
            if (reduction == 0) return;
            rapid.DamageReductionEffectId = p.Effect(DamageReduction, Ticks(p.Gem("parameters/RapidFireDamageReductionDuration", 5)))
                .Constant.SetValue(reduction).Entity.Id;
        },

        // Mines that leave a damage zone.
        ["ResidualDamageZoneGem"] = p =>
        {
            if (p.Member.DropTeamMine is not { } mine) return;
            var zone = p.Member.AddDropTeamResidualDamageZonePerk();
            zone.LifeTime = Ticks(p.Perk("parameters/PerkEffectDuration", 3));
            // Derived from the mine's damage as it is now: 500 with a change of -0.4 gives 300.
            // Later changes to the mine do not carry over.
            zone.DamagePerActivation = mine.ExplosionDamage * (1 + p.Perk("parametersNew/DamageZoneDamageMod", -0.4f));
            zone.DamageTypeIndex = p.DamageType("damage_zone_dmg");
            zone.Radius = p.Perk("parameters/DamageZoneRadius", 1);
        },
        ["ResidualSlowDownZoneGem"] = p => p.Member.AddDropTeamResidualDamageZonePerk().SlowDownEffectRulesId =
            InZone(p, Slow, p.Gem("parameters/DamageZoneSlowMod", -0.15f)),
        ["ResidualDamageVulnerabilityZoneGem"] = p => p.Member.AddDropTeamResidualDamageZonePerk().DamageVulnerabilityEffectRulesId =
            InZone(p, DamageVulnerability, p.Gem("parametersNew/DamageZoneVulnerabilityValue", 0.04f)),
        ["DamageWeakSpotByDamageZoneGem"] = p =>
        {
            // Needs no mine, unlike the recipe for the zone itself; it adds the row if need be and
            // fills just its own two fields.
            var zone = p.Member.AddDropTeamResidualDamageZonePerk();
            zone.WeakSpotDamageMultiplier = p.Gem("parameters/DamageZoneWeakSpotDamageMod", 0.3f);
            zone.DamageToWeakSpot = true;
        },

        // Shots that are thrown blades.
        ["SawBladeShotPerk"] = p =>
        {
            // Both rows are changed below, so a creature that lacks one of them gets no part of
            // the perk.
            if (p.Member.DropTeamProjectile is not { } shot || p.Member.DropTeamWeapon is not { } weapon) return;
            var blade = p.Member.AddDropTeamSawBladeShotPerk();
            blade.Damage = Whole(p.Perk("parameters/SawBladeDamage", 450));
            blade.DamageRadius = Whole(p.Perk("parameters/DamageZoneRadius", 3));
            blade.DamageTypeIndex = p.DamageType("saw_blade_dmg");
            var swing = p.Member.AddDropTeamProjectileOscillation();
            (swing.AmplitudeH, swing.AmplitudeV, swing.TimeCoefH, swing.TimeCoefV) = (7.5f, 0.1f, 0.5f, 0.1f);
            // The swing is written but switched off at the start, so this row alone does not make
            // shots sway.
            swing.EnabledByDefault = false;
            // The number is per second and the row per tick, so it must be converted before the
            // range is worked out from it.
            shot.ProjectileSpeed = TimeUtils.GetValuePerTick(Whole(p.Perk("parameters/SawBladeSpeed", 300)));
            shot.ProjectileLifeDuration = Ticks(Whole(p.Perk("parameters/SawBladeLifeDuration", 30)));
            // Adds the full flight distance to the range: 300 a second for 30 s makes 9000. It
            // must follow the two assignments above, or the old speed and lifetime would count,
            // and a second run would add the distance again.
            weapon.Range += shot.ProjectileSpeed * shot.ProjectileLifeDuration;
        },
        ["SawBladeShotDotGem"] = p => p.Member.AddDropTeamSawBladeShotPerk().OnHitEffectId = Periodic(
            p.Effect(DamageOverTime, Ticks(Whole(p.Gem("parameters/GemEffectDuration", 3)))).SetDamageType("dot_dmg"),
            p.Gem("parameters/DOTdmg", 300),
            p.Gem("parameters/DOTfrequency", 0.25f)).Entity.Id,
        ["SawBladeShotSlowGem"] = p => p.Member.AddDropTeamSawBladeShotPerk().OnHitEffectId =
            p.Effect(Slow, Ticks(Whole(p.Gem("parameters/GemEffectDuration", 3)))).SetDelayS(0.5f)
                .Constant.SetValue(p.Gem("parameters/SawBladeSlowValue", -0.15f)).Entity.Id,

        // Arcs that share what they do.
        ["TeslaGunDamageDivisionPerk"] = p =>
        {
            var arc = p.Member.AddDropTeamTeslaGunPerk();
            arc.DamageDivisionRatio = p.Perk("parametersNew/ArcDamageShareRatio", 0.6f);
            arc.DamageTypeIndex = p.DamageType("tesla_gun_split_damage");
        },
        ["TeslaGunSlowdownDivisionPerk"] = p => Share(
            p, ref p.Member.AddDropTeamTeslaGunPerk().SlowDivisionEffectId, SlowEmpathy, "parametersNew/ArcShareSlowRatio"),
        ["TeslaGunVulnerabilityDivisionPerk"] = p => Share(
            p,
            ref p.Member.AddDropTeamTeslaGunPerk().VulnerabilityDivisionEffectId,
            VulnerabilityEmpathy,
            "parametersNew/ArcShareWeaknessRatio"),
    };

    /// <summary>
    /// A duration for stage effects that does not depend on the ability. Share passes the same -1
    /// straight to its effect.
    /// </summary>
    private static int Endless(Common.RuleBook.AbilityRules ability) => -1;

    /// <summary>
    /// Takes the perk's duration; recipes that want the gem's or another one build their effect
    /// themselves.
    /// </summary>
    private static EffectBuilder Constant(PerkWriter p, EffectType type, float value) =>
        p.Effect(type, p.PerkDuration).Constant.SetValue(value);

    /// <summary>
    /// The period is in seconds, unlike the durations given to Effect, which are in ticks.
    /// </summary>
    private static EffectBuilder Periodic(EffectBuilder effect, float value, float periodS) =>
        effect.Periodic.SetValue(value).Periodic.SetPeriodS(periodS);

    /// <summary>How long a creature waits for its own trigger; of several perks the longest counts.</summary>
    private static int Window(PerkWriter p) => Ticks(p.Perk("parameters/PerkEffectDuration", 5));

    private static void OnLowHealth(PerkWriter p, EffectType type, float value)
    {
        var window = p.Member.AddDropTeamLowHealthPerk();
        // Several low-health perks share this window, so the longest duration wins: with 8 s
        // stored, a perk of 5 s changes nothing.
        window.DurationTicks = Math.Max(window.DurationTicks, Window(p));
        p.On(p.RuleBook.LowHealthTriggers, Constant(p, type, value));
    }

    private static void OnHitCount(PerkWriter p, EffectType type, int durationTicks, float value)
    {
        p.On(p.RuleBook.WeaponHitCountTriggers, p.Effect(type, durationTicks).Constant.SetValue(value));
        // The row is shared by the hit-count recipes, and its three numbers are overwritten, not
        // combined as in OnLowHealth. With several perks on one creature the last one sets the
        // count and both times for the others too.
        var countdown = p.Member.AddDropTeamWeaponHitCountdownPerk();
        countdown.CooldownTicks = Ticks(p.Perk("parameters/SalvoFireCooldown", 3));
        countdown.TargetHitCount = Whole(p.Perk("parameters/HitCount", 20));
        countdown.TimeoutTicks = Ticks(Whole(p.Perk("parameters/SalvoFireTimeOut", 5)));
    }

    private static void NearTower(PerkWriter p, EffectBuilder effect)
    {
        // One range for the whole creature: the last recipe to run sets it for the effects of the
        // earlier ones as well.
        p.Member.AddDropTeamPerks().TowerProximityBonusRange = p.Perk("parameters/AllyTowerRange", 15);
        p.On(p.RuleBook.TowerProximityTriggers, effect);
    }

    /// <summary>
    /// Opens no time window of its own; of the recipes that call this,
    /// DamageBoostOnTowerWeakspotDestroyPerk is the one that sets it.
    /// </summary>
    private static void OnWeakSpotDestroyed(PerkWriter p, EffectType type, float value) =>
        p.On(p.RuleBook.OnTowerWeakspotDestroyTriggers, Constant(p, type, value));

    private static void OnWeakSpotHit(PerkWriter p, EffectTargetType effectTarget, EffectBuilder effect)
    {
        var trigger = p.OnWeaponHit(HitTargetType.EnemyWeakSpot, effectTarget, effect);
        // A border taken from the perk even where the effect's value comes from the gem, so both
        // parts use the same one.
        trigger.WeakSpotHeat = p.Perk("parameters/HeadshotWeakspotHeatBorder", 0);
        trigger.IsSniper = true;
    }

    /// <summary>
    /// Returns the trigger so that the caller can mark it, as the empowered shot and the infection
    /// do. Hits on any kind of target set it off, but the effect is aimed at the enemy.
    /// </summary>
    private static Common.RuleBook.DropTeamOnHitEffectTrigger OnHitPoison(PerkWriter p, float damage, float periodS) => p.OnWeaponHit(
        HitTargetType.All, Enemy, Periodic(p.Effect(DamageOverTime, p.PerkDuration).SetDamageType("dot_dmg"), damage, periodS));

    private static void OnMultihit(PerkWriter p, EffectType type, string key, float otherwise)
    {
        // Does nothing without the row from CarnoMultihitPerk. The slow and the weakness gem share
        // its secondary slot, so the later one counts.
        if (p.Member.DropTeamCarnoMultihitPerk is not { } charge) return;
        charge.SecondaryEffectId = p.Effect(type, Ticks(p.Gem("parameters/PerkEffectDuration", 50)))
            .Constant.SetValue(p.Gem(key, otherwise)).Entity.Id;
    }

    private static Common.RuleBook.DropTeamEmpoweredShotPerk EmpoweredShot(PerkWriter p)
    {
        var shot = p.Member.AddDropTeamEmpoweredShotPerk();
        // Written on each call from the same key, so recipes that call this for one perk agree on
        // the interval.
        shot.EmpoweredShotInterval = Whole(p.Perk("parameters/ConcShotFrequency", 5));
        return shot;
    }

    /// <summary>Lasts until the zone acts again, and a little longer.</summary>
    private static uint InZone(PerkWriter p, EffectType type, float value) =>
        p.Effect(type, 2 * p.RuleBook.GamePlay[SingletonUtils.EntityId]!.TempDamageZoneTickInterval)
            .SetDelayS(p.Gem("parameters/DamageZoneSlowDelay", 0.5f))
            .Constant.SetValue(value).Entity.Id;

    private static void Share(PerkWriter p, ref uint effectId, EffectType type, string key)
    {
        // Builds the effect only while the slot is empty, so running the recipe again keeps the
        // first effect and adds no second one. The slot comes by reference, which puts the new id
        // straight into the perk row.
        if (effectId == 0) effectId = p.Effect(type, -1).Constant.SetValue(p.Gem(key, 0.15f)).Entity.Id;
    }
}
