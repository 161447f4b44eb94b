/*
 * Carries an avatar from connection to a fighting creature. InitConnectingClient reserves ids for
 * weapons and abilities, and InitConnectedClient then adds the lasting player data and that of the
 * match mode. For each creature PreBuild must run before PostBuild, since it stores the chosen
 * member that PostBuild reads; Build does both at once. Rules are looked up by member id, while
 * state goes on the avatar or on entities that point to it. Strip undoes the creature but leaves
 * the player.
 */
using Tharn.Common.Logger;
using Tharn.Common.WorldState;
using Avatar = Tharn.Common.WorldState.Avatar;
using Entity = Tharn.Common.WorldState.Entity;

namespace Tharn.Sim.Systems;

/// <summary>
/// Gives a player's avatar its components and takes them away: when the client connects, when a creature is spawned (in two
/// halves, because its input is blocked in between) and when it dies.
/// </summary>
public sealed partial class TharnBuilder
{
    /// <summary>Abilities, and weapons, that a player has ids reserved for.</summary>
    public const int SlotCount = 3;

    /// <summary>
    /// The team is only parked in ConnectingClient at this point. The avatar gets its TeamRef from
    /// there in InitConnectedClientBase.
    /// </summary>
    public void InitConnectingClient(GameState gs, Entity avatar, uint teamId)
    {
        avatar.AddConnectingClient().TeamId = teamId;

        // The entities go with the next tick since nothing is on them, but their ids stay reserved in the slots.
        var abilitySlots = avatar.AddAbilitySlots();
        // AddAbility later calls CreateEntity with the id from this slot, so an ability in slot 1
        // has the same entity id for every creature of this player.
        for (var i = 0; i < SlotCount; i++) abilitySlots.Add().AbilityId = gs.WorldState.CreateEntity().Id;
        var weaponSlots = avatar.AddWeaponSlots();
        for (var i = 0; i < SlotCount; i++) weaponSlots.Add().WeaponId = gs.WorldState.CreateEntity().Id;

        // A team without a TeamLives row has nothing to count.
        if (gs.WorldState.TeamLives[teamId] is { } lives) lives.ConnectedPlayerCount++;
    }

    public void InitConnectedClient(
        GameState gs, uint entityId, string id, string name, string deviceId, bool isBotOwner, bool isBotControl)
    {
        // Declared outside the try so that the catch can use it. If the lookup of the mode itself
        // throws, the clean-up runs as for Conquest.
        var mode = MatchMode.Conquest;
        try
        {
            mode = SingletonUtils.GetMatchMode(gs);
            var entity = gs.WorldState[entityId]!;
            InitConnectedClientBase(gs, entity, id, name, deviceId, isBotOwner, isBotControl);
            if (mode == MatchMode.Conquest) InitConquestMode(gs, entity);
            else if (mode == MatchMode.Elimination) InitEliminationMode(gs, entity);
            // Comes last because the team is read from this component. After a failure it is still
            // there, together with the slots.
            entity.DelConnectingClient();
        }
        catch
        {
            // Whoever reads the device's own id can take the player's seat.
            Log.Error(
                $"Failed to InitConnectedClient GS.Time:{gs.Time}, Mode:{mode},  EntityId:{entityId}, Player Id:{id}, Name:{name}, "
                + $"DeviceId:{Meta.SeatKey.Of(deviceId)}, IsBotOwner:{isBotOwner}, IsBotControl:{isBotControl}");
            // Looked up again because the failure may have been that the entity does not exist, in
            // which case the clean-up returns at once.
            CleanupComponents(gs.WorldState[entityId], mode);
            // The caller still gets the exception, after the half-made client has been taken
            // apart.
            throw;
        }
    }

    private static void InitConnectedClientBase(
        GameState gs, Entity entity, string id, string name, string deviceId, bool isBotOwner, bool isBotControl)
    {
        var teamId = entity.ConnectingClient!.TeamId;
        var client = entity.AddClient(id, name, deviceId);
        client.IsBotOwner = isBotOwner;
        client.IsBotControl = isBotControl;
        entity.AddTeamRef(teamId);
        // The join counts from the following tick: a client initialised at tick 500 gets 501.
        entity.AddAvatar().GameJoinTick = gs.Time + 1;
        entity.AddAvatarStatistic();
        entity.AddAvatarStatisticVolatile();
        entity.AddAvatarVolatile();
        entity.AddInput();
        entity.AddIncomingHealingHistory();
        entity.AddOutgoingDamageHistory();
    }

