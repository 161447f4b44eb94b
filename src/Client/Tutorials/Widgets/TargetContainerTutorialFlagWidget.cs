using Engine;

namespace Client.Tutorials;

/// <summary>Holds the marks on what a hint is about, so that they come and go with the hint.</summary>
public sealed class TargetContainerTutorialFlagWidget : TutorialFlagWidget
{
    /// <summary>Carries the mark itself.</summary>
    public SceneObject TargetPrefab = null!;

    /// <summary>The words that go with the marks, where no other hint says them.</summary>
    [Authored]
    private TutorialFlagWidget? _tooltip;

    public override void Show()
    {
        base.Show();
        _tooltip?.Show();
    }

    public override void Hide()
    {
        base.Hide();
        _tooltip?.Hide();
    }

    public override void Complete()
    {
        base.Complete();
        _tooltip?.Complete();
    }
}
