using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Lets the packs of amber fly to their places when the store opens, the largest first.</summary>
public sealed class StoreBankOpenAnimations : UiAnimation
{
    /// <summary>For each pack: how far away it begins, when, and how long it takes.</summary>
    private static readonly (Vector2 Way, float At, float Seconds)[] Ways =
    [
        (new(-150, 0), 0.15f, 0.2f), (new(0, 100), 0.075f, 0.1f), (new(100, 0), 0.05f, 0.1f),
        (new(0, -100), 0.1f, 0.1f), (new(0, -100), 0.025f, 0.1f), (new(100, 0), 0, 0.1f),
    ];

    private readonly SequenceSlot _sequence = new();
    private readonly List<(BankProductWidget Pack, Vector2 Place)> _packs = [];

    /// <param name="packs">They lie in their places.</param>
    public void Play(IReadOnlyList<BankProductWidget> packs)
    {
        Settle();
        var sequence = Restart(_sequence).Unscaled();
        foreach (var (pack, (way, at, seconds)) in packs.Zip(Ways))
        {
            var rest = pack.Rect!.AnchoredPosition;
            _packs.Add((pack, rest));
            (pack.Rect.AnchoredPosition, pack.Group.Alpha, pack.Highlight.Alpha) = (rest + way, 0, 0);
            sequence.At(at).Position(pack.Rect, rest, seconds).Ease(EaseKind.OutQuad).With.Alpha(pack.Group, 1, seconds)
                .With.Alpha(pack.Highlight, 0.2f, 0.3f).Ease(Ease.Flash(2));
        }
    }

    protected override void OnHidden()
    {
        base.OnHidden();
        Settle();
    }

    private void Settle()
    {
        _sequence.Kill();
        foreach (var (pack, rest) in _packs) (pack.Rect!.AnchoredPosition, pack.Group.Alpha, pack.Highlight.Alpha) = (rest, 1, 0);
        _packs.Clear();
    }
}