    private static void InitConquestMode(GameState gs, Entity entity)
    {
        entity.AddAvatarTokens();
        var prices = entity.AddTokenSpawnDataList();
        // The rule book lists the members of all avatars, so others are skipped. Rows are added in
        // rule book order, and no member id is written to them here.
        foreach (var (memberId, member) in gs.RuleBook.DropTeamMember)
        {
            if (member.AvatarId != entity.Id) continue;
            // Takes the first price timer, so each member needs a timer list with at least one
            // entry.
            prices.Add().MinPriceTick = gs.RuleBook.DropTeamSpawnPriceTimers[memberId]!.CmpAt(0).TimerDurationTicks;
        }
    }

    private static void InitEliminationMode(GameState gs, Entity entity)
    {
        var lives = entity.AddLifeSpawnDataList();
        foreach (var (memberId, member) in gs.RuleBook.DropTeamMember)
        {
            if (member.AvatarId != entity.Id) continue;
            // Each member of this avatar must have a row in DropTeamMemberLives, otherwise the
            // initialisation fails and is cleaned up.
            var rules = gs.RuleBook.DropTeamMemberLives[memberId]!;
            var life = lives.Add();
            life.LifeCount = rules.InitialLiveCount;
            life.NextSpawnTick = rules.InitialCooldownTicks;
        }
    }

    /// <summary>
    /// Has to mirror InitConnectedClientBase and the two mode methods: a component added there
    /// needs its counterpart here. It may run after any of those steps, so some of the components
    /// may not have been added yet.
    /// </summary>
    private static void CleanupComponents(Entity? entity, MatchMode mode)
    {
        if (entity is null) return;
        entity.DelClient();
        entity.DelAvatar();
        entity.DelTeamRef();
        entity.DelAvatarStatistic();
        entity.DelAvatarStatisticVolatile();
        entity.DelAvatarVolatile();
        entity.DelInput();
        entity.DelIncomingHealingHistory();
        entity.DelOutgoingDamageHistory();
        if (mode == MatchMode.Elimination) entity.DelLifeSpawnDataList();
        if (mode == MatchMode.Conquest)
        {
            entity.DelAvatarTokens();
            entity.DelTokenSpawnDataList();
        }
    }

    public void Build(GameState gs, Entity entity, Avatar avatar, uint memberId)
    {
        PreBuild(gs, entity, avatar, memberId);
        PostBuild(gs, entity, avatar);
    }

    /// <summary>The half that exists from the spawn request on: weapons, effects and health.</summary>
    public void PreBuild(GameState gs, Entity entity, Avatar avatar, uint memberId)
    {
        var rules = gs.RuleBook;
        // PostBuild takes the member from here, not from a parameter, so both halves build the
        // same creature.
        avatar.SelectedDropTeamMemberId = memberId;
        avatar.TharnInited = true;
        AddWeapons(gs, entity, memberId);
        entity.AddEffectList();
        entity.AddEffectModifiers();
        entity.AddDelayedEffectList();

        float maxHealth = rules.DropTeamMember[memberId]!.MaxHealth;
        entity.AddHealth(maxHealth, maxHealth);
        entity.AddCombat();

        if (rules.DropTeamArmor[memberId] is { } armor)
        {
            entity.AddArmor(armor.MaxArmor, armor.MaxArmor);
            // Armor brings the regeneration of health with it: a member without armor rules gets
            // no HealthRegen here.
            StartRegen(entity.AddHealthRegen(), gs, armor.HealthRegenPerTick, armor.RegenDelayTicks, armor.RegenIntervalTicks);
        }

        if (rules.DropTeamCarapace[memberId] is { } carapace)
        {
            entity.AddCarapace(carapace.InitialHealth, carapace.InitialHealth).DamageResistance = carapace.DamageMultiplier;
            StartRegen(
                entity.AddCarapaceRegen(), gs, carapace.HealthPerRegenInterval, carapace.RegenDelayTicks, carapace.RegenIntervalTicks);
        }

        if (rules.DropTeamForceProtection[memberId] is { } protection)
        {
            entity.AddForceProtection(protection.MaxHealth, protection.MaxHealth);
            entity.AddForceProtectionLastDamage();
        }
    }

