using Client.Texts;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Writes a line for each kill and capture since the last frame, unless it is too old to be news.</summary>
public sealed class KillLogUpdater
{
    private const int Unknown = -1;

    private readonly IKillLogWindow _window;
    private readonly MatchEndMessageUpdater? _matchEndMessages;
    private readonly uint _clientId;
    private readonly uint _clientTeamId;
    private readonly int _messageLifeTime;
    private int _lastTick;

    /// <param name="window">Where the lines go.</param>
    /// <param name="matchEndMessages">Told of every kill.</param>
    /// <param name="clientId">The player's avatar.</param>
    /// <param name="state">Of the running match.</param>
    public KillLogUpdater(IKillLogWindow window, MatchEndMessageUpdater? matchEndMessages, uint clientId, GameState state)
    {
        (_window, _matchEndMessages, _clientId) = (window, matchEndMessages, clientId);
        _clientTeamId = state.WorldState.TeamRef[clientId]?.TeamId ?? 0;
        _messageLifeTime = TimeUtils.GetTimeInTicks(window.MessageLifeTime);
    }

    public void PostUpdate(GameState state)
    {
        var world = state.WorldState;
        var kills = world.KillEvents[SingletonUtils.EntityId];
        for (var index = (kills?.Count ?? 0) - 1; index >= 0 && kills!.CmpAt(index).Time > _lastTick; index--)
        {
            if (IsNews(kills.CmpAt(index).Time, state)) _window.AddMessage(Describe(state, kills.CmpAt(index)));
            // Who is left matters also to those who were dead meanwhile.
            _matchEndMessages?.UpdateKills(state);
        }

        var captures = world.CaptureEvents[SingletonUtils.EntityId];
        for (var index = (captures?.Count ?? 0) - 1; index >= 0 && captures!.CmpAt(index).Time > _lastTick; index--)
        {
            if (IsNews(captures.CmpAt(index).Time, state)) _window.AddMessage(Describe(state, captures.CmpAt(index)));
        }

        // On a new connection the first state is ahead of those that follow.
        _lastTick = Math.Max(_lastTick, state.ServerTime);
    }

    private bool IsNews(int time, GameState state) => time <= state.ServerTime && time >= state.ServerTime - _messageLifeTime;

    private KillLogMessage Describe(GameState state, KillEvent kill)
    {
        var (world, rules) = (state.WorldState, state.RuleBook);
        var victim = world.Client[kill.VictimId]?.Name ?? "";
        var victimTeam = GetAvatarTeam(state, kill.VictimId);
        if (world.Avatar[kill.KillerId] is null) return new KillLogMessage("", victim, TeamType.Self, victimTeam, Unknown, 0, false);
        // No ability is told apart from the ability with number 0, so that a line never shows the icon of an older one.
        var ability = kill.KillerAbilityRulesId == 0 ? Unknown : rules.AbilityRules[kill.KillerAbilityRulesId]?.DbId ?? Unknown;
        return new KillLogMessage(
            world.Client[kill.KillerId]?.Name ?? "", victim, GetAvatarTeam(state, kill.KillerId), victimTeam, ability,
            rules.DropTeamMember[kill.KillerDropTeamId]?.TharnDbId ?? Unknown, true);
    }

    private CaptureLogMessage Describe(GameState state, CaptureEvent capture)
    {
        var rules = state.WorldState.CaptureTower[capture.TowerId] is { } tower ? state.RuleBook.CaptureTower[tower.RulebookId] : null;
        var isAlly = state.WorldState.TeamRef[capture.TowerId]?.TeamId == _clientTeamId;
        return new CaptureLogMessage(TowerNames.Of(rules?.Tag ?? ' '), isAlly ? TeamType.Ally : TeamType.Enemy);
    }

    private TeamType GetAvatarTeam(GameState state, uint avatarId) =>
        avatarId == _clientId ? TeamType.Self
        : state.WorldState.TeamRef[avatarId]?.TeamId == _clientTeamId ? TeamType.Ally : TeamType.Enemy;
}
