using Engine;
using Engine.Navigation;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots;

/// <summary>Walks to a point along the navigation's corners, and backs off for a while when it gets stuck.</summary>
public sealed class MoveToPointComponent(BotContext bot)
{
    private const float SqrStuckDistanceCriteria = 9;
    private const int StuckDurationCriteria = 40;
    private const int BackOffTicks = 40;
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
    private (Vector3 Position, int Tick) _checkpoint;
    private (Vector2 Direction, int TillTick) _backOff;

    public bool MoveComplete { get; private set; }

    public NavigationPathStatus PathStatus => _path.Status;

    public void Begin(GameState state, uint clientId, Vector3 target)
    {
        _target = target;
        _changeNodeDistance = bot.Settings.NextPointDistance(clientId, state);
        _pathFound = false;
        _nextAttemptTick = -1;
        _checkpoint = default;
        _backOff = default;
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
        if (!_pathFound)
        {
            if (state.Time < _backOff.TillTick)
            {
                sample.MoveDirection = _backOff.Direction;
                return true;
            }

            if (state.Time < _nextAttemptTick) return false;
            _nextAttemptTick = state.Time + NextAttemptTicks;
            _checkpoint = (own.Position, state.Time);
            if (!FindPath(state, clientId, own.Position)) return false;
        }
        else if ((state.Time + clientId) % LookPeriod == 0 && _seekNode < _path.Corners.Count
            && !bot.Navigation.IsStraight(own.Position, _path.Corners[_seekNode], _areas))
        {
            // Who turns in a wide bow ends up beside the way, maybe with a wall before the next corner.
            if (!FindPath(state, clientId, own.Position)) return false;
        }

        Follow(ref sample, own.Position);
        if (MoveComplete) return true;

        var moved = Vector3.DistanceSquared(own.Position, _checkpoint.Position);
        // Who is held is not stuck: before the match begins, and by what roots him.
        if (moved > SqrStuckDistanceCriteria || !SingletonUtils.MatchInProgress(state)
            || state.WorldState.EffectModifiers[clientId] is { Root: true })
        {
            _checkpoint = (own.Position, state.Time);
        }
        else if (state.Time - _checkpoint.Tick > StuckDurationCriteria)
        {
            _pathFound = false;
            // Not always the same way back: where that is closed too, another one is open.
            var turn = Matrix3x2.CreateRotation(bot.Random.Range(-1.2f, 1.2f));
            _backOff = (Vector2.Transform(-sample.MoveDirection, turn), state.Time + BackOffTicks);
        }

        return true;
    }

    private bool FindPath(GameState state, uint clientId, Vector3 position)
    {
        var memberId = state.WorldState.Avatar[clientId]!.SelectedDropTeamMemberId;
        _areas = NavigationAreas.GetMask(state.RuleBook.DropTeamMember[memberId]?.Size ?? TharnSize.L);
        _pathFound = bot.Navigation.FindPath(position, _target, _areas, _path);
        _seekNode = 0;
        return _pathFound;
    }

    private void Follow(ref Sample sample, Vector3 position)
    {
        for (; _path.Corners.Count >= 2 && _seekNode < _path.Corners.Count; _seekNode++)
        {
            var way = _path.Corners[_seekNode] - position;
            var flat = new Vector2(way.X, way.Z);
            if (flat.LengthSquared() < _changeNodeDistance * _changeNodeDistance && CanTurn(position, flat)) continue;
            sample.MoveDirection = Vectors.Normalize(flat);
            return;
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
