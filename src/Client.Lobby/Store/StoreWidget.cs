using Client.Kit;
using Client.Texts;
using Client.Tutorials;
using Engine;

namespace Client.Lobby;

/// <summary>The parts of <see cref="StoreWindow"/>: a scroll with a section for each tab, and the tabs that follow it.</summary>
public sealed class StoreWidget : Component
{
    public ProfileMessageWidget MessageWidget = null!;
    public RegularGiftWidget RegularGift = null!;
    public TutorialFlagWidget GiftTutorialFlag = null!;
    public PremiumWidget Premium = null!;
    public Transform BankProducts = null!;
    public StoreBankOpenAnimations BankOpening = null!;
    public Transform Finds = null!;

    /// <summary>Of the offers.</summary>
    public StorePaginationWidget Pages = null!;

    [Authored]
    private TabBar _tabs = null!;

    [Authored]
    private ScrollSnapping _scrollSnapping = null!;

    /// <summary>Sections by their tab; offers have none of their own.</summary>
    [Authored]
    private RectTransform[] _sections = [];

    [Authored]
    private TimerWidget _findsTimer = null!;

    [Authored]
    private Text _findsTimerHeader = null!;

    /// <summary>How many offers there are, beside the name of their tab.</summary>
    [Authored]
    private Text _offersCount = null!;

    private float _bankWidth;
    private bool? _isLastPeriod;
    private int _page = -1;

    public StoreTab SelectedTab => (StoreTab)_tabs.Selected;

    /// <summary>What scrolls; cards of offers come behind the sections.</summary>
    public Transform Content => _scrollSnapping.Content;

    public int GetActiveItemIndexInScreen() => _scrollSnapping.GetActiveItemIndexInScreen();

    /// <summary>The first section is always there: where no amber is sold it has the daily gift alone.</summary>
    public void SetSections(bool hasAmber, bool hasFinds, bool hasPremium, IReadOnlyList<RectTransform> offers)
    {
        _scrollSnapping.Clear();
        _sections[0].SizeDelta = _sections[0].SizeDelta with { X = hasAmber ? _bankWidth : RegularGift.Rect!.Width };
        // The device's store may name its amber while the player looks on.
        Runtime.Layout.Mark(_sections[0]);
        bool[] isThere = [true, hasFinds, hasPremium, offers.Count > 0];
        for (var tab = 0; tab < isThere.Length; tab++)
        {
            _tabs.Tabs[tab].SceneObject.Active = isThere[tab];
            if (tab < _sections.Length) _sections[tab].SceneObject.Active = isThere[tab];
            if (isThere[tab]) _scrollSnapping.AddScreen((StoreTab)tab, tab < _sections.Length ? [_sections[tab]] : offers, null);
        }

        _offersCount.Write(offers.Count);
        _scrollSnapping.Initialize();
        Pages.Initialize(offers.Count);
        _page = -1;
    }

    public void SelectTab(StoreTab tab, int index, bool instant)
    {
        if (!_scrollSnapping.IsScreenAvailable(tab)) tab = StoreTab.Bank;
        _scrollSnapping.SelectScreen(tab, index, instant);
        _tabs.Select((int)tab);
    }

    /// <summary>Tabs and dots follow what is in the middle.</summary>
    public void UpdateView()
    {
        var tab = (int)_scrollSnapping.GetGetCurrentScreenType();
        if (tab != _tabs.Selected) _tabs.Select(tab);
        Pages.SceneObject.Active = SelectedTab == StoreTab.RealOffers;
        if (!Pages.SceneObject.Active || _page == GetActiveItemIndexInScreen()) return;
        _page = GetActiveItemIndexInScreen();
        Pages.SetActiveIndex(_page);
    }

    public void SetNotification(StoreTab tab, bool isOn) => _tabs.Tabs[(int)tab].Dot.SceneObject.Active = isOn;

    public void SetFindsTimer(TimeSpan timeLeft, bool isLastPeriod)
    {
        _findsTimer.Show(timeLeft);
        if (_isLastPeriod == isLastPeriod) return;
        _isLastPeriod = isLastPeriod;
        _findsTimerHeader.Localize(isLastPeriod ? LocalizationKeys.RandomShopTimerFinish : LocalizationKeys.RandomShopTimerNew);
    }

    protected override void OnCreated()
    {
        _bankWidth = _sections[0].Width;
        _tabs.Chosen.AddListener(tab => _scrollSnapping.SelectScreen((StoreTab)tab, 0));
    }
}
