using Client.View;
using Engine;
using Tharn.Common;
using Tharn.Content;

namespace Client.Battle;

public enum AdditionalPointType
{
    KillPoints = 0,
    TowerCapturedPoints = 1,
}

/// <summary>What tints the edges of the screen.</summary>
public enum HUDGradientColor
{
    Default = 0,
    Health = 1,
    Carapace = 2,
    ForceProtection = 3,
    BigDebuff = 4,
    Rage = 5,
}

public enum StatusEffectStyle
{
    Buff = 0,
    Debuff = 1,
    Ability = 2,
}

/// <summary>What the player reads while fighting: own health, the point they stand on, crosshair, score, hints.</summary>
public interface IHudWindow : IExtendedWindow
{
    BattleHudDb BattleHudDb { get; }

    IStatusBar StatusBar { get; }

    ISniperCrosshair SniperCrosshair { get; }

    ISniperCrosshair ArtilleryCrosshair { get; }

    IBattleInfoBarWindow BattleInfoBar { get; }

    IMatchEndMessageWindow MatchEndMessageWindow { get; }

    ITowerRow TowerRow { get; }

    void DrawHealth(float currentValue, float maxValue);

    /// <param name="regenProgress">From 0 to 1: how much of the wait after the last hit has passed.</param>
    void DrawForceProtection(float hp, float hpMax, float shield, float shieldMax, float regenProgress);

    void DrawArmor(float hp, float hpMax, float armor, float armorMax, bool regenActive);

    void DrawCarapace(float hp, float hpMax, float carapace, float carapaceMax, bool regenActive);

    void DrawCapturePoint(bool isActive, float captureProgress, CapturePointState state, bool captureAllyTeam, string tag, float towerHp,
        IReadOnlyList<bool> aliveWeakSpots);

    void DrawPointIsCaptured(bool active);

    void DrawPointIsCapturing(bool active, bool setEnd);

    void DrawPointContestedStatus(bool active, bool setEnd, string eventKey);

    void DrawPointHealingStatus(bool active, bool setEnd);

    void DrawCrosshair(bool onFocus, bool onShooting, int unprocessedShots, TharnCameraSettings dcs, bool laser);

    void DrawHitMarker(AbilityType abilityType);

    void DrawKillOnCrosshair();

    void DrawSpeedMod(bool isSpeedMod);

    void DrawCantDamageAlly();

    void UpdateNotification(string key, int count);

    void ShowBadConnection();

    void DrawScoreAddition(AdditionalPointType type, int value);

    void DrawPoints(AdditionalPointType type, int value);

    void DistanceHide();

    void DistanceActive(bool active);

    void DrawDistance(float distance);

    void DrawRage(bool isEnabled, float progress, bool isActive);

    void DrawMark(bool isEnabled);

    void DrawVignette(HUDGradientColor style);

    void SetTharn(int tharnDbId);
}

/// <summary>All towers of the arena side by side, under the score.</summary>
public interface ITowerRow
{
    IMinimapControlPointWidget CreatePoint(char litera);
}

public interface IStatusBar
{
    void UpdateWeakSpot(float heatNormalized);

    IStatusEffect CreateStatusEffect(Sprite? sprite, StatusEffectStyle style);
}

/// <summary>The icon of one lasting effect. Disposing it plays its end and gives the icon back.</summary>
public interface IStatusEffect : IDisposable
{
    void Update(float progressNormalized);
}
