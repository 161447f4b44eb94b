using Client.View;
using Engine;

namespace Client.Kit;

/// <summary>
/// Tabs in a row, of which one is chosen; a line moves below it. Its tabs are the children with a <see cref="TabWidget"/>.
/// </summary>
public sealed class TabBar : UiAnimation
{
    private const float Way = 0.2f;

    private readonly SequenceSlot _sequence = new();

    /// <summary>Null for tabs that show by themselves which one is chosen.</summary>
    [Authored]
    private RectTransform? _line;

    /// <summary>The player pressed a tab; the marked one leads back to its beginning.</summary>
    public AuthoredEvent<int> Chosen = new();

    public IReadOnlyList<TabWidget> Tabs { get; private set; } = [];

    public int Selected { get; private set; }

    /// <summary>Shows a tab as chosen, without saying so.</summary>
    public void Select(int index)
    {
        Selected = index;
        for (var tab = 0; tab < Tabs.Count; tab++) Tabs[tab].SetSelected(tab == index);
        if (_line is null || index >= Tabs.Count || !IsActiveAndEnabled) return;
        var rect = Tabs[index].Rect!;
        Restart(_sequence).Unscaled()
            .Position(_line, new(Left(rect), _line.AnchoredPosition.Y), Way).Ease(EaseKind.InOutQuad)
            .With.Size(_line, _line.SizeDelta with { X = rect.Width }, Way).Ease(EaseKind.InOutQuad);
    }

    protected override void OnCreated()
    {
        Tabs = [.. SceneObject.GetComponentsInChildren<TabWidget>(true)];
        for (var index = 0; index < Tabs.Count; index++)
        {
            var tab = index;
            Tabs[index].Button.Clicked.AddListener(() => Choose(tab));
        }

        Select(0);
    }

    /// <summary>Tabs find their width only now, and another language changes it.</summary>
    protected override void OnLateUpdate()
    {
        if (_line is null || _sequence.IsPlaying || Selected >= Tabs.Count) return;
        var rect = Tabs[Selected].Rect!;
        _line.AnchoredPosition = _line.AnchoredPosition with { X = Left(rect) };
        _line.SizeDelta = _line.SizeDelta with { X = rect.Width };
    }

    private static float Left(RectTransform tab) => tab.AnchoredPosition.X + tab.Min.X;

    private void Choose(int index)
    {
        Select(index);
        Chosen.Invoke(index);
    }
}