    private static void AddWeapons(GameState gs, Entity entity, uint memberId)
    {
        var rules = gs.RuleBook;
        // A member without weapon rules leaves here, so it gets no stacks, weapon effect or
        // critical roll for weapons either.
        if (rules.DropTeamWeapon[memberId] is not { } weaponRules) return;

        var slots = entity.WeaponSlots!;
        // WeaponCount must not exceed SlotCount, because InitConnectingClient has added only that
        // many slots.
        for (var index = 0; index < weaponRules.WeaponCount; index++)
        {
            // Brings the entity back under its reserved id instead of taking a new one.
            var weaponEntity = gs.WorldState.CreateEntity(slots.CmpAt(index).WeaponId);
            var weapon = weaponEntity.AddWeapon();
            weapon.WeaponIndex = index;
            weapon.OwnerId = entity.Id;
            weapon.StatsId = memberId;
            weaponEntity.AddWeaponTransform();

            // Projectile rules with a cooldown of zero add no shot components.
            if (rules.DropTeamProjectile[memberId] is { CooldownTicks: > 0 })
            {
                weaponEntity.AddWeaponShot();
                weaponEntity.AddWeaponShotMods();
            }

            var hasLaser = rules.DropTeamLaser[memberId] is not null;
            if (hasLaser) weaponEntity.AddLaser();
            if (rules.DropTeamMine[memberId] is not null)
            {
                // Mines are listed on the avatar, not on the weapon, so the weapons of one
                // creature share the list.
                entity.AddMineList();
                if (hasLaser) entity.AddExplodingLaser();
            }

            if (rules.DropTeamSawBlade[memberId] is not null) weaponEntity.AddWeaponSawBlade();
            if (rules.DropTeamWeaponCharge[memberId] is { } chargeRules)
            {
                // Decides who holds the charges. Two weapons with a maximum of 6 have 6 between
                // them in a shared pool on the avatar, or 6 each when every weapon has its own.
                // ChargeId points to the holder in both cases, so a reader need not know which it
                // is.
                var pool = chargeRules.IsSharedPool ? entity : weaponEntity;
                var charge = pool.AddWeaponCharge();
                charge.AvatarId = entity.Id;
                charge.RulesId = memberId;
                charge.CurrentChargeCount = chargeRules.MaxChargeCount;
                weapon.ChargeId = pool.Id;
                if (rules.DropTeamDamageModifierByCharge[memberId] is not null) pool.AddDamageModifierByCharge();
            }
        }

        if (rules.DropTeamWeaponStacks[memberId] is not null) entity.AddWeaponStacks().RulesId = memberId;
        if (rules.DropTeamWeaponEffect[memberId] is { } effect)
            entity.AddWeaponEffect().NextActivationStacks = effect.StacksToTriggerEffect;
        // The weapons roll under the avatar's id, whereas each ability rolls under its own entity
        // id.
        AddCriticalChance(gs, entity.Id, memberId);
    }

    /// <summary>The half that starts with the fight: place, body, weak spots and abilities.</summary>
    public void PostBuild(GameState gs, Entity entity, Avatar avatar)
    {
        var rules = gs.RuleBook;
        var memberId = avatar.SelectedDropTeamMemberId;
        // A neutral start at the origin. Nothing in this method picks a spawn point.
        entity.AddCTransform(Vector3.Zero, Quaternion.Identity);
        entity.AddMovement();
        entity.AddTharnDimensions();
        entity.AddAimAssist().TargetType = TargetType.Tharn;
        AddWeakSpots(gs, entity, memberId);
        entity.AddHealingAreaTimer().TicksToStartHeal = SingletonUtils.GetGamePlaySettings(gs).TicksToStartHeal;
        entity.AddAssistList();

        var abilities = rules.DropTeamAbilityDescriptions[memberId]!;
        for (var slot = 0; slot < abilities.Count; slot++)
        {
            var ability = abilities.CmpAt(slot);
            // Inactive abilities are skipped but keep their number: active, inactive, active fills
            // slots 0 and 2, so InputIndex still matches the order in the rule book.
            if (ability.MetaState == AbilityMetaState.Active) AddAbility(gs, entity, slot, ability.RulesId);
        }

        if (rules.DropTeamMark[memberId] is not null)
        {
            entity.AddMarkOwner();
            entity.AddMarkDamageCounterList();
        }

        if (rules.DropTeamRage[memberId] is not null) entity.AddRage();
    }

