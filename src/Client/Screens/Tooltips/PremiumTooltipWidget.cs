/*
 * Fills the premium panel for the store, for a reward or with a running timer. SetStoreData and
 * SetRewardData write the date line and then leave the bonuses to SetDefaultData. SetTimer writes
 * only the date line, so it can be called again and again without touching the bonuses; whichever
 * of the three runs last decides that line.
 */
using Client.Texts;
using Engine;

namespace Client.Screens;

/// <summary>Lists the bonuses of premium. The soft bonus is a share: 0.25 reads as 25 %.</summary>
public sealed class PremiumTooltipWidget : ItemTooltipBase
{
    /// <summary>Leads to the store.</summary>
    public Button Button = null!;
    public SceneObject ButtonContainer = null!;
    public PremiumDescriptionWidget SoftBonus = null!;
    public PremiumDescriptionWidget KeysBonus = null!;
    public Text TooltipDateText = null!;

    public void SetStoreData(bool keysBonusEnabled, double keysBonus, double softBonus)
    {
        TooltipDateText.Localize(LocalizationKeys.PremiumBonus);
        SetDefaultData(keysBonusEnabled, keysBonus, softBonus);
    }

    public void SetRewardData(TimeSpan duration, bool keysBonusEnabled, double keysBonus, double softBonus)
    {
        // Only the larger unit is told: 36 hours read as 1 day, and 5 hours 30 minutes as 5 hours.
        if (duration.Days > 0) TooltipDateText.Localize(LocalizationKeys.PremiumTimeDay, duration.Days);
        else TooltipDateText.Localize(LocalizationKeys.PremiumTimeHour, duration.Hours);
        SetDefaultData(keysBonusEnabled, keysBonus, softBonus);
    }

    public void SetDefaultData(bool keysBonusEnabled, double keysBonus, double softBonus)
    {
        // The keys bonus disappears when it is disabled or not above 0; the soft bonus has no such
        // condition.
        KeysBonus.SceneObject.Active = keysBonusEnabled && keysBonus > 0;
        KeysBonus.Set(LocalizationKeys.PremiumHintKeysHeader, LocalizationKeys.PremiumHintKeys, keysBonus);
        SoftBonus.Set(
            LocalizationKeys.PremiumHintCurrencyHeader, LocalizationKeys.PremiumHintCurrency, NumericFormatExtension.ToPercent(softBonus));
    }

    public void SetTimer(TimeSpan left)
    {
        // The limits are exclusive, so the second and third cases take totals. Exactly 24 hours
        // falls to the second and gives 24 and 0, where left.Hours would give 0; exactly 1 hour
        // gives 60 minutes and 0 seconds. 26 hours 30 minutes gives 1 day and 2 hours.
        var (key, large, small) = left switch
        {
            { TotalDays: > 1 } => (LocalizationKeys.PremiumDayHoursTimer, left.Days, left.Hours),
            { TotalHours: > 1 } => (LocalizationKeys.PremiumHoursMinutesTimer, (int)left.TotalHours, left.Minutes),
            _ => (LocalizationKeys.PremiumMinutesSecondsTimer, (int)left.TotalMinutes, left.Seconds),
        };
        TooltipDateText.Localize(key, large, small);
    }
}
