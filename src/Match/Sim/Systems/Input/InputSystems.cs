using Engine;
using Tharn.Common.Logger;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Empties what the previous tick said about incoming damage; until here the clients could still be told.</summary>
public sealed class PreExecuteCleanUpSystem : ExecutableSystem
{
    public override void Execute(GameState gs) => gs.WorldState.IncomingDamageList.Clear();
}

/// <summary>Forgets what happened during the tick, once the histories have copied what lasts.</summary>
public sealed class PostExecuteCleanUpSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        gs.WorldState.OutgoingDamage.Clear();
        gs.WorldState.IncomingHealing.Clear();
        gs.WorldState.TowerKill.Clear();
        gs.WorldState.TowerWeakSpotKill.Clear();
        gs.WorldState.Kill.Clear();
    }
}

/// <summary>Nobody acts outside the fight, whatever keys were held last, and a creature that was just spawned cannot act yet.</summary>
public sealed class BlockInputSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        // Both tables hold the same players.
        var avatars = gs.WorldState.Avatar.Values;
        var inputs = gs.WorldState.Input.Values;
        for (var i = 0; i < inputs.Length; i++) Block(gs, inputs[i], avatars[i]);
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        if (gs.WorldState.Input[clientId] is { } input && gs.WorldState.Avatar[clientId] is { } avatar) Block(gs, input, avatar);
    }

    private static void Block(GameState gs, Input input, Avatar avatar)
    {
        var member = gs.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId];
        var canAct = member is not null && gs.Time - avatar.LastSpawnTick >= member.SpawnBlockInputDuration;
        if (canAct && SingletonUtils.MatchInProgress(gs)) return;
        input.AbilityButtonPressedMask = default;
        input.FireButtonPressed = false;
        input.MoveDirection = Vector2.Zero;
    }
}

/// <summary>Turns the stick into a direction of travel. A creature turns at its own rate and walks where it faces.</summary>
public sealed class ApplyInputSystem : ExecutableSystem
{
    private const float DeadZoneSquared = 0.1f * 0.1f;

    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs))
        {
            // Who ran when the match ended would run on for as long as it is shown.
            foreach (var movement in gs.WorldState.Movement.Values) movement.MovementDirection = Vector2.Zero;
            return;
        }

        for (var i = 0; i < gs.WorldState.Input.Count; i++)
        {
            var (avatarId, input) = gs.WorldState.Input.At(i);
            UpdateMovement(gs, avatarId, input, gs.WorldState.Avatar.CmpAt(i));
        }
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        if (!SingletonUtils.MatchInProgress(gs))
        {
            if (gs.WorldState.Movement[clientId] is { } movement) movement.MovementDirection = Vector2.Zero;
            return;
        }

        if (gs.WorldState.Input[clientId] is { } input && gs.WorldState.Avatar[clientId] is { } avatar)
            UpdateMovement(gs, clientId, input, avatar);
    }

    /// <summary>Where somebody faces a tick later who turns by at most so many degrees.</summary>
    public static Vector2 Turn(Vector2 forward, Vector2 stick, float degrees)
    {
        if (Angle(stick, forward) <= degrees) return stick;
        var side = stick.Y * forward.X - stick.X * forward.Y >= 0 ? 1 : -1;
        var (sin, cos) = MathF.SinCos(degrees * side * Vectors.RadiansPerDegree);
        return new Vector2(forward.X * cos - forward.Y * sin, forward.X * sin + forward.Y * cos);
    }

    public static Vector2 Forward(CTransform transform)
    {
        var forward = Rotations.Forward(transform.Rotation);
        return new Vector2(forward.X, forward.Z);
    }

    private static void UpdateMovement(GameState gs, uint avatarId, Input input, Avatar avatar)
    {
        if (gs.WorldState.Movement[avatarId] is not { } movement || gs.WorldState.CTransform[avatarId] is not { } transform) return;
        var mods = gs.WorldState.EffectModifiers[avatarId]!;
        // Who is being turned to his goal doesn't steer: the stick would pull him past it.
        var stick = IsTurnedByBlink(gs, avatarId) ? Vector2.Zero : input.MoveDirection;
        if (stick.LengthSquared() <= DeadZoneSquared)
        {
            movement.MovementDirection = Vector2.Zero;
            if (!mods.DontStop) return;
            stick = Forward(transform);
        }

        ApplyNonEmptyInput(stick, gs.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId]!.RotationPerTick, movement, transform, mods);
    }

    private static bool IsTurnedByBlink(GameState gs, uint avatarId)
    {
        foreach (var (id, blink) in gs.WorldState.BlinkAbility)
        {
            if (gs.Time < blink.EndRotationTick && gs.WorldState.Ability[id]?.AvatarId == avatarId) return true;
        }

        return false;
    }

    private static void ApplyNonEmptyInput(
        Vector2 stick, float rotationPerTick, Movement movement, CTransform transform, EffectModifiers mods)
    {
        var direction = Turn(Forward(transform), stick, mods.SlowRotationMultiplier * rotationPerTick);
        movement.MovementDirection = Vectors.Normalize(direction);
        if (direction.LengthSquared() > 0)
            transform.Rotation = Rotations.Look(new Vector3(direction.X, 0, direction.Y), Vector3.UnitY);
        else
            Log.Warning($"Can't set tharn rotation. Stick direction is: {stick}, lerped direction is: {movement.MovementDirection}.");
    }

    private static float Angle(Vector2 a, Vector2 b)
    {
        var lengths = a.Length() * b.Length();
        return lengths < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector2.Dot(a, b) / lengths, -1, 1)) * Vectors.DegreesPerRadian;
    }
}
