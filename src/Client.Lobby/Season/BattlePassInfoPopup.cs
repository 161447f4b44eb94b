using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IBattlePassInfoPopup"/>
public sealed class BattlePassInfoPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<BattlePassPopupWidget>(prefabsProvider, uiRootProvider, "battlepasshintpopup.prefab", true), IBattlePassInfoPopup
{
    protected override void OnWidgetInstantiate()
    {
        Widget.Close.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.BGClose);
    }
}

/// <summary>The parts of <see cref="BattlePassInfoPopup"/>.</summary>
public sealed class BattlePassPopupWidget : Component
{
    public Button Close = null!;

    /// <summary>Beside the popup.</summary>
    public Button BGClose = null!;
}
