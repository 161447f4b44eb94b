using Engine;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Sound;

/// <summary>Tells the player by ear what matters: hits that land, wounds, kills, towers, abilities that are back, the clock.</summary>
public sealed class BattleCues(ISoundDevice sound)
{
    /// <summary>The share of health at which the bar changes colour too.</summary>
    private const float LowHealth = 0.25f;
    private const int FirstSecondCounted = 3;
    private const int LastSecondsCounted = 10;

    /// <summary>Ticks in which a cue is not given again.</summary>
    private const int HitPause = 2;
    private const int HurtPause = 5;
    private const int HeartbeatPause = 18;

    /// <summary>A tower that nobody hit for so many ticks is attacked anew.</summary>
    private const int Calm = 10 * GameState.Hz;

    private readonly Dictionary<string, int> _silentUntil = new(16);

    /// <summary>As they were at the last update.</summary>
    private readonly Dictionary<uint, (uint TeamId, float Health, int CalmFrom)> _towers = new(8);
    private int _tick = -1;
    private int _lastTick;
    private int _coolingAbilities;
    private int _seconds;
    private MatchState _phase;

    /// <param name="state">Of the running match.</param>
    /// <param name="clientId">The player's avatar.</param>
    /// <param name="dealt">What the player's hits did since the last frame.</param>
    public void Update(GameState state, uint clientId, List<Damage> dealt)
    {
        var world = state.WorldState;

        // The tick that ends the match is still told: often it has the kill that decided it.
        if (world.Match[SingletonUtils.EntityId] is not { } match || _phase >= MatchState.PostCombat) return;
        foreach (var damage in dealt)
        {
            var isCritical = damage.WeakSpotId != 0 || (damage.Flags & DamageFlags.Mark) == DamageFlags.Critical;
            Give(isCritical ? CueSounds.CriticalHit : CueSounds.Hit, HitPause);
        }

        if (state.ServerTime <= _tick) return;
        // Who joins late, or comes back, hears nothing of what went before.
        var isFollowing = _tick >= 0 && state.ServerTime - _tick < GameState.Hz;
        (_lastTick, _tick) = (isFollowing ? _tick : state.ServerTime, state.ServerTime);
        if (!isFollowing) _phase = match.StateId;
        TellTime(match);
        TellKills(world, clientId);
        TellTowers(world, world.TeamRef[clientId]?.TeamId ?? 0);
        TellOwnCreature(world, clientId);
    }

    private void TellTime(Tharn.Common.WorldState.Match match)
    {
        var seconds = (int)MathF.Ceiling(TimeUtils.GetTimeInSeconds(match.StateTimeout, _tick));
        var counted = match.StateId switch
        {
            MatchState.CombatPreparation => FirstSecondCounted,
            MatchState.Combat => LastSecondsCounted,
            _ => 0,
        };
        if (match.StateId == MatchState.Combat && _phase != MatchState.Combat) Give(CueSounds.Begin);
        else if (seconds != _seconds && seconds > 0 && seconds <= counted) Give(CueSounds.Count);
        (_seconds, _phase) = (seconds, match.StateId);
    }

    private void TellKills(TableSet world, uint clientId)
    {
        var kills = world.KillEvents[SingletonUtils.EntityId];
        for (var index = 0; index < (kills?.Count ?? 0); index++)
        {
            var kill = kills!.CmpAt(index);
            if (!IsNew(kill.Time)) continue;
            if (kill.VictimId == clientId) Give(CueSounds.Fallen);
            else if (kill.KillerId == clientId) Give(CueSounds.Kill);
        }
    }

    private void TellTowers(TableSet world, uint team)
    {
        var captures = world.CaptureEvents[SingletonUtils.EntityId];
        for (var index = 0; index < (captures?.Count ?? 0); index++)
        {
            var capture = captures!.CmpAt(index);
            if (IsNew(capture.Time)) Give(world.TeamRef[capture.TowerId]?.TeamId == team ? CueSounds.TowerWon : CueSounds.TowerTaken);
        }

        // Towers have health for as long as somebody holds them, and lose their team with it.
        foreach (var id in world.CaptureTower.ComponentIds)
        {
            var (holder, health) = (world.TeamRef[id]?.TeamId ?? 0, world.Health[id]?.CurrentHealth ?? 0);
            var before = _towers.GetValueOrDefault(id);
            var isHit = holder == team && before.TeamId == team && health < before.Health;
            _towers[id] = (holder, health, isHit ? _tick + Calm : before.CalmFrom);
            // After a gap it may be old news.
            if (!IsNew(_tick)) continue;
            if (before.TeamId != 0 && holder == 0) Give(before.TeamId == team ? CueSounds.TowerLost : CueSounds.TowerFelled);
            if (isHit && _tick >= before.CalmFrom) Give(CueSounds.TowerThreat);
        }
    }

    private void TellOwnCreature(TableSet world, uint clientId)
    {
        var wereCooling = _coolingAbilities;
        _coolingAbilities = 0;
        if (world.Dead[clientId] is not null || world.Health[clientId] is not { CurrentHealth: > 0 }) return;
        if (world.IncomingDamageList[clientId] is { Count: > 0 }) Give(CueSounds.Hurt, HurtPause);
        var (left, full) = Vitality.Of(world, clientId);
        if (left <= full * LowHealth) Give(CueSounds.Heartbeat, HeartbeatPause);
        foreach (var (_, ability) in world.Ability)
        {
            if (ability.AvatarId != clientId) continue;
            var bit = 1 << ability.InputIndex;
            if (ability.Stage == AbilityStage.Cooldown) _coolingAbilities |= bit;
            else if (ability.Stage == AbilityStage.Idle && (wereCooling & bit) != 0) Give(CueSounds.AbilityReady);
        }
    }

    private bool IsNew(int time) => time > _lastTick && time <= _tick;

    private void Give(string cue, int pause = 1)
    {
        if (_silentUntil.TryGetValue(cue, out var until) && _tick < until) return;
        _silentUntil[cue] = _tick + pause;
        sound.PlayOnce(cue);
    }
}
