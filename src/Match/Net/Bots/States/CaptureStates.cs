/*
 * Sends a bot to a random reachable tower and keeps it moving around there until its team holds
 * the tower. GoToCapturePointState passes the chosen tower's id to WaitPointCapturedState on
 * arrival, and both get their walking targets from TowerVicinity. Either state falls back to
 * NewDecisionState when it has nothing left to do.
 */
using Tharn.Sim;

namespace Tharn.Net.Bots.States;

/// <summary>Walks to a tower, shooting on the way.</summary>
public sealed class GoToCapturePointState(BotContext bot) : BotState
{
    private MoveToPointComponent? _walk;
    private readonly ShootToNearestEnemyComponent _shoot = new(bot, onlyVisible: false);
    private uint _towerId;

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        // Stays null without a reachable tower, so the choice is repeated in later calls for as
        // long as shooting keeps the state alive.
        _walk ??= ChooseTower(state, clientId);
        var sample = default(Sample);
        var isWalking = _walk?.TryApplyDecisionToInput(ref sample, state, clientId) ?? false;
        var isShooting = _shoot.TryApplyDecisionToInput(ref sample, state, clientId);
        if (isWalking || isShooting) input.Frame = sample;
        else NextState = new NewDecisionState(bot, state);
        // Must come last: arrival then overrides the NewDecisionState set above when a finished
        // walk gives no input.
        if (_walk is { MoveComplete: true }) NextState = new WaitPointCapturedState(bot, _towerId);
    }

    private MoveToPointComponent? ChooseTower(GameState state, uint clientId)
    {
        var reachable = 0;
        foreach (var tower in state.WorldState.CaptureTower.Values) reachable += tower.Reachable ? 1 : 0;
        var chosen = bot.Random.Range(0, reachable);
        foreach (var (towerId, tower) in state.WorldState.CaptureTower)
        {
            // Unreachable towers are skipped before chosen is counted down, so they use up no
            // draw. With chosen at 1, the first reachable tower lowers it to 0 and the second is
            // taken.
            if (!tower.Reachable || chosen-- > 0) continue;
            _towerId = towerId;
            return TowerVicinity.WalkTo(bot, state, clientId, towerId);
        }

        return null;
    }
}

/// <summary>Stays around the tower until the own team has it.</summary>
public sealed class WaitPointCapturedState(BotContext bot, uint towerId) : BotState
{
    private const float LeaveDistance = 25;
    private const int ChangePositionPeriod = 60;
    private readonly ShootToNearestEnemyComponent _shoot = new(bot, onlyVisible: false);
    private MoveToPointComponent? _walk;
    private int _changeTime;

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (state.WorldState.CTransform[clientId] is not { } own)
        {
            NextState = new NewDecisionState(bot, state);
            return;
        }

        // _changeTime starts at 0, so the first call at a positive time plans the walk that is
        // used below without a null check. Planned at tick 500, the next one follows at 561.
        if (state.Time > _changeTime)
        {
            _walk = TowerVicinity.WalkTo(bot, state, clientId, towerId);
            _changeTime = state.Time + ChangePositionPeriod;
        }

        var sample = default(Sample);
        var isShooting = _shoot.TryApplyDecisionToInput(ref sample, state, clientId);
        var isWalking = _walk!.TryApplyDecisionToInput(ref sample, state, clientId);
        if (isWalking || isShooting) input.Frame = sample;

        // Without a tower row the bot just stays and asks again in the next call.
        if (state.WorldState.CaptureTower[towerId] is not { } tower) return;
        var isOwn = tower.State == CapturePointState.Captured
            && state.WorldState.TeamRef[towerId]!.TeamId == state.WorldState.TeamRef[clientId]!.TeamId;
        // Leaving the area, for instance while walking around an obstacle, ends the wait as well
        // as success does.
        if (isOwn || Vector3.Distance(own.Position, state.WorldState.CTransform[towerId]!.Position) > LeaveDistance)
            NextState = new NewDecisionState(bot, state);
    }
}

internal static class TowerVicinity
{
    /// <summary>To a random point close to the tower, where capturing counts, but not into its walls.</summary>
    public static MoveToPointComponent WalkTo(BotContext bot, GameState state, uint clientId, uint towerId)
    {
        var settings = bot.Settings;
        // Each axis is drawn by itself and keeps at least TowerRadius from the centre: radii of 2
        // and 5 may give (3, 0, -4).
        var offset = new Vector3(Draw(bot), 0, Draw(bot));
        return new MoveToPointComponent(
            bot, state.WorldState.CTransform[towerId]!.Position + offset, settings.NextPointDistance(clientId, state));
    }

    private static float Draw(BotContext bot)
    {
        var distance = bot.Random.Range(bot.Settings.TowerRadius, bot.Settings.TowerCaptureZoneRadius);
        // The upper bound is exclusive, so this is a coin toss for the side.
        return bot.Random.Range(0, 2) == 1 ? distance : -distance;
    }
}
