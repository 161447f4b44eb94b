/*
 * Fills the strand panel in two independent steps: SetTharn writes the heading and rarity, and
 * either SetCount writes the amounts. Both forms of SetCount end in SetCounts, which takes a plain
 * number or a ready range text.
 */
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Meta;

namespace Client.Screens;

/// <summary>Says whose strands a reward holds, how many, and how many the player has.</summary>
public sealed class ShardTooltipWidget : ItemTooltipBase
{
    /// <summary>
    /// Indexed by the number of Rarity, so the order must match the enum; a new rarity needs its
    /// key here, or SetTharn would read past the end.
    /// </summary>
    private static readonly string[] RarityKeys =
    [
        LocalizationKeys.TharnShardBaseRarity, LocalizationKeys.TharnShardCommonRarity, LocalizationKeys.TharnShardRareRarity,
        LocalizationKeys.TharnShardEpicRarity, LocalizationKeys.TharnShardLegendaryRarity,
    ];

    public Text HeaderText = null!;
    public Text RarityText = null!;
    public Text ShardCountText = null!;
    public Text ShardTotalCountText = null!;
    public BaseStyleComponent RarityStyle = null!;

    public void SetTharn(string nameKey, Rarity rarity)
    {
        HeaderText.Localize(LocalizationKeys.TharnShardTooltipHeader, "@" + nameKey);
        // A number outside the enum has no key to look up, so the rarity text and style stay as
        // they are.
        if (!Enum.IsDefined(rarity)) return;
        RarityText.Localize(RarityKeys[(int)rarity]);
        RarityStyle.ApplyStyle((int)rarity);
    }

    public void SetCount(int count, int total) => SetCounts(count, total);

    /// <summary>
    /// Equal ends read as one number: 5 and 5 give 5, while 5 and 10 give the localized range.
    /// </summary>
    public void SetCount(int min, int max, int total) =>
        SetCounts(min == max ? min : LocalizationWrapper.Localize(LocalizationKeys.TharnShardRange, min, max), total);

    private void SetCounts(object count, int total)
    {
        ShardCountText.Localize(LocalizationKeys.TharnShardTooltipCount, count);
        ShardTotalCountText.Localize(LocalizationKeys.TharnShardTooltipTotalCount, total);
    }
}
