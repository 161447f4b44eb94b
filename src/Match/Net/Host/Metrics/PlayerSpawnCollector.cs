using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Net.Bots;
using Tharn.Sim;
using Tharn.Sim.Metrics;
using Tharn.Sim.Systems;
using Avatar = Tharn.Common.WorldState.Avatar;
using Damage = Tharn.Common.WorldState.Damage;

namespace Tharn.Net.Metrics;

/// <summary>Follows every life of a match and reports it to the analytics when it ends.</summary>
public sealed class PlayerSpawnCollector(
    string gameId, bool isLocalBattle, IMetaTeams teams, IBotSettingProvider botSettings, IServerAnalytics analytics, ITharnDb tharnDb)
    : IPlayerSpawnCollector
{
    private readonly Dictionary<uint, PlayerSpawnEvent> _currentEvents = new(12);
    private int _lastSpawnId;
    private bool _isGameFinished;

    public void TrackPlayerSpawn(GameState gameState, uint avatarId)
    {
        if (_isGameFinished) return;
        var client = gameState.WorldState.Client[avatarId]!;
        var avatar = gameState.WorldState.Avatar[avatarId]!;
        var memberId = avatar.SelectedDropTeamMemberId;
        var member = gameState.RuleBook.DropTeamMember[memberId]!;
        var life = client.IsBotOwner
            ? new BotSpawnEvent(client.AccountId)
            {
                bot_preset = member.BotBehaviour,
                force_kill = botSettings.GetCurrentStrategy(avatarId, gameState).CanForceAttackPlayer,
            }
            : new PlayerSpawnEvent(client.AccountId);
        life.battle_id = gameId;
        life.local_battle = isLocalBattle;
        life.spawned_bot = client.IsBotControl;
        life.spawn_id = _lastSpawnId++;
        life.tharn_name = member.TharnBalancePrefix;
        life.tharn_level = member.Level;
        life.start_hp = member.MaxHealth;
        life.spawn_time = ToSeconds(gameState.Time);
        FillSlots(gameState, memberId, member, life);
        if (teams.FindProfile(client.AccountId ?? "") is { } profile) FillProfile(profile, member, life);
        life.spawn_wait_time = GetWaitTime(gameState, avatarId, avatar);
        FillDropTeam(gameState, avatarId, memberId, life);
        _currentEvents[avatarId] = life;
    }

    public void TrackPlayerDeath(GameState gameState, uint avatarId)
    {
        if (_isGameFinished || Find(gameState, avatarId) is not { } victim) return;
        victim.death_coords = gameState.WorldState.CTransform[avatarId]?.Position ?? default;
        victim.death_time = ToSeconds(gameState.Time);
        victim.reason = PlayerSpawnEvent.Reason.death_env;
        var killerId = gameState.WorldState.Kill[avatarId]!.KillerId;
        if (gameState.WorldState.Avatar[killerId] is not null)
        {
            victim.reason = PlayerSpawnEvent.Reason.death;
            if (Find(gameState, killerId) is not { } killer) return;
            victim.killer_spawn_id = killer.spawn_id;
            victim.killer_coords = gameState.WorldState.CTransform[killerId]?.Position;
            killer.kills_detailed.Add(victim.spawn_id);
        }

        Send(gameState, avatarId, victim);
    }

    public void TrackAssist(GameState gameState, uint avatarId)
    {
        if (!_isGameFinished && Find(gameState, avatarId) is { } life) life.assists++;
    }

    public void TrackTowerKill(GameState gameState, uint avatarId)
    {
        if (!_isGameFinished && Find(gameState, avatarId) is { } life) life.kills_beacon++;
    }

    public void TrackTowerCapture(GameState gameState, uint avatarId)
    {
        if (!_isGameFinished && Find(gameState, avatarId) is { } life) life.beacons_capture++;
    }

    public void TrackDamage(GameState gameState)
    {
        if (_isGameFinished) return;
        var outgoing = gameState.WorldState.OutgoingDamage;
        for (var i = 0; i < outgoing.Count; i++)
        {
            var (sourceId, hits) = outgoing.At(i);
            if (hits.Count == 0) continue;
            var isPlayer = gameState.WorldState.Avatar[sourceId] is not null;
            var source = isPlayer ? Find(gameState, sourceId) : null;
            if (isPlayer && source is null) continue;
            foreach (var damage in hits) Track(gameState, source, damage);
        }
    }

    public void TrackGameFinish(GameState gameState)
    {
        if (_isGameFinished) return;
        foreach (var (avatarId, life) in _currentEvents)
        {
            if (life.reason != PlayerSpawnEvent.Reason.unknown) continue;
            life.reason = PlayerSpawnEvent.Reason.finish;
            Send(gameState, avatarId, life);
        }

        _currentEvents.Clear();
        _isGameFinished = true;
    }

    private static int ToSeconds(int ticks) => (int)(ticks * GameState.TickDurationSec);

    private void Track(GameState gs, PlayerSpawnEvent? source, Damage damage)
    {
        var amount = (int)damage.Amount;
        if (source is not null && gs.WorldState.Avatar[damage.TargetId] is null)
        {
            if (gs.WorldState.CaptureTower[damage.TargetId] is not null) source.damage_beacon += amount;
            return;
        }

        // What armour stopped in part hurt the creature all the same.
        var mechanic = DamageUtils.GetProtectiveMechanic(damage.Flags);
        var hitsShield = mechanic != DamageFlags.None;
        var hitsHealth = mechanic is DamageFlags.None or DamageFlags.Armor;
        if (source is not null)
        {
            if (hitsHealth) source.damage_dealt_hp += amount;
            if (hitsShield) source.damage_dealt_shield += amount;
        }

        if (Find(gs, damage.TargetId) is not { } target) return;
        if (hitsHealth) target.damage_received_hp += amount;
        if (hitsShield) target.damage_received_shield += amount;
        if (source is null) return;
        if (hitsShield)
        {
            var type = DamageUtils.GetProtectiveMechanicString(damage.Flags);
            AddDetail(source.damage_dealt_detailed_shield, target.spawn_id, amount, type);
            AddDetail(target.damage_received_detailed_shield, source.spawn_id, amount, type);
        }

        if (!hitsHealth) return;
        AddDetail(source.damage_dealt_detailed_hp, target.spawn_id, amount, "");
        AddDetail(target.damage_received_detailed_hp, source.spawn_id, amount, "");
    }

    private static void AddDetail(List<PlayerSpawnEvent.DamageItem> details, int spawnId, int amount, string type)
    {
        for (var i = 0; i < details.Count; i++)
        {
            if (details[i].spawn_id != spawnId) continue;
            details[i] = details[i] with { damage_amount = details[i].damage_amount + amount };
            return;
        }

        details.Add(new PlayerSpawnEvent.DamageItem(amount, type, spawnId));
    }

    private void FillSlots(GameState gs, uint memberId, DropTeamMember member, PlayerSpawnEvent life)
    {
        if (gs.RuleBook.DropTeamMemberDetails[memberId] is { } details)
        {
            foreach (var id in (ReadOnlySpan<int>)[details.ScopeId, details.AmmoId, details.BarrelId])
                life.weapon_slot.Add(Module(id == 0 ? null : tharnDb.GetWeaponDetailSettings(id)?.DbName));
            foreach (var id in (ReadOnlySpan<int>)[details.ArmorId, details.ReactorId, details.ImplantId])
                life.armor_slot.Add(Module(id == 0 ? null : tharnDb.GetArmorDetailSettings(id)?.DbName));
        }

        if (gs.RuleBook.DropTeamAbilityDescriptions[memberId] is not { } abilities) return;
        foreach (var ability in abilities)
        {
            if (ability.MetaState == AbilityMetaState.Active && gs.RuleBook.AbilityRules[ability.RulesId] is { } rules)
                life.ability_slot.Add(Module(tharnDb.GetAbilitySettings(rules.DbId)?.Name));
        }

        // An empty slot keeps its number.
        string Module(string? name) => name is null ? "" : "module_" + member.TharnBalancePrefix + "_" + name;
    }

    private static void FillProfile(PlayerProfile profile, DropTeamMember member, PlayerSpawnEvent life)
    {
        if (profile.DropTeam is { } tharns && member.DropTeamSlotIndex < tharns.Count)
            life.tharn_id = tharns[member.DropTeamSlotIndex].ItemId;
        life.player_team = profile.Team.MetaId.Value;
        if (profile.Member.TicketId.TryGetValue(out var ticket)) life.squad_id = "Some(" + ticket + ")";
    }

    private int GetWaitTime(GameState gs, uint avatarId, Avatar avatar) =>
        _currentEvents.GetValueOrDefault(avatarId)?.death_time is { } deathTime
            ? ToSeconds(gs.Time - SingletonUtils.GetGamePlaySettings(gs).TicksOfDeath) - deathTime
            : ToSeconds(gs.Time - avatar.GameJoinTick);

    private static void FillDropTeam(GameState gs, uint avatarId, uint selectedMemberId, PlayerSpawnEvent life)
    {
        var lives = gs.WorldState.LifeSpawnDataList[avatarId];
        foreach (var (memberId, member) in gs.RuleBook.DropTeamMember)
        {
            if (member.AvatarId != avatarId) continue;
            var item = new PlayerSpawnEvent.DropTeamItem(member.TharnBalancePrefix, member.Level);
            life.dropteam.Add(item);
            life.dropteam_score += member.Power;
            if (lives is null) continue;
            var left = lives.CmpAt(member.DropTeamSlotIndex);
            if (memberId == selectedMemberId || (left.LifeCount > 0 && left.NextSpawnTick <= gs.Time)) life.dropteam_available.Add(item);
        }
    }

    private void Send(GameState gs, uint avatarId, PlayerSpawnEvent life)
    {
        life.ended_bot = gs.WorldState.Client[avatarId] is { IsBotControl: true };
        life.lifetime = ToSeconds(gs.Time) - life.spawn_time;
        if (!isLocalBattle || life is not BotSpawnEvent) analytics.SendEvent(life.Name, life.ToDictionary(), life.serveruserid);
    }

    private PlayerSpawnEvent? Find(GameState gs, uint avatarId)
    {
        if (_currentEvents.TryGetValue(avatarId, out var life)) return life;
        var client = gs.WorldState.Client[avatarId];
        Log.Error(
            "Can't find player_spawn event for " + (client?.Name ?? "entity " + avatarId) + " | " + client?.AccountId
            + " (Game: " + gameId + "). Ignoring...");
        return null;
    }
}
