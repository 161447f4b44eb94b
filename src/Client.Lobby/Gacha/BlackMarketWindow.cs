using Client.Content;
using Client.Kit;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>The black market: a card for each container that keys open.</summary>
public interface IBlackMarketWindow : IExtendedWindow
{
    UIMessage TutorSlide { get; }

    /// <summary>The container's kind.</summary>
    UIMessage<string> BuyContainer { get; }

    void SetContainers(IEnumerable<BlackMarketContainerViewData> containers);

    void SetFreeContainer(string kind);

    void UpdateScheduledContainersTimer(DateTime metaTime);

    void ShowTutorialFlag(TutorialFlag flag);

    void HideAllTutorialFlags();
}

/// <inheritdoc cref="IBlackMarketWindow"/>
public sealed class BlackMarketWindow(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb, GachaDb gachaDb)
    : BaseWindow<BlackMarketWidget>(prefabsProvider, uiRootProvider, "blackmarket.prefab", true, uiPoolManager, "shardscontainer.prefab"),
    IBlackMarketWindow
{
    private readonly ScriptableGachaDb _gachaDb = new(gachaDb);
    private CardList<BlackMarketContainerWidget> _containers = null!;

    public UIMessage TutorSlide { get; } = new();

    public UIMessage<string> BuyContainer { get; } = new();

    public void SetContainers(IEnumerable<BlackMarketContainerViewData> containers) => _containers.Show(containers, (card, data) =>
    {
        card.SetViewData(data, _gachaDb.GetSettings(data), tharnDb, UIPoolManager!);
        card.BuyButton.Does(() => BuyContainer.Set(data.Kind));
        card.Price.Does(() => BuyContainer.Set(data.Kind));
    });

    public void SetFreeContainer(string kind) => Find(kind)?.SetFree();

    public void UpdateScheduledContainersTimer(DateTime metaTime)
    {
        foreach (var card in _containers.Shown) card.UpdateTimer(metaTime);
    }

    public void ShowTutorialFlag(TutorialFlag flag)
    {
        if (flag.Settings.Type != TutorialFlagType.GachaCrateOpen || Find(flag.MetaSettings.GachaKind ?? "") is not { } card) return;
        card.GachaTutorialFlag.Show();
        flag.IsShown = true;
    }

    public void HideAllTutorialFlags()
    {
        foreach (var card in _containers.Shown) card.GachaTutorialFlag.Hide();
    }

    public override void Clear()
    {
        if (!IsReady) return;
        foreach (var card in _containers.All) card.Clear();
        SetContainers([]);
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.TutorSlide.Clicked.AddListener(TutorSlide.Set);
        _containers = new CardList<BlackMarketContainerWidget>(
            GetResourceById("shardscontainer.prefab")!.GetComponent<BlackMarketContainerWidget>()!, Widget.Container);
    }

    private BlackMarketContainerWidget? Find(string kind) => _containers.Shown.FirstOrDefault(card => card.Data.Kind == kind);
}

/// <summary>The parts of <see cref="BlackMarketWindow"/>.</summary>
public sealed class BlackMarketWidget : Component
{
    public Transform Container = null!;
    public Button TutorSlide = null!;
}

internal static class GachaDbExtension
{
    public static GachaContainerSettings GetSettings(this IGachaDb db, BlackMarketContainerViewData data) =>
        data.IsScheduled ? db.GetGachaContainerSettings(data.DbId) : db.GetGachaContainerSettings(data.Kind);
}
