using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Common.WorldState;
using Tharn.Sim.Systems;

namespace Tharn.Sim.Physics;

/// <summary>A system that does the same on server and client.</summary>
public abstract class PhysicsSystem : ExecutableSystem
{
    public sealed override void Execute(GameState gs, uint clientId, bool isRollback) => Execute(gs);
}

/// <summary>Takes all bodies back at the start of a rebuild. For a look into the past the summons of the present stay.</summary>
public sealed class ResetPhysicsSystem(ITharnWorld physics, bool lagCompensation) : PhysicsSystem
{
    public override void Execute(GameState gs) => physics.Reset(lagCompensation);
}

/// <summary>Gives every summon a body.</summary>
public sealed class CreateSummonBodySystem(ITharnWorld world) : PhysicsSystem
{
    public override void Execute(GameState gs)
    {
        var summons = gs.WorldState.Summon;
        for (var i = 0; i < summons.Count; i++)
        {
            var (id, summon) = summons.At(i);
            summon.Body = world.CreateSummon(gs.RuleBook.SummonRules[summon.RulesId]!.SummonType);
            summon.Body?.UpdateBody(gs, id, summon);
        }
    }
}

/// <summary>Gives every creature in the fight a body and tells the body whom it stands for.</summary>
public sealed class CreatePhysicsBodySystem(ITharnWorld physics) : PhysicsSystem
{
    public override void Execute(GameState gs)
    {
        var avatars = gs.WorldState.Avatar;
        for (var i = 0; i < avatars.Count; i++)
        {
            var (id, avatar) = avatars.At(i);
            avatar.BodyIndex = -1;
            if (CreateBody(gs, id, avatar) is { } body)
            {
                avatar.BodyIndex = body.Index;
                Stamp(gs, id, body);
            }
        }
    }

    private static void Stamp(GameState gs, uint avatarId, ITharnBody body)
    {
        body.EntityId = avatarId;
        if (body.Target is { } target) target.EntityId = avatarId;

        if (gs.WorldState.TharnDimensions[avatarId] is { } dimensions) dimensions.Height = body.Height;
        else Log.Error($"Game {GetGameId(gs)}: Player '{Describe(gs, avatarId)}' is missing TharnDimensions component!");

        var parts = body.BodyParts;
        for (var i = 0; i < parts.Count; i++) parts[i].EntityId = avatarId;

        // The builder makes a creature's weak spots one after another, in the order of its template.
        var spots = body.WeakSpots;
        var rows = gs.WorldState.TharnWeakSpot;
        for (int row = 0, spot = 0; row < rows.Count && spot < spots.Count; row++)
        {
            if (rows.CmpAt(row).AvatarId != avatarId) continue;

            var weakSpot = spots[spot++];
            weakSpot.EntityId = rows.IdAt(row);
            if (weakSpot.Target is { } spotTarget) spotTarget.EntityId = weakSpot.EntityId;
        }
    }

    private ITharnBody? CreateBody(GameState gs, uint avatarId, Avatar avatar)
    {
        if (gs.WorldState.CTransform[avatarId] is null) return null;

        var memberId = avatar.SelectedDropTeamMemberId;
        if (gs.RuleBook?.DropTeamWeapon[memberId] is null || gs.RuleBook.DropTeamMember[memberId] is not { } member)
        {
            Log.Error($"Game {GetGameId(gs)}: Player '{Describe(gs, avatarId)}' selected tharn {memberId}, but it was not found in rulebook.\n"
                + $" Rulebook version: {GetVersion(gs)}");
            return null;
        }

        var body = physics.CreateTharn(member.TharnDbId);
        if (body is null)
        {
            Log.Error($"Game {GetGameId(gs)}: Player '{Describe(gs, avatarId)}' selected tharn {memberId}, but it was not created.\n"
                + $"Tharn id: {member.TharnDbId}  Rulebook version: {GetVersion(gs)}");
        }

        return body;
    }

    private static string? GetGameId(GameState gs) => gs.RuleBook?.Match[SingletonUtils.EntityId]?.GameId;

