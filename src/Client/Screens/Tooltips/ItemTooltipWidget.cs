/*
 * Fills the item panel through separate setters, which the caller combines to suit a creature, a
 * part or an ability. SetView writes what these have in common and resets the faction and the
 * power colour, so the faction label and SetIsBetter must come after it. Icon, rank, rarity, stats
 * and the ownership line are not touched by SetView: they keep the former item's content until
 * their own setter runs. Placing and closing are left to ItemTooltipBase.
 */
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Screens;

/// <summary>Tells all about a creature, a part or an ability, and what the player lacks to use it.</summary>
public sealed class ItemTooltipWidget : ItemTooltipBase
{
    /// <summary>
    /// Descriptions get exactly this many values or none: a list of 2 is passed as empty, and of 5
    /// only the first 3 are used.
    /// </summary>
    private const int DescriptionParameters = 3;

    [Authored]
    private Text _name = null!;

    [Authored]
    private Image _icon = null!;

    [Authored]
    private Text _factionName = null!;

    /// <summary>
    /// Optional, unlike the other styles: without it the faction's name is shown in the colour it
    /// has.
    /// </summary>
    [Authored]
    private BaseStyleComponent? _factionStyle;

    [Authored]
    private BaseStyleComponent _rarityStyle = null!;

    [Authored]
    private BaseStyleComponent _rankStyle = null!;

    [Authored]
    private Text _levelText = null!;

    [Authored]
    private Text _powerText = null!;

    /// <summary>Better than what the player has, or not.</summary>
    [Authored]
    private BaseStyleComponent _powerColor = null!;

    [Authored]
    private Text _rarityText = null!;

    [Authored]
    private Text _itemDescriptionText = null!;

    [Authored]
    private DescriptionRowWidget[] _stats = [];

    [Authored]
    private SceneObject _maxLevelIcon = null!;

    [Authored]
    private SceneObject _bottomOwnership = null!;

    [Authored]
    private Text _bottomOwnershipText = null!;

    /// <summary>A lack, or a note.</summary>
    [Authored]
    private BaseStyleComponent _bottomOwnershipStyle = null!;

    public IReadOnlyList<DescriptionRowWidget> Stats => _stats;

    /// <summary>Call it first: it takes back the faction and the comparison of the item before.</summary>
    public void SetView(
        string nameKey, int level, int power, string descriptionKey, IReadOnlyList<double>? descriptionParams, bool maxLevel)
    {
        _maxLevelIcon.Active = maxLevel;
        _name.Localize(nameKey);
        // Level 0 or below hides the line; its text is written all the same.
        _levelText.SceneObject.Active = level > 0;
        _levelText.Localize(LocalizationKeys.ItemTharnLevelRequirementSubheader, level);
        _powerText.Value = power.ToString();
        _itemDescriptionText.LocalizeChosen(
            descriptionKey,
            descriptionParams is { Count: >= DescriptionParameters } ? [.. descriptionParams.Take(DescriptionParameters)] : []);
        // SetTharnFactionLabel switches it on again, so items without a faction need no call.
        _factionName.SceneObject.Active = false;
        SetIsBetter(false);
    }

    /// <param name="isTharn">The item is a creature.</param>
    /// <param name="isPurchaseUnlock">The player gets the right to buy it, not the item.</param>
    /// <param name="owner">The name key of the creature that the item belongs to.</param>
    public void SetOwnershipBlock(bool isTharn, bool isPurchaseUnlock, bool isTharnBought, string? owner)
    {
        // A null key hides the block, while an empty one shows it without words. The first arm
        // covers whatever is bought and no purchase unlock. For example, a part with
        // isPurchaseUnlock true and isTharnBought false reaches the fifth arm: the player is told
        // that the creature is required to buy it, in style 0.
        var (key, color) = (isTharn, isPurchaseUnlock, isTharnBought) switch
        {
            (_, false, true) => (null, 0),
            (true, true, _) => (LocalizationKeys.TooltipUnlockTharnPurchase, 1),
            (true, false, false) => ("", 1),
            (false, true, true) => (LocalizationKeys.TooltipUnlockItemPurchase, 1),
            (false, true, false) => (LocalizationKeys.TooltipRequireTharnToBuy, 0),
            (false, false, false) => (LocalizationKeys.TooltipRequireTharnToUse, 0),
        };
        _bottomOwnership.Active = key is not null;
        if (key is null) return;
        if (key.Length > 0) _bottomOwnershipText.Localize(key, "@" + owner);
        else _bottomOwnershipText.ShowNothing();
        // Even a line without words would make the panel higher.
        _bottomOwnershipText.GetComponent<LayoutElement>()?.IgnoresLayout = key.Length == 0;
        _bottomOwnershipStyle.ApplyStyle(color);
    }

    /// <summary>
    /// A null sprite leaves the present picture in place.
    /// </summary>
    public void SetIcon(Sprite? sprite) => _icon.Sprite = sprite ?? _icon.Sprite;

    public void SetTharnRankLabel(TharnRank rank)
    {
        // Writes to the same text as the rarity setters, so of a rank and a rarity the later call
        // stays visible.
        _rarityText.Localize(LocalizationKeys.DropteamRank, rank.ToString());
        _rankStyle.ApplyStyle(StyleEnumsExtensions.RankToStyle(rank));
    }

    public void SetTharnFactionLabel(string factionName, int style)
    {
        _factionName.SceneObject.Active = true;
        _factionName.Localize(factionName);
        _factionStyle?.ApplyStyle(style);
    }

    public void SetWeaponRarityLabel(Rarity rarity, WeaponDetailType detailType) =>
        SetRarity(rarity, RarityLocalizationKeys.GetWeaponDetailRarityLocalizationKey(rarity, detailType));

    public void SetArmorRarityLabel(Rarity rarity, ArmorDetailType armorDetailType) =>
        SetRarity(rarity, RarityLocalizationKeys.GetArmorDetailRarityLocalizationKey(rarity, armorDetailType));

    public void SetAbilityRarityLabel(Rarity rarity) => SetRarity(rarity, RarityLocalizationKeys.GetAbilityRarityLocalizationKey(rarity));

    /// <summary>
    /// Style 0 stands for better and 1 for not better.
    /// </summary>
    public void SetIsBetter(bool isBetter) => _powerColor.ApplyStyle(isBetter ? 0 : 1);

    /// <summary>Rows without a line are hidden.</summary>
    public void SetCommonItemStats(IReadOnlyList<(string Key, string Value, int Color)> lines)
    {
        // Goes by the rows, not the lines: with 5 rows and 3 lines, rows 0 to 2 are filled and 3
        // and 4 hidden. Lines beyond the last row are dropped.
        for (var row = 0; row < _stats.Length; row++)
        {
            _stats[row].SceneObject.Active = row < lines.Count;
            if (row < lines.Count) _stats[row].SetValue(lines[row].Key, lines[row].Value, lines[row].Color);
        }
    }

    /// <summary>
    /// Pairs by position and stops at the shorter of the two, so 4 keys with 3 numbers give 3
    /// lines. All get colour 0.
    /// </summary>
    public void SetCommonItemStats(IEnumerable<string> keys, IEnumerable<double> numbers) =>
        SetCommonItemStats([.. keys.Zip(numbers, (key, number) => (key, NumericFormatExtension.Format(number), 0))]);

    private void SetRarity(Rarity rarity, string key)
    {
        // The enum's number is the style's index, so the authored styles must follow the order of
        // Rarity.
        _rarityStyle.ApplyStyle((int)rarity);
        _rarityText.Localize(key);
    }
}
