using Engine;

namespace Client.Battle;

/// <summary>Blinks once for each request while the connection is bad.</summary>
public sealed class BadConnectionWidget : Component
{
    private readonly SequenceSlot _tween = new();

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    /// <summary>Does nothing while it blinks.</summary>
    public void Play()
    {
        if (_tween.IsPlaying) return;
        _canvasGroup.Alpha = 0;
        _tween.Restart().Alpha(_canvasGroup, 1, 0.5f).Loop(2, true);
    }

    protected override void OnCreated() => _canvasGroup.Alpha = 0;
}
