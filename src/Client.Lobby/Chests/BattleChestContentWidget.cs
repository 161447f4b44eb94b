using Client.Texts;
using Client.View;
using Engine;
using Nexarch.Domain.Model;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>One thing that a chest may hold, and how much of it.</summary>
public sealed class BattleChestContentWidget : Component
{
    [Authored]
    private Text _count = null!;

    /// <summary>What premium adds.</summary>
    [Authored]
    private Text _premiumCount = null!;

    [Authored]
    private SignStyleComponent _currencyIcon = null!;

    /// <summary>By rarity.</summary>
    [Authored]
    private ColorStyleComponent _shardIcon = null!;

    /// <summary>By rarity.</summary>
    [Authored]
    private StateStyleComponent _shardMarks = null!;

    public void SetCurrency(Currency currency, BattleChestContent.QuantityRange range, BattleChestContent.QuantityRange premium)
    {
        Show(isShard: false, range.MinQuantity, range.MaxQuantity);
        _currencyIcon.ApplyStyle(currency.Name);
        _premiumCount.SceneObject.Active = !premium.IsEmpty;
        _premiumCount.Write(premium.MaxQuantity, "+0");
    }

    /// <summary>Which creature's strands they are decides chance, so none of them is certain.</summary>
    public void SetShards(Rarity rarity, BattleChestContent.QuantityRange range)
    {
        Show(isShard: true, 0, range.MaxQuantity);
        _shardIcon.ApplyStyle((int)rarity);
        _shardMarks.ApplyStyle((int)rarity);
        _premiumCount.SceneObject.Active = false;
    }

    private void Show(bool isShard, int least, int most)
    {
        SceneObject.Active = true;
        _currencyIcon.SceneObject.Active = !isShard;
        _shardIcon.SceneObject.Active = _shardMarks.SceneObject.Active = isShard;
        if (least == 0) _count.Localize("shards.upto", NumericFormatExtension.Format(most));
        else if (least != most)
            _count.Localize("shards.dropamount", NumericFormatExtension.Format(least), NumericFormatExtension.Format(most));
        else _count.Localize("common.level.plain", NumericFormatExtension.Format(least));
    }
}
