using System.Numerics;
using Engine;
using Tharn.Common;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Match.Testing;

/// <summary>A game state with creatures in the test arena, and the systems that keep its physics in step.</summary>
public sealed class ArenaMatch : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly GameState.GameStatePools _pools = new();
    private readonly ExecutableSystem[] _tick;

    public readonly TharnWorld World;
    public readonly GameState State;

    public ArenaMatch(TestArena? arena = null)
    {
        World = new TharnWorld(arena ?? new TestArena(), "Test");
        World.InitMap(TestArena.MapId);
        State = CreateState(1);
        State.RuleBook = new Tharn.Common.RuleBook.TableSet(_pools.RuleBook);
        _tick =
        [
            new ResetPhysicsSystem(World, false), new CreateSummonBodySystem(World), new CreatePhysicsBodySystem(World),
            new FinalizePhysicsSystem(World), new SetTransformToPhysicsSystem(World), new MovementByCharacterControllerSystem(World),
        ];
    }

    public GameState CreateState(int time) => new(_pools) { Time = time };

    /// <summary>A creature that stands in the arena; its rule-book row has the same id.</summary>
    public uint AddTharn(Vector3 position, uint teamId = 0, int tharnDbId = 1, float yaw = 0f)
    {
        var entity = State.WorldState.CreateEntity();
        var id = entity.Id;
        entity.AddAvatar().SelectedDropTeamMemberId = id;
        entity.AddCTransform(position, Rotations.Yaw(yaw));
        entity.AddTeamRef(teamId);
        entity.AddMovement();
        entity.AddEffectModifiers();
        entity.AddTharnDimensions();
        entity.AddInput();
        entity.AddAimAssist().TargetType = TargetType.Tharn;
        State.RuleBook.CreateEntity(id);
        var member = State.RuleBook.DropTeamMember.Insert(id);
        (member.TharnDbId, member.MovementPerTick) = (tharnDbId, 0.5f);
        State.RuleBook.DropTeamWeapon.Insert(id);
        return id;
    }

    public uint AddShield(Vector3 position, uint teamId, float radius)
    {
        var entity = State.WorldState.CreateEntity();
        entity.AddCTransform(position, Quaternion.Identity);
        entity.AddTeamRef(teamId);
        entity.AddSummon().RulesId = entity.Id;
        State.RuleBook.CreateEntity(entity.Id);
        State.RuleBook.SummonRules.Insert(entity.Id).SummonType = SummonType.Shield;
        State.RuleBook.SummonShieldRules.Insert(entity.Id).Radius = radius;
        return entity.Id;
    }

    public Vector3 PositionOf(uint id) => State.WorldState.CTransform[id]!.Position;

    public void Tick(int count = 1)
    {
        for (var i = 0; i < count; i++)
        {
            State.Time++;
            foreach (var system in _tick) system.Execute(State);
        }
    }

    public void Dispose()
    {
        World.Dispose();
        _runtime.Dispose();
    }
}
