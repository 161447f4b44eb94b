using Client.Screens;
using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IRewardPopup"/>
public sealed class RewardPopup(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb)
    : BasePopup<RewardPopupWidget>(prefabsProvider, uiRootProvider, "rewardpopup.prefab", true, uiPoolManager), IRewardPopup
{
    /// <summary>One row; more of them scroll.</summary>
    private const int MostInView = 7;

    private readonly List<RewardItemContainerWidget> _rewards = [];
    private readonly HashSet<RewardItemContainerWidget> _told = [];
    private readonly OrderedDictionary<int, (RewardItemContainerWidget Cell, JokerRewardContent Content)> _jokers = [];

    public int ShowCount { get; private set; }

    public UIMessage<int, string> JokerClick { get; } = new();

    public bool IsJokerAvailable => _jokers.Count > 0;

    public bool NeedHideWindow
    {
        get => Widget.IsClosed;
        set => Widget.IsClosed = value;
    }

    public bool IsCloseWithAnimation { get; private set; }

    public void StartCloseAnimation() => Widget.Close();

    public void SetTharnReward(int tharnId, string subheader)
    {
        // Cards of the last time would lie invisible over the creature, and take the clicks.
        Clear();
        if (!string.IsNullOrEmpty(subheader)) Widget.Header.Localize(subheader);
        else if (tharnDb.GetUi(tharnId) is { } settings) Widget.Header.Localize(settings.DisplayName);
        Widget.Event.Localize(LocalizationKeys.PurchaseComplete);
        Widget.OpenTharn();
    }

    public void SetItemRewards(
        IReadOnlyList<BaseRewardContent> rewards, ICommonTooltipPopup tooltipPopup, string header, string subHeader, bool needOpen,
        params object[] subHeadersParameters)
    {
        if (rewards is not { Count: > 0 }) return;
        Clear();
        // One of the two has places for them.
        Widget.Event.LocalizeChosen(header, subHeadersParameters);
        Widget.Header.LocalizeChosen(subHeader, subHeadersParameters);
        Widget.Scroll.Enabled = rewards.Count > MostInView;
        Widget.Tooltips = tooltipPopup;
        foreach (var content in rewards)
        {
            var cell = UIPoolManager!.Get<RewardItemContainerWidget>(UiPoolManager.RewardItemContainer, Widget.RewardsAnchor, true);
            cell.SetView(UIPoolManager!, tharnDb, content, tooltipPopup, Widget.TooltipOrientationSettings, isSmall: false);
            _rewards.Add(cell);
            if (content is not JokerRewardContent joker)
            {
                cell.Button.Clicked.AddListener(() => GoOnIfTold(cell, tooltipPopup));
                continue;
            }

            _jokers[joker.ItemId] = (cell, joker);
            cell.Button.Clicked.AddListener(() => ClickJoker(joker.ItemId));
        }

        Widget.ShowRewards(_rewards.ConvertAll(static cell => cell.Animation), needOpen);
    }

    public void OpenJoker(int jokerId, BaseRewardContent content)
    {
        if (_jokers.Remove(jokerId, out var joker)) joker.Cell.OpenJoker(content);
    }

    public void SetCloseButton(bool fullClose)
    {
        IsCloseWithAnimation = fullClose;
        Widget.CloseButton.Clicked.RemoveAllListeners();
        Widget.CloseButton.Clicked.AddListener(Close.Set);
    }

    public void FirstJokerClick()
    {
        if (_jokers.Count > 0) ClickJoker(_jokers.GetAt(0).Key);
    }

    public void DisposeAllJokers()
    {
        foreach (var (cell, _) in _jokers.Values) cell.SceneObject.Active = false;
        _jokers.Clear();
    }

    public override void Clear()
    {
        foreach (var cell in _rewards) UIPoolManager!.ReturnToPool(cell);
        _rewards.Clear();
        _told.Clear();
        DisposeAllJokers();
    }

    protected override void OnShow() => ShowCount++;

    /// <summary>What a cell has told once holds nobody up: pressed again, it goes on like any other place.</summary>
    private void GoOnIfTold(RewardItemContainerWidget cell, ICommonTooltipPopup tooltipPopup)
    {
        if (_told.Add(cell) || !Widget.CloseButton.Interactable) return;
        tooltipPopup.Hide();
        Close.Set();
    }

    private void ClickJoker(int jokerId)
    {
        if (_jokers.TryGetValue(jokerId, out var joker)) JokerClick.Set(jokerId, joker.Content.AdPlacement);
    }
}
