using Client.Content;
using Client.Screens;
using Client.View;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="INewsPopup"/>
public sealed class NewsPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, NewsDb newsDb)
    : BasePopup<NewsPopupWidget>(prefabsProvider, uiRootProvider, "newspopup.prefab", true), INewsPopup
{
    private readonly IPrefabsProvider _prefabsProvider = prefabsProvider;
    private readonly ScriptableNewsDb _newsDb = new(newsDb);
    private NewsParts _parts = null!;
    private string _linkUrl = "";

    public void SetData(NewsData data)
    {
        _parts.Clear();
        _linkUrl = data.Link ?? "";
        (Widget.TitleText.Value, Widget.DescriptionText.Value) = (data.Title ?? "", data.DescriptionPopup ?? "");
        var (settings, hasLink) = (_newsDb.GetNewsSettings(data.DbId ?? ""), _linkUrl.Length > 0);
        var hasButton = hasLink && settings is { ButtonPrefab.Length: > 0 };
        if (hasButton) _parts.Add(settings!.ButtonPrefab, Widget.ButtonsContainer, FollowLink);
        _parts.Add(settings?.NewsPopUpPrefab, Widget.PrefabContainer);
        (Widget.Button.SceneObject.Active, Widget.OkButton.SceneObject.Active) = (hasLink && !hasButton, !hasLink);
    }

    public override void Clear() => _parts?.Clear();

    protected override void OnHide() => Clear();

    protected override void OnWidgetInstantiate()
    {
        _parts = new NewsParts(_prefabsProvider, ScreenParent);
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.CloseBack);
        Widget.OkButton.Clicked.AddListener(Close.Set);
        KeyStep.GoOn(Widget.SceneObject, Widget.OkButton);
        Widget.Button.Clicked.AddListener(FollowLink);
    }

    private void FollowLink()
    {
        Widget.Runtime.OpenAddress(_linkUrl);
        Close.Set();
    }
}
