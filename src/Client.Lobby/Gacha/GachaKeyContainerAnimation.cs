using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Opens a container: it comes to the middle, shakes and bursts, and what it may have held flies away.</summary>
public sealed class GachaKeyContainerAnimation : UiAnimation
{
    private const float Length = 1.8f;

    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _sequenceRewards = new();
    private Action? _opened;
    private Vector2 _chestPos;

    /// <summary>What was in it comes over the popup, which must not flash up before.</summary>
    private bool _isEmptied;

    /// <summary>Where the box was and how large, while it is on its way.</summary>
    private (Vector3 Position, Vector3 Scale)? _home;

    /// <summary>Around the chest and its light.</summary>
    [Authored]
    private RectTransform _box = null!;

    [Authored]
    private Image _light = null!;

    [Authored]
    private RectTransform _rectChest = null!;

    [Authored]
    private CanvasGroup _canvasChest = null!;

    /// <summary>What is said about the container.</summary>
    [Authored]
    private CanvasGroup _words = null!;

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
        _home ??= (_box.LocalPosition, _box.LocalScale);
        var middle = _box.Parent!.InverseTransformPoint(_skip.Transform.Position) with { Z = 0 };
        Restart(_sequenceRewards).Alpha(_canvas, 0, 0.3f).With.Alpha(_words, 0, 0.2f)
            .With.MoveLocal(_box, middle, 0.4f).Ease(EaseKind.InOutQuad).With.Scale(_box, _home.Value.Scale * 1.25f, 1.3f)
            .Ease(EaseKind.InQuad)
            .With.Alpha(_light, 0.5f, 1.3f).Ease(EaseKind.InQuad)
            .At(0).ShakePosition(_rectChest, 1.5f, new Vector3(15), 90, 70, fades: false)
            .At(1.3f).Alpha(_canvasChest, 0, 0.15f).With.Alpha(_light, 0, 0.4f).At(Length).Call(Complete);
        foreach (var item in items) item.Gacha();
    }

    /// <summary>Goes to the end.</summary>
    public void Complete()
    {
        if (_opened is not { } opened) return;
        (_opened, _skip.Active, _canvas.Alpha, _words.Alpha, _canvasChest.Alpha, _light.Alpha) = (null, false, 0, 0, 0, 0);
        _isEmptied = true;
        Restart(_sequenceRewards).Wait(0.6f).Call(ShowAgain);
        opened();
    }

    /// <summary>As it was before.</summary>
    public void Close()
    {
        if (_isEmptied) return;
        _opened = null;
        if (_home is { } home) (_box.LocalPosition, _box.LocalScale, _home) = (home.Position, home.Scale, null);
        (_words.Alpha, _light.Alpha) = (1, 0);
        (_canvasChest.Alpha, _canvas.Alpha, _canvas.Interactable, _skip.Active, _rectChest.AnchoredPosition) = (1, 1, true, false,
            _chestPos);
    }

    /// <summary>Stops everything, and lends an empty sequence for a way out of one's own. The game's popup just closes.</summary>
    public Sequence ClosePopup()
    {
        _opened = null;
        KillAll();
        return Restart(_sequence);
    }

    protected override void OnCreated() => _chestPos = _rectChest.AnchoredPosition;

    private void ShowAgain()
    {
        _isEmptied = false;
        Close();
    }
}
