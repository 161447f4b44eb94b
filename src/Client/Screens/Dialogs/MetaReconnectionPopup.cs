using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Tells how the client's own attempt to reach the backend again is going.</summary>
public sealed class MetaReconnectionPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<ReconnectionPopupWidget>(prefabsProvider, uiRootProvider, "reconnectionpopup.prefab", true), IMetaReconnectionPopup
{
    public bool IsComplete => Widget.IsComplete;

    public void ShowProgress() => Widget.ShowReconnection();

    public void ShowSuccess() => Widget.ShowSuccess();

    public void ShowFailure() => Widget.ShowFailure();
}
