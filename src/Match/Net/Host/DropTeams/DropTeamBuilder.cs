using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;
using Tharn.Sim.Rules;
using Tharn.Sim.Systems;
using Entity = Tharn.Common.RuleBook.Entity;

namespace Tharn.Net;

/// <summary>
/// Writes a participant's creatures into the rule book: one entity for each creature, one for each ability that it can use, and those of
/// their effects. The strategy says which creatures these are.
/// </summary>
/// <param name="tharnPrefabProvider">Has their bodies and weapons; null where nobody will play with them.</param>
public sealed class DropTeamBuilder(
    IDropTeamBuilderStrategy strategy,
    ITharnDb tharnDb,
    ITharnPrefabProvider? tharnPrefabProvider,
    TharnBlueprintCollection tharnCollection)
    : IDropTeamBuilder
{
    private const int AbilitySlots = 3;

    private readonly List<DropTeamTharn> _dropTeam = new(5);
    private readonly TharnBalanceOverrider _balanceOverrider = new();

    public void FillWorldState(Common.WorldState.TableSet worldState, string clientId, uint avatarId)
    {
        var info = strategy.GatherClientProfileInfo(clientId);
        var client = worldState.Client[avatarId]!;
        client.AccountLevel = info.AccountLevel;
        client.AccountMaxLevel = info.AccountMaxLevel;
        client.LeagueGroupId = info.LeagueId;
        client.Rating = info.Rating;
    }

    /// <summary>Throws where a creature can't be built; the rule book then holds a part of the team and must be restored.</summary>
    public void FillDropTeam(TableSet ruleBook, string clientId, uint avatarId, bool isBotOwner)
    {
        _dropTeam.Clear();
        strategy.GatherDropTeam(_dropTeam, clientId);
        for (var slot = 0; slot < _dropTeam.Count; slot++)
        {
            var tharn = _dropTeam[slot];
            try
            {
                tharn = _balanceOverrider.OverrideBalance(tharn);
            }
            catch (Exception mistake)
            {
                Log.Exception(mistake);
            }

            var entity = ruleBook.CreateEntity();
            FillTharnStats(ruleBook, entity, avatarId, tharn, slot);
            FillTharnWeapons(ruleBook, entity, avatarId, tharn.Stats);
            FillTharnAbilities(ruleBook, entity, avatarId, tharn.Abilities);
            FillWeakSpots(entity, tharn.Stats);
            FillTharnFactionMechanic(ruleBook, entity, avatarId, tharn.Stats);
        }
    }

    /// <summary>The team that was filled last, for debugging.</summary>
    public void LogDropTeam(string clientName) =>
        Log.Debug(clientName + " \n" + string.Concat(_dropTeam.Select((tharn, index) => $"Slot {index + 1} \n{tharn} \n \n")));

    private void FillTharnStats(TableSet ruleBook, Entity entity, uint avatarId, DropTeamTharn tharn, int slot)
    {
        var stats = tharn.Stats;
        var read = new KeyReader(stats.Bundle);
        var member = entity.AddDropTeamMember();
        member.BotBehaviour = tharn.BotBehaviour;
        member.Size = stats.Size;
        member.AvatarId = avatarId;
        member.Power = stats.Power;
        member.TharnDbId = stats.TharnDbId;
        member.Level = stats.Level;
        member.TharnGrade = stats.Grade;
        member.DropTeamSlotIndex = slot;
        member.TharnBalancePrefix = GetBalancePrefix(stats.TharnDbId);
        member.MovementPerTick = read.PerTick("parameters/speed", 10);
        member.RotationPerTick = read.PerTick("parameters/rotation_speed", 200);
        member.MaxHealth = read.Whole("parameters/max_health", 10000);
        member.KnockBackResistance = read.Fraction("parameters/knock_back_resistance_percentage", 0);
        member.SpawnBlockInputDuration = read.Ticks("Spawn/block_input_durationS", 5);
        member.AssistTimerTicksPerDamagePoint = read.Number("parameters/assist_timeS_per_damage_point", 10) * Sim.GameState.Hz;
        member.LowHealthRatio = read.Number("parameters/LowLifeHealth", 30) / 100;
        FillDetails(entity.AddDropTeamMemberDetails(), tharn);
        switch (ruleBook.Match[SingletonUtils.EntityId]!.Mode)
        {
            case MatchMode.Conquest:
                FillPrices(entity, read, ruleBook.Tokens[SingletonUtils.EntityId]!.SpawnPriceIncreaseOnDeathLimit);
                break;
            case MatchMode.Elimination:
                var lives = entity.AddDropTeamMemberLives();
                lives.InitialCooldownTicks = read.Ticks("spawn/StartTimeout", 0);
                lives.InitialLiveCount = read.Whole("spawn/lives", 3);
                break;
        }
    }

    private static void FillDetails(DropTeamMemberDetails details, DropTeamTharn tharn)
    {
        foreach (var detail in tharn.WeaponDetails)
        {
            if (!detail.IsDetailInstalled) continue;
            if (detail.SlotId == 1) details.BarrelId = detail.DbId;
            else if (detail.SlotId == 2) details.AmmoId = detail.DbId;
            else if (detail.SlotId == 3) details.ScopeId = detail.DbId;
        }

        foreach (var detail in tharn.ArmorDetails)
        {
            if (!detail.IsDetailInstalled) continue;
            if (detail.SlotId == 1) details.ArmorId = detail.DbId;
            else if (detail.SlotId == 2) details.ImplantId = detail.DbId;
            else if (detail.SlotId == 3) details.ReactorId = detail.DbId;
        }
    }

    /// <summary>Each death makes the next spawn dearer, up to a number of steps, and each price falls with time.</summary>
    private static void FillPrices(Entity entity, KeyReader read, int steps)
    {
        var tokens = entity.AddDropTeamMemberTokens();
        tokens.MinSpawnPrice = read.Whole("Spawn/MinPrice", 0);
        tokens.PriceIncreasePerTickInCombat = read.PerTick("+price/sec_in_match", 1);
        tokens.TokenRewardWhenKilled = read.Unsigned("parameters/kill/bounty", 200);
        tokens.TokenRewardWhenAssisted = read.Unsigned("parameters/assist/bounty", 200);
        var timers = entity.AddDropTeamSpawnPriceTimers();
        for (var step = 1; step <= steps; step++)
        {
            var timer = timers.Add();
            timer.MaxSpawnPrice = read.Whole($"Spawn/FullPrice_{step}", 300 * step);
            timer.TimerDurationTicks = read.Ticks($"Spawn/DurationS_{step}", 30 * step);
        }
    }

    private string GetBalancePrefix(int tharnDbId) =>
        tharnCollection.FirstOrDefault(blueprint => blueprint.TharnDbId == tharnDbId)?.BalancePrefix.Value
        ?? throw new KeyNotFoundException($"Specified tharn id '{tharnDbId}' was not found in blueprints.");

    private void FillTharnWeapons(TableSet ruleBook, Entity entity, uint avatarId, DropTeamTharnStats stats)
    {
        foreach (var part in tharnDb.GetWeaponSettings(stats.TharnDbId)!.LogicSettings!.WeaponSettings.GetAllSettings())
            part.Fill(ruleBook, entity, avatarId, stats.Bundle);

        var frame = tharnPrefabProvider?.GetFramePrefab(stats.TharnDbId)?.GetComponent<MountPointScript>();
        entity.DropTeamWeapon!.WeaponCount = frame?.WeaponMountPoints.Length ?? 0;
    }

    /// <summary>Every creature gets three descriptions, whatever it has.</summary>
    private void FillTharnAbilities(TableSet ruleBook, Entity entity, uint avatarId, DropTeamTharnAbility[] abilities)
    {
        var descriptions = entity.AddDropTeamAbilityDescriptions();
        for (var slot = 0; slot < AbilitySlots; slot++)
        {
            var description = descriptions.Add();
            if (slot >= abilities.Length)
            {
                description.MetaState = AbilityMetaState.Unavailable;
                continue;
            }

            var ability = abilities[slot];
            description.MetaState = ability.State;
            description.Rarity = (int)ability.Rarity;
            if (ability.State != AbilityMetaState.Active) continue;
            if (tharnDb.GetAbilitySettings(ability.AbilityDbId) is not { } settings)
            {
                description.MetaState = AbilityMetaState.Locked;
                continue;
            }

            var abilityEntity = ruleBook.CreateEntity();
            settings.LogicSettings!.FillRulebook(ruleBook, entity, abilityEntity, avatarId, ability.Bundle);
            abilityEntity.AbilityRules!.DbId = settings.Id;
            description.RulesId = abilityEntity.Id;
        }
    }

    /// <summary>Health and damage of a weak spot are shares of the creature's and of its own health.</summary>
    private void FillWeakSpots(Entity entity, DropTeamTharnStats stats)
    {
        var body = tharnPrefabProvider?.GetTharnPrefab(stats.TharnDbId).GetComponent<TharnBody>();
        var list = entity.AddDropTeamWeakSpots();
        var read = new KeyReader(stats.Bundle);
        foreach (var weakSpot in body?.WeakSpots ?? [])
        {
            var tag = "/" + weakSpot.CatalogSettingsTag;
            var item = list.Add();
            item.MaxHealth = read.Number("weakspot/HealthCoef" + tag, 0.25f) * entity.DropTeamMember!.MaxHealth;
            item.DamagePerHit = read.Number("weakspot/DamagePerHitCoef" + tag, 0) * item.MaxHealth;
            item.MinDamage = read.Number("weakspot/MinDamageCoef" + tag, 0) * item.MaxHealth;
            item.MaxDamage = read.Number("weakspot/MaxDamageCoef" + tag, 0.25f) * item.MaxHealth;
            item.HealthRegenPerTick = TimeUtils.GetValuePerTick(read.Number("weakspot/HealthRegenCoef" + tag, 0.1f) * item.MaxHealth);
            item.RegenDelayTicks = read.Ticks("weakspot/HpRegenDelayS" + tag, 2);
            item.MaxDamageMultiplier = read.Number("weakspot/MaxHeatDamageMultiplier" + tag, 2);
        }
    }

    private void FillTharnFactionMechanic(TableSet ruleBook, Entity entity, uint avatarId, DropTeamTharnStats stats)
    {
        if (tharnDb.GetFaction(stats.TharnDbId) is not { HasFaction: true, LogicSettings: { } mechanic }) return;
        foreach (var part in mechanic.GetAllSettings()) part.Fill(ruleBook, entity, avatarId, stats.Bundle);
    }
}
