using Client.Kit;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>One find of the daily shop.</summary>
public sealed class StoreRandomSlotWidget : Component
{
    private const float BoughtAlpha = 0.5f;

    [Authored]
    private Text _rewardHeader = null!;

    [Authored]
    private Text _amount = null!;

    /// <summary>The sign of strands, larger than whose they are: else one would take them for the creature.</summary>
    [Authored]
    private SceneObject _strands = null!;

    /// <summary>In <see cref="_strands"/>: the creature that they are of.</summary>
    [Authored]
    private Image _creature = null!;

    /// <summary>Of a currency.</summary>
    [Authored]
    private SpriteStyleComponent _sign = null!;

    [Authored]
    private ColorStyleComponent _signColor = null!;

    [Authored]
    private PriceButton _price = null!;

    [Authored]
    private SceneObject _priceDiscountContainer = null!;

    [Authored]
    private Text _priceDiscountText = null!;

    /// <summary>0 for sale, then by rarity.</summary>
    [Authored]
    private ColorStyleComponent _rarityStyle = null!;

    [Authored]
    private CanvasGroup _stateCanvasGroup = null!;

    public void Show(StoreRandomSlotData data, ITharnDb tharnDb, Action buy)
    {
        var ui = data.Reward is TharnShardRewardContent shards ? tharnDb.GetUi(shards.TharnDbId) : null;
        _strands.Active = ui is not null;
        _sign.SceneObject.Active = ui is null;
        _creature.Sprite = ui?.TharnIcon;
        if (data.Reward is CurrencyRewardContent currency)
        {
            _sign.ApplyStyle(currency.Type.Name);
            _signColor.ApplyStyle(currency.Type.Name);
            _rewardHeader.Localize(currency.GetHeaderLocalizationKey());
            _amount.WriteAmount(currency.Value);
        }
        else if (data.Reward is TharnShardRewardContent strands)
        {
            _rewardHeader.Localize(ui?.DisplayName);
            _amount.WriteAmount(strands.Value);
        }

        _rarityStyle.ApplyStyle((int)data.RewardRarity);
        _stateCanvasGroup.Alpha = data.IsPurchased ? BoughtAlpha : 1;
        _priceDiscountContainer.Active = data is { PriceDiscount: > 0, IsPurchased: false };
        _priceDiscountText.Localize(LocalizationKeys.RandomShopDiscount, data.PriceDiscount);
        if (data.IsPurchased) _price.ShowNote("check", LocalizationKeys.RandomShopObtainedHint);
        else if (data.Price is { } price) _price.ShowPrice(price.Currency, price.Price, price.IsAffordable);
        _price.Does(buy);
    }
}
