using Client.Kit;
using Engine;

namespace Client.Lobby;

/// <summary>Tabs that lead to the sections of a long grid, and follow when the player scrolls.</summary>
public sealed class InventoryNavigationWidget : Component
{
    [Authored]
    private SmartScrollWidget _smartScroll = null!;

    [Authored]
    private TabBar _tabs = null!;

    /// <summary>One for each tab. Those without cells are left out.</summary>
    [Authored]
    private RectTransform[] _sections = [];

    /// <summary>Where each section begins: its title, or the section itself.</summary>
    [Authored]
    private RectTransform[] _heads = [];

    private float _followed;

    private float Hidden => Math.Max(_smartScroll.Content!.Height - View.Height, 0);

    private RectTransform View => _smartScroll.Viewport ?? _smartScroll.Rect!;

    /// <summary>After the grid was filled: begins at the first section that has something.</summary>
    public void Initialize()
    {
        Runtime.Layout.Run();
        for (var index = 0; index < _sections.Length; index++)
            _heads[index].SceneObject.Active = _tabs.Tabs[index].SceneObject.Active = _sections[index].ChildCount > 0;
        _tabs.Select(Math.Max(Array.FindIndex(_sections, static section => section.ChildCount > 0), 0));
        _smartScroll.MoveTo(0, _followed = 0, instant: true);
    }

    /// <summary>Scrolls to a cell that is not to be seen.</summary>
    public void Reveal(RectTransform cell)
    {
        Runtime.Layout.Run();
        var (view, place) = (View.ScreenBounds, cell.ScreenBounds);
        if (view.W <= view.Y || (place.W > view.Y && place.Y < view.W)) return;
        var way = (view.Y + view.W - place.Y - place.W) / 2 * View.Height / (view.W - view.Y);
        _smartScroll.MoveTo(0, Math.Clamp(_smartScroll.Content!.AnchoredPosition.Y + way, 0, Hidden), instant: true);
    }

    public void Clear() => _smartScroll.Stop();

    protected override void OnCreated() =>
        _tabs.Chosen.AddListener(tab => _smartScroll.MoveTo(0, Math.Clamp(FindStart(tab), 0, Hidden), instant: false));

    /// <summary>What is read lies at the upper edge at first, and at the lower one at the end of the way.</summary>
    protected override void OnUpdate()
    {
        var way = _smartScroll.Content!.AnchoredPosition.Y;
        if (Math.Abs(way - _followed) < 1 || Hidden <= 0) return;
        _followed = way;
        var read = way + (View.Height * Math.Clamp(way / Hidden, 0, 1));
        var seen = Array.FindLastIndex(_sections,
            section => section.ChildCount > 0 && FindStart(Array.IndexOf(_sections, section)) <= read);
        if (seen >= 0 && seen != _tabs.Selected) _tabs.Select(seen);
    }

    private float FindStart(int section) => Math.Abs(_heads[section].AnchoredPosition.Y) - (_heads[section].Height / 2);
}
