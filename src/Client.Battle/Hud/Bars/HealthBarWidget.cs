/*
 * Passes the player's numbers to the bars and starts the regeneration, damage and danger effects
 * that follow from them. Each operation first updates its bars, then reads Increased and Reduced,
 * which hold only for the latest update. Since an unchanged value resets both, calling every frame
 * starts an effect once per change. The calls also move the bars' layers, so they are needed when
 * nothing has changed.
 */
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The player's own health and what protects it. Call the one operation that fits the creature's faction, each frame.</summary>
public sealed class HealthBarWidget : Component
{
    [Authored]
    private Image? _factionIcon = null;

    [Authored]
    private StateStyleComponent _factionState = null!;

    [Authored]
    private HpProgressWidget _hpProgress = null!;

    [Authored]
    private ForceProtectionProgressWidget _forceProtectionProgress = null!;

    [Authored]
    private ArmorProgressWidget _armorProgress = null!;

    [Authored]
    private CarapaceProgressWidget _carapaceProgress = null!;

    [Authored]
    private RegenControllerAnimation _regenController = null!;

    [Authored]
    private DangerWidget? _danger = null;

    public void RefreshTharnFaction(FactionType faction, Sprite? icon)
    {
        _factionState.ApplyStyle((int)faction);
        if (icon is not null && _factionIcon is not null) _factionIcon.Sprite = icon;
    }

    public void UpdateHpProgress(int hp, int maxHp)
    {
        UpdateHealth(hp, maxHp);
        if (_hpProgress.Increased) _regenController.RegenHp();
    }

    public void UpdateForceProtectionProgress(int hp, int hpMax, int shield, int shieldMax, float regenProgress)
    {
        UpdateHealth(hp, hpMax);
        // The share still missing, scaled by the progress: 40 of 100 at 0.5 gives 60 * 0.5 / 100 =
        // 0.3 of the bar. The bar adds this to the ratio of its last update.
        _forceProtectionProgress.UpdateProgressOverTime((shieldMax - shield) * regenProgress / shieldMax);
        _forceProtectionProgress.UpdateProgress(shield, shieldMax);
        if (_forceProtectionProgress.Increased) _regenController.RegenForceProtection();
        else if (_hpProgress.Increased) _regenController.RegenHp();
        // Reduced limits this to the update in which the shield reaches zero.
        if (shield == 0 && _forceProtectionProgress.Reduced) _regenController.Damage();
    }

    /// <summary>Armor is measured on the scale of the health.</summary>
    public void UpdateArmorProgress(int hp, int hpMax, int armor, int armorMax, bool regenActive)
    {
        // Read before UpdateHealth, which overwrites it with the new value.
        var oldHp = _hpProgress.OldValue;
        _hpProgress.UpdateProgressOverTime(regenActive ? 1 : 0);
        UpdateHealth(hp, hpMax);
        _armorProgress.UpdateProgress(armor, hpMax);
        if (_hpProgress.Increased) _regenController.RegenHp();
        // Only when health crosses the armor's limit from above: with a limit of 300, 350 to 280
        // counts, 280 to 200 does not.
        if (hp <= armorMax && armorMax < oldHp && _hpProgress.Reduced) _regenController.Damage();
    }

    /// <summary>The carapace goes on where the full health ends.</summary>
    public void UpdateCarapaceProgress(int hp, int hpMax, int carapace, int carapaceMax, bool regenActive)
    {
        // Both bars share one scale. With 800 of 1000 health and 200 of 500 carapace, health fills
        // 800 / 1500 = 0.53, and the carapace, offset by 1000, reaches 1200 / 1500 = 0.8.
        UpdateHealth(hp, hpMax + carapaceMax, carapace);
        _carapaceProgress.UpdateProgressOverTime(regenActive ? 1 : 0);
        _carapaceProgress.UpdateProgressWithDelta(carapace, carapaceMax, hpMax);
        if (_carapaceProgress.Increased) _regenController.RegenCarapace();
        if (carapace == 0 && _carapaceProgress.Reduced) _regenController.Damage();
    }

    /// <param name="hp">Health.</param>
    /// <param name="full">Of the whole bar.</param>
    /// <param name="carapace">Has taken over lost health, and keeps the player alive like it.</param>
    private void UpdateHealth(int hp, int full, int carapace = 0)
    {
        _hpProgress.UpdateProgress(hp, full);
        _danger?.Show(hp + carapace, full);
    }
}
