/*
 * Names the kinds of things a collider can belong to and groups those that make up a creature or a
 * tower, so callers can treat main body, body part and weak spot alike.
 */
namespace Tharn.Sim.Physics;

/// <summary>What kind of thing a collider belongs to.</summary>
public enum GameObjectType
{
    Undefined = 0,
    Tharn = 1,
    TharnBodyPart = 2,
    TharnWeakSpot = 3,
    TharnTrigger = 4,
    Tower = 5,
    TowerBodyPart = 6,
    TowerWeakSpot = 7,
    SpawnZone = 8,
    Bush = 9,
    DamageZone = 10,
    DestructibleObject = 11,
    InvisibleWall = 12,
    AimTarget = 13,
    Summon = 14,
}

public static class GameObjectTypeEx
{
    /// <summary>
    /// TharnTrigger is left out.
    /// </summary>
    public static bool IsTharn(this GameObjectType type) =>
        type is GameObjectType.Tharn or GameObjectType.TharnBodyPart or GameObjectType.TharnWeakSpot;

    public static bool IsTower(this GameObjectType type) =>
        type is GameObjectType.Tower or GameObjectType.TowerBodyPart or GameObjectType.TowerWeakSpot;
}
