namespace Tharn.Sim.Physics;

/// <summary>
/// The physics layers and the masks that queries pass. Content puts a creature's main collider on Tharn, ground and obstacles on
/// Geometry, walls that only stop shots and sight on BulletsBlock; body parts stay on Default.
/// </summary>
public static class LayerIds
{
    public const int Default = 0;

    /// <summary>Aim targets are moved here while a targeting ray has to pass through them.</summary>
    public const int IgnoreRaycast = 2;
    public const int Geometry = 8;

    /// <summary>Aim targets.</summary>
    public const int Targeting = 9;
    public const int BulletsBlock = 10;

    /// <summary>The controllers that move creatures.</summary>
    public const int Movement = 11;
    public const int ShieldWall = 12;

    /// <summary>The surface at which the artillery camera aims.</summary>
    public const int ArtilleryAim = 13;

    /// <summary>
    /// Land and the ends of the world, beside their own layer: what a camera can't look through. All else gives way to it.
    /// </summary>
    public const int CameraBlock = 14;

    /// <summary>Stops creatures, but neither shots nor views: closes gaps in which they would get caught.</summary>
    public const int WalkersBlock = 15;
    public const int Tharn = 16;
    public const int MovementSafeZone = 17;
    public const int Profile3d = 19;
    public const int Ui3D = 31;

    /// <summary>Shots: body parts, geometry, walls, shields.</summary>
    public const int HitScanMask = 5377;

    /// <summary>Areas that weapons hurt: body parts, geometry, shields.</summary>
    public const int OverlapWeaponMask = 4353;
    public const int TharnAndGeometry = 65792;

    /// <summary>What hides a target from abilities.</summary>
    public const int GeometryAndWallsMask = 1280;
    public const int GeometryShieldsAndWallsMask = 5376;
    public const int TharnMask = 65536;

    /// <summary>What stands in the way of creatures.</summary>
    public const int WalkMask = (1 << Geometry) | (1 << WalkersBlock);

    /// <summary>Every layer.</summary>
    public const int AllMask = -1;
}
