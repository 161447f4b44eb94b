using System.Numerics;
using Engine;
using Engine.Navigation;
using Tharn.Common;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharnfall.Play;

/// <summary>Does the steps of a script with the creature in play.</summary>
internal sealed class ScriptedFighter(PlayedClient client, ScriptHands hands, ScriptStep[] steps)
{
    private const float PixelsPerDegree = 26;
    private const float AtTower = 7;
    private const float FarFromTower = 28;
    private const float AtCorner = 3;
    private const float TooNear = 13;
    private static readonly Vector3 Eye = new(0, 3, 0);
    private static readonly Vector3 Chest = new(0, 1.5f, 0);
    private static readonly Key[] Abilities = [Key.Space, Key.E, Key.Q];

    private readonly NavigationPath _path = new();
    private NavigationWorld? _ways;
    private int _current;
    private float _spent;
    private (uint CapturedTowers, uint Deaths) _before;

    private GameState State => client.Model!.GameState;

    private uint OwnId => client.Model!.ClientId;

    private Vector3 Position => State.WorldState.CTransform[OwnId]!.Position;

    public void Restart() => (_current, _spent, _ways, _before) = (0, 0, null, default);

    public void Play(float seconds)
    {
        var (step, now) = (steps[_current], State.WorldState.AvatarStatistic[OwnId]!);
        var isDone = step.Do switch
        {
            ScriptAction.Walk => WalkTo(FindTower(step.Tower), AtTower),
            ScriptAction.Capture => now.CapturedTowers > _before.CapturedTowers,
            ScriptAction.Charge => now.Deaths > _before.Deaths,
            _ => false,
        };
        _spent += seconds;
        if (isDone || _spent > step.Seconds)
        {
            (_current, _spent) = ((_current + 1) % steps.Length, 0);
            _before = (now.CapturedTowers, now.Deaths);
            return;
        }

        switch (step.Do)
        {
            case ScriptAction.Fight:
                FightNear(FindTower(step.Tower));
                break;
            case ScriptAction.Capture when FindFreeTower() is not { } tower || WalkTo(tower, AtTower):
                Shoot();
                break;
            case ScriptAction.Charge when FindEnemy(mustBeSeen: false) is { } enemy:
                WalkTo(enemy, AtTower);
                break;
            case ScriptAction.Press:
                hands.Hold(step.Key);
                break;
        }
    }

    private static bool IsWithin(Vector3 one, Vector3 other, float distance) =>
        Vectors.HorizontalDistanceSquared(one, other) < distance * distance;

    /// <summary>Keeps moving sideways. Whoever was led away comes back, and who sees nobody waits at the tower.</summary>
    private void FightNear(Vector3 tower)
    {
        if (IsWithin(tower, Position, FarFromTower) && Shoot()) hands.Hold(State.Time / 40 % 2 == 0 ? Key.A : Key.D);
        else WalkTo(tower, AtTower);
    }

    /// <summary>Gives way to whom he shoots at. False where nobody is to be seen.</summary>
    private bool Shoot()
    {
        if (FindEnemy(mustBeSeen: true) is not { } enemy) return false;
        Turn(enemy + Chest - client.Camera.BattleCamera.Transform.Position);
        hands.Hold(Key.MouseLeft);
        if (IsWithin(enemy, Position, TooNear)) hands.Hold(Key.S);
        if (State.Time % 100 == 0) hands.Hold(Abilities[State.Time / 100 % Abilities.Length]);
        return true;
    }

    /// <summary>True when there, or when no way leads there.</summary>
    private bool WalkTo(Vector3 goal, float near)
    {
        const int mask = NavigationAreas.Large;
        var (own, ways) = (Position, _ways ??= MapNavigation.GetWorld(client.MapTemplate));
        if (IsWithin(goal, own, near)) return true;
        if (!ways.SamplePosition(own, 20, mask, out var start) || !ways.SamplePosition(goal, 20, mask, out var end)) return true;
        if (!ways.CalculatePath(start, end, mask, _path)) return true;
        foreach (var corner in _path.Corners)
        {
            if (IsWithin(corner, own, AtCorner)) continue;
            Turn(corner - own);
            hands.Hold(Key.W);
            return false;
        }

        return true;
    }

    private void Turn(Vector3 way)
    {
        var (wanted, now) = (Rotations.ToEuler(Rotations.Look(way)), Rotations.ToEuler(client.Camera.CameraRotation));
        var yaw = Math.Clamp(MathF.IEEERemainder(wanted.Y - now.Y, 360), -6, 6);
        var pitch = Math.Clamp(MathF.IEEERemainder(wanted.X - now.X, 360), -4, 4);
        hands.MoveMouse(new Vector2(yaw, -pitch) * PixelsPerDegree);
    }

    private Vector3? FindEnemy(bool mustBeSeen)
    {
        var world = State.WorldState;
        Vector3? nearest = null;
        foreach (var id in world.Avatar.Ids)
        {
            if (world.CTransform[id] is not { } place || world.Dead[id] is not null) continue;
            if (world.TeamRef[id]!.TeamId == world.TeamRef[OwnId]!.TeamId || !IsNearer(place.Position, nearest)) continue;
            if (mustBeSeen && client.Physics.IsTargetObscured(Position + Eye, place.Position + Chest, 1 << LayerIds.Geometry)) continue;
            nearest = place.Position;
        }

        return nearest;
    }

    private Vector3? FindFreeTower()
    {
        Vector3? nearest = null;
        foreach (var (id, tower) in State.WorldState.CaptureTower)
        {
            var place = State.WorldState.CTransform[id]!.Position;
            if (tower.State != CapturePointState.Captured && IsNearer(place, nearest)) nearest = place;
        }

        return nearest;
    }

    private Vector3 FindTower(char tag)
    {
        foreach (var (id, tower) in State.WorldState.CaptureTower)
        {
            if ((char)State.RuleBook.CaptureTower[tower.RulebookId]!.Tag == tag) return State.WorldState.CTransform[id]!.Position;
        }

        throw new InvalidDataException($"There is no tower \"{tag}\".");
    }

    private bool IsNearer(Vector3 place, Vector3? other) =>
        other is null || Vector3.DistanceSquared(place, Position) < Vector3.DistanceSquared(other.Value, Position);
}
