using Engine;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots;

/// <summary>
/// Leads a bot off places where the map's ways are no help: steep ground beside them, and wherever it walks and gets nowhere. It tries out
/// on foot where its body would get.
/// </summary>
public sealed class BotProgress(ITharnWorld world, IBotNavigation navigation, SeededRandom random)
{
    private const float SqrStuckDistanceCriteria = 9;
    private const int StuckDurationCriteria = 30;

    /// <summary>From nearer by the next way would lead back to where the bot was stuck.</summary>
    private const float LeaveDistance = 6;

    /// <summary>In one tick. Mostly the first succeeds, and many at once would take too long.</summary>
    private const int Trials = 2;

    /// <summary>After so many it leaves where it gets farthest.</summary>
    private const int TrialTicks = 5;

    /// <summary>The longest walk back to the ways.</summary>
    private const int ReturnTicks = 15;

    /// <summary>In radians. Each further trial goes into the widest gap that those before have left.</summary>
    private const float GoldenAngle = 2.4f;

    private (Vector3 Position, int Tick) _checkpoint;

    /// <summary>What is tried next; none while the bot gets on.</summary>
    private Vector2 _wayOut;
    private (Vector2 Direction, int TillTick) _leave;

    /// <summary>For another match, in which time begins anew.</summary>
    public void Reset() => (_checkpoint, _wayOut, _leave) = (default, default, default);

    /// <summary>Call it in every tick in which the bot wants to get on.</summary>
    public void Watch(GameState state, uint clientId, int areas, Vector2 direction)
    {
        var position = state.WorldState.CTransform[clientId]!.Position;
        // Who doesn't walk is held, or has just begun: stuck is only who walks against something.
        var velocity = state.WorldState.Movement[clientId]?.VelocityPerTick ?? default;
        if (new Vector2(velocity.X, velocity.Z).LengthSquared() < 0.01f * 0.01f
            || Vector3.DistanceSquared(position, _checkpoint.Position) > SqrStuckDistanceCriteria)
        {
            (_checkpoint, _wayOut) = ((position, state.Time), default);
        }
        else if (state.Time - _checkpoint.Tick > StuckDurationCriteria)
        {
            // Rather back than on, and not always the same way.
            if (_wayOut == default) _wayOut = Turn(-direction, random.Range(-1.2f, 1.2f));
            if (!TryFindWay(state, clientId, areas, ref _wayOut, LeaveDistance, StuckDurationCriteria, out var way)
                && state.Time - _checkpoint.Tick <= StuckDurationCriteria + TrialTicks)
            {
                return;
            }

            (_checkpoint, _wayOut, _leave) = ((position, state.Time), default, way);
        }
    }

    /// <summary>Whether the bot is leaving such a place, and so wrote into the sample.</summary>
    public bool TryLeave(ref Sample sample, GameState state, uint clientId, int areas)
    {
        if (state.Time >= _leave.TillTick) return false;
        sample.MoveDirection = _leave.Direction;
        Watch(state, clientId, areas, _leave.Direction);
        return true;
    }

    /// <summary>Whether the bot was off the ways and now takes a short walk back to them, and so wrote into the sample.</summary>
    public bool TryReturn(ref Sample sample, GameState state, uint clientId, int areas)
    {
        var own = state.WorldState.CTransform[clientId]!;
        var direction = ApplyInputSystem.Forward(own);
        if (navigation.IsWay(own.Position, 1, areas)
            || !TryFindWay(state, clientId, areas, ref direction, 0, ReturnTicks, out var way))
        {
            return false;
        }

        _leave = way;
        sample.MoveDirection = way.Direction;
        return true;
    }

    /// <summary>
    /// A direction in which the bot comes in time to a way that leads by at this distance from here. Where there is none it is false, with
    /// the direction in which the bot gets farthest, and the next one to try.
    /// </summary>
    private bool TryFindWay(
        GameState state, uint clientId, int areas, ref Vector2 direction, float distance, int ticks,
        out (Vector2 Direction, int TillTick) found)
    {
        found = (direction, state.Time + ticks);
        var avatar = state.WorldState.Avatar[clientId]!;
        if ((uint)avatar.BodyIndex >= (uint)world.Tharns.Count
            || state.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId] is not { } member
            || state.WorldState.EffectModifiers[clientId] is not { } effects)
        {
            return false;
        }

        var own = state.WorldState.CTransform[clientId]!;
        var speed = MovementByCharacterControllerSystem.GetSpeed(member, effects);
        var rotation = member.RotationPerTick * effects.SlowRotationMultiplier;
        var farthest = 0f;
        for (var i = 0; i < Trials; i++, direction = Turn(direction, GoldenAngle))
        {
            var trial = new Walk(world.Tharns[avatar.BodyIndex], speed, rotation, own.Position, ApplyInputSystem.Forward(own));
            var away = 0f;
            for (var tick = 1; tick <= ticks && !trial.IsBlocked; tick++)
            {
                trial.Go(direction);
                away = Vector3.Distance(trial.Position, own.Position);
                if (away < distance || !trial.IsGrounded || !navigation.IsWay(trial.Position, 0.5f, areas)) continue;
                found = (direction, state.Time + tick);
                return true;
            }

            if (away <= farthest) continue;
            farthest = away;
            found.Direction = direction;
        }

        return false;
    }

    private static Vector2 Turn(Vector2 direction, float radians) => Vector2.Transform(direction, Matrix3x2.CreateRotation(radians));

    /// <summary>
    /// Goes as the match would move the creature, and nobody sees it. Tick by tick: two strides in one come over edges that stop one.
    /// </summary>
    private struct Walk(ITharnBody body, float speed, float rotation, Vector3 position, Vector2 forward)
    {
        /// <summary>For each tick. The faster it is, the longer a trial takes, and no bot jumps off a high cliff.</summary>
        private const float FastestFall = -2;

        private float _fall;

        public Vector3 Position { get; private set; } = position;

        public bool IsGrounded { get; private set; }

        /// <summary>It faces where it wants to go and gets nowhere.</summary>
        public bool IsBlocked { get; private set; }

        public void Go(Vector2 direction)
        {
            forward = ApplyInputSystem.Turn(forward, direction, rotation);
            _fall = MathF.Max(_fall + MovementByCharacterControllerSystem.Gravity, FastestFall);
            var way = forward * speed;
            var before = Position;
            (IsGrounded, Position) = body.TryMove(before, new Vector3(way.X, _fall, way.Y));
            IsBlocked = forward == direction && Vector3.DistanceSquared(before, Position) < 0.01f * 0.01f;
            if (IsGrounded) _fall = 0;
        }
    }
}
