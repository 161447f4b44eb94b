using Client.Battle;
using Client.Texts;
using Tharn.Common;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharnfall.Tests.Road;

/// <summary>Holds what one of two players reads against the match itself: each sentence has to be true, or have just been.</summary>
internal sealed class Hearsay(Player reader)
{
    /// <summary>Ticks in which news reaches the screen.</summary>
    private const int Moment = GameState.Hz / 2;

    /// <summary>So long an announcement stays to be read.</summary>
    private const int Reading = 4 * GameState.Hz;

    private const string Countdown = "battle.timer";
    private const string Damage = "battle.damage";

    /// <summary>What claims something. Whoever writes another such sentence says below when it is true.</summary>
    private static readonly string[] Claims = ["battle.", "postcombat.", "common.killstreak.", "common.assist"];

    /// <summary>They name a thing or a button.</summary>
    private static readonly string[] Labels =
        ["battle.choose.", "battle.table.", "battle.result.", "battle.killcam.next", "battle.killcam.choose"];

    /// <summary>Two texts may have changed places: what is said of the enemy names him, and what is said of the own team doesn't.</summary>
    private static readonly (string Part, bool IsEnemy)[] Sides =
        [("noteam", true), ("enem", true), ("afkwarn", false), (".ally.", false), ("allies", false)];

    private readonly Dictionary<string, int> _trueUntil = [];
    private GameState _state = null!;

    /// <summary>The keys of all that was claimed.</summary>
    public HashSet<string> Heard { get; } = [];

    public HashSet<string> Untrue { get; } = [];

    /// <summary>In each tick, with the match as the server has it.</summary>
    public void Read(GameState state, Duellist own, Duellist other)
    {
        _state = state;
        LearnRules();
        LearnFight(own, other);
        if (SingletonUtils.MatchInProgress(state)) LearnNews(own, other);
        else if (SingletonUtils.MatchEnded(state)) LearnResult(own, other);
        foreach (var text in reader.Read())
        {
            var (key, words) = (text.GetComponent<LocalizedText>()?.CurrentKey ?? "", text.Value);
            if (text.SceneObject.GetComponentInParent<DamageNumberGroupWidget>() is not null) (key, words) = (Damage, "");
            else if (key == "" && text.SceneObject.GetComponentInParent<MatchEndNotifyWidget>() is not null) key = Countdown;
            if (!Claims.Any(key.StartsWith) || Labels.Any(key.StartsWith)) continue;
            Heard.Add(key);
            // The game speaks the machine's language.
            var namesEnemy = words.Contains("enemy", StringComparison.OrdinalIgnoreCase) || words.Contains("Gegner");
            var isSwapped = Sides.Any(side => key.Contains(side.Part) && side.IsEnemy != namesEnemy);
            if (isSwapped || _trueUntil.GetValueOrDefault(key + words, -1) < state.Time) Untrue.Add($"{reader.Client.Battle}: {words} ({key})");
        }
    }

    private void LearnRules()
    {
        var rules = _state.RuleBook.Match[SingletonUtils.EntityId]!;
        var (title, goal) = rules.Mode == MatchMode.Elimination
            ? ("battle.elimination", "battle.elimination.desc.hud")
            : ("battle.conquest", "battle.conquest.gameover");
        Learn(title, Moment);
        foreach (var key in (string[])[goal, "battle.hud.targetvalue"]) Learn(key, Moment, (int)rules.MaxScore);
    }

    private void LearnFight(Duellist own, Duellist other)
    {
        var world = _state.WorldState;
        if (world.OutgoingDamageHistory[own.Avatar] is { Count: > 0 }) _trueUntil[Damage] = _state.Time + Reading;
        if (world.Rage[own.Avatar] is { IsActive: true }) Learn("battle.rage", Reading);
        if (world.MarkOwner[own.Avatar]?.TargetId == other.Avatar) Learn("battle.marked", Reading);
        if (world.ForceProtection[other.Avatar] is { CurrentHealth: <= 0 }) Learn("battle.shieldbroken", Reading);
        if (world.Dead[own.Avatar] is { } dead)
        {
            Learn(dead.KillerId == other.Avatar ? "battle.killcam.1" : "battle.dead", Moment);
            if (dead.KillerId == other.Avatar) Learn("battle.killcam.2", Moment, other.Name);
        }

        if (reader.Client.Model?.CurrentPlayerId == other.Avatar) Learn("battle.killcam.killer", Moment);
        if (world.Dead[other.Avatar]?.KillerId == own.Avatar)
            Learn($"common.killstreak.{world.AvatarStatistic[own.Avatar]!.CurrentKillStreak}", Reading);
    }

    private void LearnNews(Duellist own, Duellist other)
    {
        var (world, rules) = (_state.WorldState, _state.RuleBook);
        Learn("battle.spotlight.timeleft", Reading, (world.Match[SingletonUtils.EntityId]!.StateTimeout - _state.Time) / GameState.Hz);
        foreach (var (side, team) in new[] { ("ally", own.Team), ("enemy", other.Team) })
        {
            var missing = (int)rules.Match[SingletonUtils.EntityId]!.MaxScore - (int)world.TeamScore[team]!.Score;
            Learn($"battle.spotlight.{side}.pointsleft", Reading, missing);
        }

        if (!own.IsAway && !other.IsAway) return;
        Learn((own.IsAway, other.IsAway) switch
        {
            (true, true) => "battle.timer.nobody",
            (true, _) => "battle.timer.afkwarn",
            _ => "battle.timer.noteam",
        }, Moment);
        if (rules.MatchInactivity[SingletonUtils.EntityId] is not { } inactivity) return;
        var away = _state.Time - world.MatchInactivity[SingletonUtils.EntityId]!.InactivityStartTime;
        var rest = inactivity.InactiveNotifyDelay + inactivity.StopMatchDelay - away;
        // A client is a few ticks ahead.
        foreach (var ticks in (int[])[rest, rest - Moment])
            _trueUntil[Countdown + (int)Math.Ceiling(ticks / (double)GameState.Hz)] = _state.Time + Moment;
    }

    private void LearnResult(Duellist own, Duellist other)
    {
        var match = _state.WorldState.Match[SingletonUtils.EntityId]!;
        if (match.EndReason == MatchEndReason.Timeout) Learn("postcombat.timelimit.desc", Moment);
        if (match.WinnerTeamId == 0)
        {
            Learn("postcombat.draw.header", Moment);
            Learn("postcombat.draw.text", Moment);
            return;
        }

        var hasWon = match.WinnerTeamId == own.Team;
        Learn(hasWon ? "postcombat.win.header" : "postcombat.lose.header", Moment);
        var loser = hasWon ? other : own;
        if (_state.WorldState.Avatar[loser.Avatar] is { TharnInited: false })
            Learn(hasWon ? "postcombat.enemydead.desc" : "postcombat.alliesdead.desc", Moment);
    }

    private void Learn(string key, int span, params object[] values) =>
        _trueUntil[key + LocalizationWrapper.Localize(key, values)] = _state.Time + span;
}
