using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Asks a player who is about to go on whether a video is worth more of the rewards.</summary>
public sealed class PostCombatVideoAdPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<PostCombatVideoAdPopupWidget>(prefabsProvider, uiRootProvider, "postcombatvideoad.prefab", true),
        IPostCombatVideoAdPopup
{
    public UIMessage MainMenu { get; } = new();

    public UIMessage ShowAd { get; } = new();

    public void SetData(int softFrom, int softTo, int hardFrom, int hardTo, int keysFrom, int keysTo, int bonus)
    {
        Widget.Header.Localize("ad.bonus.3", bonus);
        Widget.From.Show(softFrom, hardFrom, keysFrom);
        Widget.To.Show(softTo, hardTo, keysTo);
        Widget.Bonus.Value = $"+{bonus}%";
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.MainMenu.Clicked.AddListener(MainMenu.Set);
        Widget.GetBonus.Clicked.AddListener(ShowAd.Set);
    }
}
