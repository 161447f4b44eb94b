using Client.Kit;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IBattlePassLevelUpPopup"/>
public sealed class BattlePassLevelUpPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<BattlePassLevelUpPopupWidget>(prefabsProvider, uiRootProvider, "battlepasspaidlevelpopup.prefab", true),
    IBattlePassLevelUpPopup
{
    public UIMessage BuyCurrency { get; } = new();

    public UIMessage BuyLevel { get; } = new();

    public void SetData(int nextLevel, int bpPoints, PriceData price)
    {
        Widget.Question.Header.Localize("battlepass.skip.header", nextLevel);
        Widget.Question.Message.Localize("battlepass.skip.text", bpPoints);
        Widget.Question.ShowPrice(price.Currency, price.Price, price.MissingFunds);
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.Question.Cancel.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.Question.Veil);
        Widget.Question.Bought.AddListener(BuyLevel.Set);
        Widget.Question.ToStore.AddListener(BuyCurrency.Set);
    }
}

/// <summary>The parts of <see cref="BattlePassLevelUpPopup"/>.</summary>
public sealed class BattlePassLevelUpPopupWidget : Component
{
    public PriceQuestionWidget Question = null!;
}
