using Engine;
using Tharn.Settings.Weapons;

namespace Tharn.Content.Weapon
{
    /// <summary>A weapon as a thing of its own, as the catalog lists it.</summary>
    public sealed class TharnWeaponSettings : DbElement
    {
        public WeaponLogicSettings? LogicSettings;
        public WeaponRenderSettings? RenderSettings;
        public WeaponUiSettings? UiSettings;
        public WeaponFxSettings? FxSettings;
    }
}

namespace Tharn.Content
{
    public sealed class WeaponLogicSettings : Asset
    {
        /// <summary>The template with the frame's mount points.</summary>
        public string PhysicsPrefabName = "";
        public WeaponSettings WeaponSettings = new();
    }

    public sealed class WeaponRenderSettings : Asset
    {
        public string RenderPrefabName = "";
    }

    public sealed class WeaponUiSettings : Asset, IItemUiDescription
    {
        public Sprite? WeaponStackingEffectIcon;
        public Sprite? Icon;

        /// <summary>Which picture of a weapon kind the interface shows.</summary>
        public int WeaponType;
        [Names(Named.Text)] public string Description = "";
        [Names(Named.Text)] public string[] Stats = [];
        [Names(Named.Text)] public string[] EffectStats = [];
        [Names(Named.Text)] public string DisplayName = "";
        public WeaponHitMarkerMode WeaponHitMarkerMode;

        string IItemUiDescription.DisplayName => DisplayName;

        string IItemUiDescription.Description => Description;

        IReadOnlyList<string> IItemUiDescription.Stats => Stats;
    }

    /// <summary>What a weapon's shots look like, by template file names.</summary>
    public sealed class WeaponFxSettings : Asset
    {
        public string BoneName = "";
        public string Shot = "";
        public string Bullet = "";
        public string Laser = "";
        public string Mine = "";
        public HitFx Hits = new();
        public string Charge = "";
        public string DamageZone = "";
        public int DamageZoneFx = -1;
    }

    /// <summary>What a hit shows, by what was hit.</summary>
    public sealed class HitFx
    {
        public string Tharn = "";
        public string Geometry = "";
        public string Tower = "";
        public string Nothing = "";
        public string Bounce = "";
    }
}
