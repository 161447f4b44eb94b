using System.Numerics;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

public enum StatusType
{
    DamageBoost = 0,
    DamageReduction = 1,
    DamageResistance = 2,
    DamageVulnerability = 3,
    None = 4,
}

public enum StatusColor
{
    Buff = 0,
    Debuff = 1,
}

/// <summary>What works on a creature, as its bar shows it.</summary>
public readonly record struct StatusInfo(StatusType Type, StatusColor Color);

/// <summary>The bars over the heads of all creatures but the player's own.</summary>
public interface IHpWindow : IExtendedWindow
{
    IPlayerInfoWidget CreateHp();

    /// <summary>Takes over the height and faction of a creature.</summary>
    void Refresh(IPlayerInfoWidget bar, int tharnDbId);

    void DeleteHp(IPlayerInfoWidget bar);

    /// <summary>The bars of this frame step over a tower's letter.</summary>
    /// <param name="screenPlace">In pixels; behind the camera where z is negative.</param>
    void KeepLetterFree(Vector3 screenPlace);

    /// <summary>The bars of this frame stay below what is said about the tower at which the player stands.</summary>
    void KeepPanelFree();

    /// <summary>Draws later bars above earlier ones.</summary>
    void Sort();
}

/// <summary>Health and what protects it, in the form that the creature's faction has.</summary>
public interface IFactionHealthBar
{
    void UpdateHpProgress(float hp, float hpMax);

    void UpdateForceProtectionProgress(float hp, float hpMax, float shield, float shieldMax, float regenProgress,
        bool skipBrokenAnimation);

    void UpdateArmorProgress(float hp, float hpMax, float armor, float armorMax, bool regenActive);

    void UpdateCarapaceProgress(float hp, float hpMax, float carapace, float carapaceMax, bool regenActive);
}

public interface IPlayerInfoWidget : IFactionHealthBar
{
    FactionType TharnFaction { get; set; }

    /// <summary>Of the creature, in metres.</summary>
    float Height { get; set; }

    void StartSettings(string playerName, bool isAllyTeam, bool firstBattle);

    void UpdateWidget(Vector3 playerPos, Vector3 selfPlayerPos, Camera currentCam, IReadOnlyList<StatusInfo> statuses, bool isTarget,
        bool isFocused);

    void SetActive(bool isVisible, bool isDirectVisible);

    void SetRageActive(bool on);

    void SetMarkOwnerActive(bool on);

    void SetMarkActive(bool isEnabled, bool isActive, bool isEffective, float progress);

    void SetArrowActive(bool isActive);
}
