using Engine;
using Engine.Navigation;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Net.Bots;

/// <summary>Walks to a point along the navigation's corners.</summary>
public sealed class MoveToPointComponent(BotContext bot)
{
    private const int NextAttemptTicks = 60;
    private const int LookPeriod = 20;

    /// <summary>Here a corner is reached, wherever the way goes on.</summary>
    private const float SqrCornerDistance = 1;

    private readonly NavigationPath _path = new();
    private Vector3 _target;
    private float _changeNodeDistance;
    private int _areas;
    private bool _pathFound;
    private int _seekNode;
    private int _nextAttemptTick;

    public bool MoveComplete { get; private set; }

    public NavigationPathStatus PathStatus => _path.Status;

    public void Begin(GameState state, uint clientId, Vector3 target)
    {
        _target = target;
        _changeNodeDistance = bot.Settings.NextPointDistance(clientId, state);
        var memberId = state.WorldState.Avatar[clientId]!.SelectedDropTeamMemberId;
        _areas = NavigationAreas.GetMask(state.RuleBook.DropTeamMember[memberId]?.Size ?? TharnSize.L);
        _pathFound = false;
        _nextAttemptTick = -1;
        MoveComplete = false;
    }

    /// <summary>To a random point close to the tower, where capturing counts, but not into its walls.</summary>
    public void BeginToTower(GameState state, uint clientId, uint towerId)
    {
        var x = DrawOffset();
        Begin(state, clientId, state.WorldState.CTransform[towerId]!.Position + new Vector3(x, 0, DrawOffset()));
    }

    /// <summary>Whether it knew where to go, and so wrote into the sample.</summary>
    public bool TryApplyDecisionToInput(ref Sample sample, GameState state, uint clientId)
    {
        if (state.WorldState.CTransform[clientId] is not { } own) return false;
        var needsPath = _pathFound ? IsAstray(state, clientId, own.Position) : state.Time >= _nextAttemptTick;
        if (bot.Progress.TryLeave(ref sample, state, clientId, _areas)
            || (needsPath && bot.Progress.TryReturn(ref sample, state, clientId, _areas)))
        {
            _pathFound = false;
            _nextAttemptTick = -1;
            return true;
        }

        if (needsPath)
        {
            _nextAttemptTick = state.Time + NextAttemptTicks;
            _pathFound = FindPath(own.Position);
        }

        if (!_pathFound) return false;
        Follow(ref sample, own.Position);
        if (!MoveComplete) bot.Progress.Watch(state, clientId, _areas, sample.MoveDirection);
        return true;
    }

    /// <summary>Whether a way leads from here to the very point.</summary>
    public bool CanReach(GameState state, uint clientId, Vector3 target)
    {
        Begin(state, clientId, target);
        return state.WorldState.CTransform[clientId] is { } own && FindPath(own.Position) && PathStatus == NavigationPathStatus.Complete;
    }

    /// <summary>Who turns in a wide bow ends up beside the way, maybe with a wall before the next corner.</summary>
    private bool IsAstray(GameState state, uint clientId, Vector3 position) =>
        (state.Time + clientId) % LookPeriod == 0 && _seekNode < _path.Corners.Count
        && !bot.Navigation.IsStraight(position, _path.Corners[_seekNode], _areas);

    private bool FindPath(Vector3 position)
    {
        _seekNode = 0;
        return bot.Navigation.FindPath(position, _target, _areas, _path);
    }

    private void Follow(ref Sample sample, Vector3 position)
    {
        for (; _path.Corners.Count >= 2 && _seekNode < _path.Corners.Count; _seekNode++)
        {
            var way = _path.Corners[_seekNode] - position;
            var flat = new Vector2(way.X, way.Z);
            // Also in the tick of the arrival: whoever goes on at once would stop dead in between.
            sample.MoveDirection = Vectors.Normalize(flat);
            if (flat.LengthSquared() >= _changeNodeDistance * _changeNodeDistance || !CanTurn(position, flat)) return;
        }

        MoveComplete = true;
    }

    /// <summary>Whoever turns too early walks into what the corner leads around.</summary>
    private bool CanTurn(Vector3 position, Vector2 way) =>
        _seekNode == _path.Corners.Count - 1 || way.LengthSquared() < SqrCornerDistance
        || bot.Navigation.IsStraight(position, _path.Corners[_seekNode + 1], _areas);

    private float DrawOffset()
    {
        var distance = bot.Random.Range(bot.Settings.TowerRadius, bot.Settings.TowerCaptureZoneRadius);
        return bot.Random.Range(0, 2) == 1 ? distance : -distance;
    }
}
