using Engine;

namespace Tharn.Content;

/// <summary>One kind of creature: where each part of the program finds what it needs of it.</summary>
public sealed class TharnSettings : DbElement
{
    public TharnLogicSettings? Logic;
    public TharnRenderSettings? Render;
    public TharnUiSettings? UiSettings;
    public CameraSettings? Camera;
    public TargetingSettings? Targeting;
    public AbilityFxSettings? AbilityFx;
    public EffectFxSettings? EffectFx;
    public FactionSettings? Faction;
    public FactionFxSettings? FactionFx;
    public TharnWeaponSettings? TharnWeaponSettings;

    public int TharnId => Id;
}

public sealed class TharnLogicSettings : Asset
{
    /// <summary>The template with the creature's body.</summary>
    public string FormPrefabName = "";
}

public sealed class TharnRenderSettings : Asset
{
    public string RenderPrefabName = "";

    /// <summary>For lobby and profile.</summary>
    public string LobbyRenderPrefabName = "";
    public string OfferRenderPrefabName = "";
}

/// <summary>What makes the shooter's crosshair show a hit.</summary>
public enum WeaponHitMarkerMode
{
    OnDamage = 0,
    OnProjectileRaycastHit = 1,
}

public sealed class TharnUiSettings : Asset
{
    [Names(Named.Text)] public string DisplayName = "";
    [Names(Named.Text)] public string Description = "";
    [Names(Named.Text)] public string DescriptionFull = "";
    public Sprite? TharnIcon;
    public Sprite? TharnIconBig;

    /// <summary>All of it, without a background.</summary>
    public Sprite? TharnPhoto;
    public WeaponHitMarkerMode WeaponHitMarkerMode;
    public float Height;
    public string TharnGroup = "";
    [Names(Named.Text)] public string WeaponName = "";
}

/// <summary>The weapon that a creature carries.</summary>
public sealed class TharnWeaponSettings : Asset
{
    public WeaponLogicSettings? LogicSettings;
    public WeaponRenderSettings? RenderSettings;
    public WeaponUiSettings? UiSettings;
    public WeaponFxSettings? FxSettings;
}

public sealed class CameraSettings : Asset
{
    public TharnCameraSettings Settings = new();
}

public sealed class TargetingSettings : Asset
{
    public TharnTargetingSettings Settings = new();
}
