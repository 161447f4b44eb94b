using Client.Kit;
using Client.Screens;
using Engine;

namespace Client.Lobby;

/// <summary>A dot for each page of something that is wider than the window, and the lit one for where the player is.</summary>
public sealed class StorePaginationWidget : Component
{
    /// <summary>The template of a dot.</summary>
    [Authored]
    private PaginatorWidget _emptyPagePrefab = null!;

    private CardList<PaginatorWidget> _emptyPages = null!;

    /// <summary>A single page has none.</summary>
    public void Initialize(int total) =>
        _emptyPages.Show(Enumerable.Range(0, total > 1 ? total : 0), static (dot, index) => dot.SetSelected(index == 0));

    public void SetActiveIndex(int index)
    {
        var pages = _emptyPages.Shown;
        for (var page = 0; page < pages.Count; page++) pages[page].SetSelected(page == Math.Clamp(index, 0, pages.Count - 1));
    }

    protected override void OnCreated() => _emptyPages = new CardList<PaginatorWidget>(_emptyPagePrefab, Transform);
}
