/*
 * Shows the row in one of two ways and hides it at once. OpenFromLobby fades it in at its place
 * while the separator slides in; Open brings it from the left, after a delay if asked. The way
 * from the lobby has priority: while it plays, Open does nothing. Hide ends whatever runs and
 * switches the row off.
 */
using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Lets the row of the team's slots come and go.</summary>
public sealed class TeamSlotsAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _sequenceFromLobby = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private RectTransform _separator = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    [Authored]
    private CanvasGroup _separatorCanvas = null!;

    /// <summary>Where the row stands.</summary>
    [Authored]
    private Vector2 _rectPos = new(378, -276);

    /// <summary>From the lobby, which shows the same team.</summary>
    public void OpenFromLobby()
    {
        (_canvasGroup.Alpha, _separatorCanvas.Alpha, _canvasGroup.BlocksInput, _canvasGroup.SceneObject.Active) = (0, 0, true, true);
        (_separator.AnchoredPosition, _rect.AnchoredPosition) = (new Vector2(500, 0), _rectPos);
        Restart(_sequenceFromLobby)
            .X(_separator, -7, 0.3f).Ease(EaseKind.OutQuad).With.Alpha(_separatorCanvas, 1, 0.3f).With.Alpha(_canvasGroup, 1, 0.3f);
    }

    /// <param name="isDeferred">Something else moves first.</param>
    public void Open(bool isDeferred)
    {
        // Otherwise a call during the way from the lobby would set the row back to transparent and
        // move it.
        if (_sequenceFromLobby.IsPlaying) return;
        var delay = isDeferred ? 0.2f : 0;
        // Begins 50 units off in Y and at X -100; with the default place that is (-100, -326).
        _rect.AnchoredPosition = new Vector2(-100, _rectPos.Y - 50);
        (_canvasGroup.Alpha, _canvasGroup.BlocksInput, _canvasGroup.SceneObject.Active) = (0, true, true);
        // The moves take 0.1 and 0.2 seconds, and the fade of 0.3 begins with them after the
        // delay.
        Restart(_sequence).Wait(delay).X(_rect, _rectPos.X, 0.1f).Y(_rect, _rectPos.Y, 0.2f).At(delay).Alpha(_canvasGroup, 1, 0.3f);
    }

    public void Hide()
    {
        // Comes first, so that no running sequence goes on changing the values set below.
        KillAll();
        (_canvasGroup.BlocksInput, _canvasGroup.Alpha, _canvasGroup.SceneObject.Active) = (false, 0, false);
    }

    public void Close() => Hide();
}