    private static string GetVersion(GameState gs) => gs.RuleBook?.Version[SingletonUtils.EntityId]?.Version.ToString() ?? "";

    private static string Describe(GameState gs, uint avatarId)
    {
        var client = gs.WorldState.Client[avatarId];
        return $"{client?.Name}:{client?.AccountId}";
    }
}

/// <summary>Ends a rebuild: what nobody took disappears.</summary>
public sealed class FinalizePhysicsSystem(ITharnWorld physics) : PhysicsSystem
{
    public override void Execute(GameState gs) => physics.FinalizeCreation();
}

/// <summary>Puts the creatures' bodies where the world state says.</summary>
public sealed class SetTransformToPhysicsSystem(ITharnWorld physicsWorld) : PhysicsSystem
{
    public override void Execute(GameState gs)
    {
        var avatars = gs.WorldState.Avatar;
        var tharns = physicsWorld.Tharns;
        for (var i = 0; i < avatars.Count; i++)
        {
            var (id, avatar) = avatars.At(i);
            if (avatar.BodyIndex >= 0 && gs.WorldState.CTransform[id] is { } place)
            {
                var body = tharns[avatar.BodyIndex];
                body.Position = place.Position;
                body.Rotation = place.Rotation;
            }
        }
    }
}

/// <summary>Lets the creatures walk and fall. A client moves its own one only.</summary>
public sealed class MovementByCharacterControllerSystem(ITharnWorld physicsWorld) : ExecutableSystem
{
    public const float Gravity = -0.49f;
    private const float CheatHasteFactor = 5f;

    /// <summary>
    /// Faster than from any cliff. Whoever hangs between steep walls would gather speed without end: more than travels, and each tick would
    /// take longer than the one before.
    /// </summary>
    private const float FastestFall = -10f;

    /// <summary>Positions travel in 17 bits: beyond this they would come out on the other side of the world.</summary>
    private static readonly Vector3 Farthest = new(655f);

    public override void Execute(GameState gs)
    {
        var avatars = gs.WorldState.Avatar;
        for (var i = 0; i < avatars.Count; i++) Move(gs, avatars.IdAt(i), avatars.CmpAt(i));
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        if (gs.WorldState.Avatar[clientId] is { } avatar) Move(gs, clientId, avatar);
    }

    public static float GetSpeed(DropTeamMember member, EffectModifiers modifiers) =>
        member.MovementPerTick * modifiers.HasteMultiplier * modifiers.SlowMultiplier;

    private void Move(GameState gs, uint avatarId, Avatar avatar)
    {
        var place = gs.WorldState.CTransform[avatarId];
        if (place is null || avatar.BodyIndex < 0) return;

        var movement = gs.WorldState.Movement[avatarId]!;
        var velocity = GetVelocity(gs, avatarId, avatar, movement);
        var result = physicsWorld.Tharns[avatar.BodyIndex].Move(velocity);
        if (result.IsGrounded) velocity.Y = 0f;

        var position = Vector3.Clamp(result.Position, -Farthest, Farthest);
        movement.VelocityPerTick = velocity;
        movement.TravelledDistance = Vector3.Distance(place.Position, position);
        place.Position = position;
    }

    private static Vector3 GetVelocity(GameState gs, uint avatarId, Avatar avatar, Movement movement)
    {
        var modifiers = gs.WorldState.EffectModifiers[avatarId]!;
        if (!Engine.Vectors.AreSame(modifiers.KnockBack, Vector3.Zero)) return modifiers.KnockBack;

        if (modifiers.Root) return Vector3.Zero;

        var member = gs.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId]!;
        var speed = GetSpeed(member, modifiers);
        if (gs.WorldState.CheatHaste[avatarId] is not null) speed *= CheatHasteFactor;

        var fall = MathF.Max(movement.VelocityPerTick.Y + Gravity, FastestFall);
        return new Vector3(speed * movement.MovementDirection.X, fall, speed * movement.MovementDirection.Y);
    }
}