    private static void AddWeakSpots(GameState gs, Entity entity, uint memberId)
    {
        // The team comes from the avatar, which therefore must have its TeamRef before PostBuild.
        var teamId = entity.TeamRef!.TeamId;
        var spots = gs.RuleBook.DropTeamWeakSpots[memberId]!;
        for (var index = 0; index < spots.Count; index++)
        {
            var rules = spots.CmpAt(index);
            // A new id each time, unlike weapons and abilities. AvatarId and WeakSpotIndex are
            // what ties the spot to its creature.
            var spot = gs.WorldState.CreateEntity();
            var weakSpot = spot.AddTharnWeakSpot();
            weakSpot.AvatarId = entity.Id;
            weakSpot.WeakSpotIndex = index;
            spot.AddCombat();
            spot.AddHealth(rules.MaxHealth, rules.MaxHealth);
            StartRegen(spot.AddHealthRegen(), gs, rules.HealthRegenPerTick, rules.RegenDelayTicks, 0);
            spot.AddTeamRef(teamId);
            spot.AddAimAssist().TargetType = TargetType.TharnWeakSpot;
        }
    }

    private static void AddAbility(GameState gs, Entity entity, int slot, uint rulesId)
    {
        // An id of 0 means that no ability is set, and the slot's entity stays uncreated.
        if (rulesId == 0) return;
        var abilityEntity = gs.WorldState.CreateEntity(entity.AbilitySlots!.CmpAt(slot).AbilityId);
        var ability = abilityEntity.AddAbility();
        ability.RulesId = rulesId;
        ability.StageStartTick = gs.Time;
        ability.Stage = AbilityStage.Idle;
        ability.StageEndTick = -1;
        ability.InputIndex = slot;
        ability.AvatarId = entity.Id;
        if (gs.RuleBook.ChargeAbilityRules[rulesId] is not null) abilityEntity.AddChargeAbility();
        if (gs.RuleBook.BlinkAbilityRules[rulesId] is not null) abilityEntity.AddBlinkAbility();

        // Keyed by the reserved ability id, which is the same for each creature that uses this
        // slot.
        var metrics = gs.AnalyticsMetrics.InsertAbilityMetrics(abilityEntity.Id);
        metrics.AvatarId = entity.Id;
        metrics.DbId = gs.RuleBook.AbilityRules[rulesId]!.DbId;
        AddCriticalChance(gs, abilityEntity.Id, rulesId);
    }

    private static void AddCriticalChance(GameState gs, uint targetId, uint rulesId)
    {
        // Without rules there is no CriticalRoll row at all, rather than one with a chance of
        // zero.
        if (gs.RuleBook.CriticalChanceRules[rulesId] is not { } rules) return;
        var roll = gs.WorldState.CriticalRoll.Insert(targetId);
        roll.Chance = rules.Chance;
        // If roll 5 is the guaranteed one, at most 4 misses may come before it.
        roll.MaxMissStreak = rules.GuaranteedCriticalRollNumber - 1;
    }

    /// <summary>
    /// Shared by health, carapace, weak spots and towers. The first regeneration waits for the
    /// delay alone: at tick 1000 with a delay of 90 it is due at 1090, whatever the interval.
    /// </summary>
    internal static void StartRegen(HealthRegen regen, GameState gs, float perInterval, int delayTicks, int intervalTicks)
    {
        regen.HealthPerInterval = perInterval;
        regen.RegenDelayTicks = delayTicks;
        regen.RegenIntervalTicks = intervalTicks;
        regen.NextRegenTick = gs.Time + delayTicks;
    }
}
