using System.Numerics;
using Engine.Physics;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Match.Testing;

/// <summary>A gameplay object that only keeps what it is told. Base of all objects of <see cref="MockWorld"/>.</summary>
public class MockObject : IGameplayObject
{
    public int Index { get; set; }

    public int Layer { get; set; }

    public virtual GameObjectType Type => GameObjectType.Undefined;

    public uint EntityId { get; set; }

    public bool IsAlive => true;
}

public sealed class MockOverlap : IOverlapShape
{
    public int Overlap(PhysicsWorld physics, int layerMask, Span<object> results) => 0;
}

public sealed class MockTransform : ITransform
{
    public Vector3 Position { get; set; }

    public Quaternion Rotation { get; set; }
}

public sealed class MockTarget : MockObject, ITharnTarget
{
    public Vector3 Center { get; set; }

    public bool IsAutoAimEnabled { get; set; }

    public ITharnTarget? Parent { get; set; }

    public IReadOnlyList<ITharnTarget> Children { get; set; } = [];
}

public sealed class MockTharn : MockObject, ITharnBody, IInteractiveCollider
{
    public override GameObjectType Type => GameObjectType.Tharn;

    /// <summary>What every move answers.</summary>
    public MovementResult MovementResult { get; set; }

    public List<MockTharnWeakSpot> WeakSpots { get; } = [];

    public List<MockTharnBodyPart> BodyParts { get; } = [];

    public List<MockMountPoint> MountPoints { get; } = [];

    public ITharnTarget? Target { get; set; }

    public int MovementLayer { get; set; }

    public Vector3 Position { get; set; }

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    public Vector3 Center { get; set; }

    public float Height { get; set; } = 3f;

    IReadOnlyList<ITharnBodyPart> ITharnBody.BodyParts => BodyParts;

    IReadOnlyList<ITharnWeakSpot> ITharnBody.WeakSpots => WeakSpots;

    IReadOnlyList<IMountPoint> ITharnBody.MountPoints => MountPoints;

    public MovementResult Move(Vector3 velocity) => MovementResult;

    public MovementResult TryMove(Vector3 from, Vector3 velocity) => MovementResult;

    public Vector3 GetClosestPointTo(Vector3 point) => Position;
}

public sealed class MockTharnBodyPart : MockObject, ITharnBodyPart
{
    public override GameObjectType Type => GameObjectType.TharnBodyPart;

    public ITharnWeakSpot? GetWeakSpot(Vector3 point) => null;
}

public sealed class MockTharnWeakSpot : MockObject, ITharnWeakSpot
{
    public override GameObjectType Type => GameObjectType.TharnWeakSpot;

    public ITharnTarget? Target { get; set; }

    public bool Contains(Vector3 point) => false;
}

/// <summary>Its type is undefined, so that the filters for summons treat it like any object.</summary>
public sealed class MockSummon : MockObject, ISummonBody
{
    public int UpdateBodyCallCount { get; private set; }

    public Vector3 Center { get; set; }

    public bool IgnoreRaycast { get; set; }

    public Vector3 Position { get; set; }

    public Quaternion Rotation { get; set; }

    public ITharnTarget? Target { get; set; } = new MockTarget();

    public void UpdateBody(GameState state, uint summonId, Summon summon) => UpdateBodyCallCount++;

    public Vector3 GetClosestPointTo(Vector3 point) => Vector3.UnitZ;
}

public sealed class MockMountPoint : IMountPoint
{
    public float LeverAngleY { get; set; }

    public float GunAngleX { get; set; }

    public Vector3 WeaponPosition { get; set; }

    public Vector3 WeaponDirection { get; set; }

    /// <summary>What <see cref="LookAt"/> answers.</summary>
    public bool CanRotate { get; set; }

    public int LookAtCallCount { get; private set; }

    public bool LookAt(Vector3 aimPoint)
    {
        LookAtCallCount++;
        return CanRotate;
    }

    public void SetRotation(float leverAngleY, float gunAngleX) => (LeverAngleY, GunAngleX) = (leverAngleY, gunAngleX);

    public void ResetRotation() => SetRotation(0f, 0f);
}
