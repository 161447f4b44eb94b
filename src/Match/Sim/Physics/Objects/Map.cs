/*
 * Collects a map's gameplay objects in arrays and shows them to the rules through interfaces. On
 * creation the objects learn their array position as their index, so reordering an array changes
 * what stored indices point to. GlobalTransform hides the engine's transform behind the interface
 * that the rules read.
 */
using Engine;

namespace Tharn.Sim.Physics.Objects;

/// <summary>On the root of a map: everything on it that the rules know, in the order that gives the indices.</summary>
public sealed class Map : Component, IMap
{
    public CaptureTower[] Towers = [];
    public SpawnZone[] SpawnZones = [];
    public Bush[] Bushes = [];
    public DamageZone[] DamageZones = [];
    public DestructibleObject[] DestructibleObjects = [];
    public SafeZone[] SafeZones = [];
    public BotPatrolPoint[] BotSimplePatrolPoints = [];
    public BotPatrolPoint[] BotSniperPatrolPoints = [];

    [Authored]
    public float ArtilleryCameraHeight { get; set; } = 90f;

    /// <summary>
    /// Hands out the array itself, not a copy, so a replaced array shows at the next read.
    /// </summary>
    IReadOnlyList<ICaptureTower> IMap.Towers => Towers;

    IReadOnlyList<ISpawnZone> IMap.SpawnZones => SpawnZones;

    IReadOnlyList<IBush> IMap.Bushes => Bushes;

    IReadOnlyList<IDamageZone> IMap.DamageZones => DamageZones;

    IReadOnlyList<IDestructibleObject> IMap.DestructibleObjects => DestructibleObjects;

    IReadOnlyList<ISafeZone> IMap.SafeZones => SafeZones;

    IReadOnlyList<IBotPatrolPoint> IMap.SimplePatrolPoints => BotSimplePatrolPoints;

    IReadOnlyList<IBotPatrolPoint> IMap.SniperPatrolPoints => BotSniperPatrolPoints;

    /// <summary>
    /// Patrol points are left out: they are not gameplay objects and have no index to set.
    /// </summary>
    protected override void OnCreated()
    {
        GameplayObject.IndexAll(Towers);
        GameplayObject.IndexAll(SpawnZones);
        GameplayObject.IndexAll(Bushes);
        GameplayObject.IndexAll(DamageZones);
        GameplayObject.IndexAll(DestructibleObjects);
        GameplayObject.IndexAll(SafeZones);
    }
}

/// <summary>The place of a scene object, read at every call.</summary>
public sealed class GlobalTransform(Transform transform) : ITransform
{
    public Vector3 Position => transform.Position;

    public Quaternion Rotation => transform.Rotation;

    /// <summary>
    /// Keeps the order and makes one wrapper per transform; an empty array gives an empty list.
    /// </summary>
    internal static IReadOnlyList<ITransform> Wrap(Transform[] transforms) =>
        Array.ConvertAll(transforms, each => new GlobalTransform(each));
}
