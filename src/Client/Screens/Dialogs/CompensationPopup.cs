using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Knows the web page that explains why items were replaced.</summary>
public interface ICompensationLink
{
    /// <summary>Empty where there is no such page.</summary>
    string GetCompensationLink();
}

/// <summary>Tells that items which left the game were replaced, and leads to the inbox or to a page with more.</summary>
public sealed class CompensationPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ICompensationLink? link = null)
    : BasePopup<CompensationPopupWidget>(prefabsProvider, uiRootProvider, "compensationpopup.prefab", true), ICompensationPopup
{
    private readonly UIMessage _inbox = new();

    public bool Inbox => _inbox.TryGet();

    private string Link => link?.GetCompensationLink() ?? "";

    protected override void OnShow() => Widget.ButtonLink.SceneObject.Active = Link.Length > 0;

    protected override void OnWidgetInstantiate()
    {
        CloseBeside(Widget.CloseBack);
        Widget.ButtonLink.Clicked.AddListener(() =>
        {
            Widget.Runtime.OpenAddress(Link);
            Close.Set();
        });
        Widget.ButtonInbox.Clicked.AddListener(() =>
        {
            Hide();
            _inbox.Set();
        });
    }
}

/// <summary>The parts of <see cref="CompensationPopup"/>.</summary>
public sealed class CompensationPopupWidget : Component
{
    public Button ButtonLink = null!;
    public Button ButtonInbox = null!;
    public Button CloseBack = null!;
}
