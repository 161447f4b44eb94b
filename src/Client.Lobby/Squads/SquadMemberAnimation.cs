using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Draws the eye to a place in the squad that somebody has taken or left.</summary>
public sealed class SquadMemberAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    public void OnChange()
    {
        _canvasGroup.Alpha = 1;
        Restart(_sequence).Scale(_rect, 1.05f, 0.2f).Ease(Ease.Flash(2));
    }

    public void OnLeave()
    {
        _canvasGroup.Alpha = 0;
        Restart(_sequence).Alpha(_canvasGroup, 1, 0.3f);
    }

    /// <summary>It may be back for somebody else.</summary>
    protected override void OnHidden()
    {
        base.OnHidden();
        (_rect.LocalScale, _canvasGroup.Alpha) = (Vector3.One, 1);
    }
}
