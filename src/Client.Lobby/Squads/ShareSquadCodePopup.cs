using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>The squad's code in large letters, to read out or to send.</summary>
public sealed class ShareSquadCodePopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<ShareSquadCodePopupWidget>(prefabsProvider, uiRootProvider, "sharesquadcodepopup.prefab", true), IShareSquadCodePopup
{
    public UIMessage ShareMessage { get; } = new();

    public void SetSquadId(string squadId) => Widget.SquadId.WriteTyped(squadId);

    public void ShowMessage(string key) => Widget.MessageWidget.SendSmallMessage(key);

    protected override void OnWidgetInstantiate()
    {
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.CloseBack);
        Widget.ShareButton.Clicked.AddListener(ShareMessage.Set);
        Widget.CopySquadIdButton.Clicked.AddListener(() =>
        {
            Widget.Runtime.Outside.Clipboard = Widget.SquadId.Value;
            ShowMessage(LocalizationKeys.SquadsTooltipCopyAcknowledge);
        });
    }
}

/// <summary>The parts of <see cref="ShareSquadCodePopup"/>.</summary>
public sealed class ShareSquadCodePopupWidget : Component
{
    public ProfileMessageWidget MessageWidget = null!;
    public Text SquadId = null!;
    public Button CopySquadIdButton = null!;
    public Button ShareButton = null!;
    public Button CloseButton = null!;

    /// <summary>Beside the popup.</summary>
    public Button CloseBack = null!;
}
