using Client.Content;
using Client.Kit;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IInboxWindow"/>
public sealed class InboxWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, NewsDb newsDb)
    : BasePopup<InboxWidget>(prefabsProvider, uiRootProvider, "inbox.prefab", true, null, "inboxtab.prefab"), IInboxWindow
{
    private readonly IPrefabsProvider _prefabsProvider = prefabsProvider;
    private readonly ScriptableNewsDb _newsDb = new(newsDb);
    private readonly UIMessage<InboxActionId> _newsButton = new();
    private readonly Dictionary<NewsRowWidget, ShortNewsData> _newsDataByWidget = [];
    private readonly Dictionary<UIMessage, Button> _socialButtons = [];
    private CardList<NewsRowWidget> _tabs = null!;
    private NewsParts _parts = null!;
    private NewsRowWidget? _currentTab;
    private NewsRowWidget? _compensationTab;
    private bool _tutorialDisabled;

    public UIMessage Tutorial { get; } = new();

    public UIMessage Facebook { get; } = new();

    public UIMessage Youtube { get; } = new();

    public UIMessage Twitter { get; } = new();

    public UIMessage Reddit { get; } = new();

    public UIMessage Discord { get; } = new();

    public void ShowSocialPage(UIMessage page, bool isShown) => _socialButtons[page].SceneObject.Active = isShown;

    public bool NewsButton(out InboxActionId actionId) => _newsButton.TryGet(out actionId);

    public void Show(
        string playerId, IReadOnlyList<NewsData> news, Predicate<NewsData> isUnread, ShortNewsData compensation, string compensationReport)
    {
        Show();
        Clear();
        var entries = news.Select(item => new ShortNewsData(
            item.Id, item.DbId ?? "", item.Title ?? "", item.SubTitle ?? "", item.Link ?? "", item.DescriptionInbox ?? "")
        { IsUnread = isUnread(item) }).ToList();
        if (compensationReport.Length > 0)
        {
            entries.Add(compensation);
            Widget.Compensation.SetData(playerId, compensationReport);
        }

        _tabs.Show(entries, (tab, entry) =>
        {
            tab.Initialize(entry.Title, entry.SubTitle);
            tab.Dot.Show(entry.IsUnread);
            _newsDataByWidget[tab] = entry;
            if (entry == compensation) _compensationTab = tab;
        });
        foreach (var tab in Widget.StaticTabs) tab.Transform.SetAsLastSibling();
        if (_tabs.Shown.Concat(Widget.StaticTabs).FirstOrDefault() is { } first) Select(first);
    }

    public void ShowCompetitionNews()
    {
        if (_compensationTab is { } tab) Select(tab);
    }

    public void SetTutorialHint(bool tutorialDisabled)
    {
        _tutorialDisabled = tutorialDisabled;
        if (_currentTab is { } tab) ShowButtons(tab);
    }

    public string? GetLink() => _currentTab is { } tab && _newsDataByWidget.TryGetValue(tab, out var entry) ? entry.Link : null;

    public override void Clear()
    {
        _parts?.Clear();
        _newsDataByWidget.Clear();
        (_currentTab, _compensationTab) = (null, null);
    }

    protected override void OnWidgetInstantiate()
    {
        _parts = new NewsParts(_prefabsProvider, ScreenParent);
        _tabs = new CardList<NewsRowWidget>(GetResourceById("inboxtab.prefab")!.GetComponent<NewsRowWidget>()!, Widget.TabsContainer);
        Widget.Close.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.Veil);
        Widget.Action.Clicked.AddListener(RaiseAction);
        Widget.TutorOn.Clicked.AddListener(Tutorial.Set);
        foreach (var (page, button) in ((UIMessage, Button)[])
            [
                (Facebook, Widget.Facebook), (Youtube, Widget.Youtube), (Twitter, Widget.Twitter), (Reddit, Widget.Reddit),
                (Discord, Widget.Discord),
            ])
        {
            button.Clicked.AddListener(page.Set);
            _socialButtons[page] = button;
        }

        foreach (var tab in Widget.StaticTabs) tab.Initialize();
    }

    private void Select(NewsRowWidget selected)
    {
        if (selected == _currentTab) return;
        _currentTab = selected;
        _parts.Clear();
        foreach (var tab in _tabs.Shown.Concat(Widget.StaticTabs)) tab.SetSelected(tab == selected, () => Select(tab));
        selected.Dot.Show(false);
        var settings = _newsDataByWidget.TryGetValue(selected, out var entry) ? _newsDb.GetNewsSettings(entry.DbId) : null;
        if (entry is null)
        {
            Widget.Header.Localize(selected.Header);
            Widget.Body.Localize(selected.Text);
        }
        else
        {
            // A text of before, by its key, would come back with the next change of the language.
            Widget.Header.ShowNothing();
            Widget.Body.ShowNothing();
            (Widget.Header.Value, Widget.Body.Value) = (entry.Title, entry.DescriptionInbox);
        }

        (Widget.HeaderImage.Sprite, Widget.HeaderImage.SceneObject.Active) = (selected.Sprite, selected.Sprite is not null);
        Widget.PictureContainer.SceneObject.Active = settings is { NewsPopUpPrefab.Length: > 0 };
        _parts.Add(settings?.NewsPopUpPrefab, Widget.PictureContainer);
        if (entry is { Link.Length: > 0 }) _parts.Add(settings?.ButtonPrefab, Widget.ButtonsContainer, RaiseAction);
        Widget.Compensation.SceneObject.Active = selected == _compensationTab;
        ShowButtons(selected);
    }

    private void ShowButtons(NewsRowWidget tab)
    {
        var hasAction = _newsDataByWidget.TryGetValue(tab, out var entry)
            ? entry.Link.Length > 0 && _newsDb.GetNewsSettings(entry.DbId) is not { ButtonPrefab.Length: > 0 }
            : tab.ActionId != InboxActionId.None;
        Widget.Action.SceneObject.Active = hasAction;
        if (hasAction) Widget.ActionText.Localize(tab.ButtonText);
        Widget.TutorOn.SceneObject.Active = tab.TutorialHint && _tutorialDisabled;
    }

    private void RaiseAction()
    {
        if (_currentTab is { } tab) _newsButton.Set(tab.ActionId);
    }
}
