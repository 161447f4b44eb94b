using Client.Tutorials;
using Engine;

namespace Client.Lobby;

/// <summary>Words beside a hint's pointer, which go along when the list below them moves.</summary>
public sealed class QuestTutorialTooltipWidget : TutorialFlagWidget
{
    private Transform? _parent;

    /// <param name="parent">What the hint points at.</param>
    public void Show(Transform parent)
    {
        _parent = parent;
        Follow();
        Show();
    }

    public override void Hide()
    {
        base.Hide();
        _parent = null;
    }

    protected override void OnUpdate() => Follow();

    private void Follow()
    {
        if (_parent.IsAlive()) Transform.Position = _parent.Position;
    }
}
