using Client.Kit;
using Engine;

namespace Client.Lobby;

/// <summary>Lets the store's tabs lie beside one another in one long scroll, and knows which of them is seen.</summary>
public sealed class ScrollSnapping : Component
{
    private readonly List<StoreSnappingScreen> _screensSequence = [];
    private readonly Dictionary<StoreTab, StoreSnappingScreen> _screens = [];

    [Authored]
    private SmartScrollWidget _smartScroll = null!;

    private StoreSnappingScreen? _activeScreen;

    public RectTransform Content => _smartScroll.Content!;

    public void AddScreen(StoreTab tab, IReadOnlyList<RectTransform> items, RectTransform? separator)
    {
        if (_screens.Remove(tab, out var old)) _screensSequence.Remove(old);
        _screensSequence.Add(_screens[tab] = new StoreSnappingScreen(tab, items, separator));
    }

    /// <summary>After all screens were added.</summary>
    public void Initialize()
    {
        Refresh();
        _smartScroll.Init([.. _screensSequence.SelectMany(static screen => screen.Items)], false);
    }

    /// <summary>After the layout has changed.</summary>
    public void Refresh()
    {
        Runtime.Layout.Run();
        _smartScroll.NormalizedPosition = _smartScroll.NormalizedPosition with { X = 0 };
        _screensSequence.Sort(static (one, other) => one.Type.CompareTo(other.Type));
        for (var index = 0; index < _screensSequence.Count; index++)
        {
            var isLast = index == _screensSequence.Count - 1;
            var screen = _screensSequence[index];
            screen.SetActiveInterval(screen.GetMinBorder(), isLast ? Content.Width : _screensSequence[index + 1].GetMinBorder());
            screen.SetSeparator(!isLast);
        }
    }

    public void Clear()
    {
        _screens.Clear();
        _screensSequence.Clear();
    }

    /// <param name="index">One that the screen does not have means its last item.</param>
    public void SelectScreen(StoreTab type, int index, bool instant = false)
    {
        if (!_screens.TryGetValue(type, out var screen)) return;
        _smartScroll.SelectSlot(screen.GetItem(index >= 0 && index < screen.Items.Count ? index : screen.Items.Count - 1), instant);
    }

    public bool IsScreenAvailable(StoreTab type) => _screens.ContainsKey(type);

    public int GetActiveItemIndexInScreen() => _activeScreen?.ItemActive ?? 0;

    public StoreTab GetGetCurrentScreenType() => _activeScreen?.Type ?? StoreTab.Bank;

    /// <summary>Runs each frame; the store calls it as well when it goes to another tab.</summary>
    public void Follow()
    {
        var half = (_smartScroll.Viewport ?? _smartScroll.Rect!).Width / 2;
        var center = half + MathF.Abs(Content.LocalPosition.X + half);
        // The last tab may be too narrow to ever reach the middle.
        var isAtEnd = Content.Width > 2 * half && center >= Content.Width - half - 1;
        // In a short scroll several can't: then the one counts that was asked for.
        var chosen = _smartScroll.IsAtSelected ? _smartScroll.SelectedItem : null;
        _activeScreen = _screensSequence.Find(screen => screen.Items.Contains(chosen))
            ?? (isAtEnd ? _screensSequence.LastOrDefault() : _screensSequence.Find(screen => screen.IsActive(center)));
        _activeScreen?.UpdateActiveItem(center);
    }

    protected override void OnUpdate() => Follow();
}
