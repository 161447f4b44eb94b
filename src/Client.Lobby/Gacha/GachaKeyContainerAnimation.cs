using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Opens a container: it shakes and bursts, and what it may have held flies away.</summary>
public sealed class GachaKeyContainerAnimation : UiAnimation
{
    private const float Length = 1.8f;

    private readonly SequenceSlot _sequenceRewards = new();
    private Action? _opened;
    private Vector2 _chestPos;

    [Authored]
    private RectTransform _rectChest = null!;

    [Authored]
    private CanvasGroup _canvasChest = null!;

    /// <summary>All that can be pressed.</summary>
    [Authored]
    private CanvasGroup _canvas = null!;

    /// <summary>Over everything while it plays; a click goes on.</summary>
    [Authored]
    private SceneObject _skip = null!;

    public bool IsOpening => _opened is not null;

    public void OpenContainer(IReadOnlyList<RewardItemAnimation> items, Action opened)
    {
        (_opened, _canvas.Interactable, _skip.Active) = (opened, false, true);
        Restart(_sequenceRewards).Alpha(_canvas, 0, 0.3f).With.ShakePosition(_rectChest, 1.5f, new Vector3(15), 90, 70, fades: false)
            .At(1.3f).Alpha(_canvasChest, 0, 0.15f).At(Length).Call(Complete);
        foreach (var item in items) item.Gacha();
    }

    /// <summary>Goes to the end.</summary>
    public void Complete()
    {
        _sequenceRewards.Kill();
        var opened = _opened;
        Close();
        opened?.Invoke();
    }

    /// <summary>As it was before.</summary>
    public void Close()
    {
        _opened = null;
        (_canvasChest.Alpha, _canvas.Alpha, _canvas.Interactable, _skip.Active, _rectChest.AnchoredPosition) = (1, 1, true, false, _chestPos);
    }

    protected override void OnCreated() => _chestPos = _rectChest.AnchoredPosition;
}
