using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The creature's numbers drop into place one after another, and leave upwards.</summary>
public sealed class TharnStatsAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    /// <summary>From above to below. Each fills a place that stays.</summary>
    [Authored]
    private CanvasGroup[] _rows = [];

    private bool _isOpen;

    public void SetOpen(bool isOpen)
    {
        if (isOpen == _isOpen) return;
        _isOpen = isOpen;
        if (isOpen) OpenPlay();
        else ClosePlay();
    }

    protected override void OnCreated() => Settle();

    /// <summary>Whatever moved is where it should be when the screen comes back.</summary>
    protected override void OnHidden()
    {
        base.OnHidden();
        Settle();
    }

    private static void Place(CanvasGroup row, float y, float alpha) =>
        (row.Rect!.AnchoredPosition, row.Alpha) = (new Vector2(0, y), alpha);

    private void Settle()
    {
        foreach (var row in _rows) Place(row, 0, _isOpen ? 1 : 0);
    }

    private void OpenPlay()
    {
        var sequence = Restart(_sequence);
        for (var index = 0; index < _rows.Length; index++)
        {
            Place(_rows[index], 100, 0);
            sequence.At(0.1f + (0.03f * index)).Y(_rows[index].Rect!, 0, 0.1f).Ease(EaseKind.OutQuad).With.Alpha(_rows[index], 1, 0.05f);
        }
    }

    private void ClosePlay()
    {
        var sequence = Restart(_sequence);
        for (var index = _rows.Length - 1; index >= 0; index--)
        {
            var start = 0.03f * (_rows.Length - 1 - index);
            sequence.At(start).Y(_rows[index].Rect!, 170, 0.05f).With.Alpha(_rows[index], 0, 0.03f);
        }
    }
}
