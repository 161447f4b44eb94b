using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>The buttons of a slide show; any may be missing. The arrow keys press those for turning.</summary>
public sealed class TutorControllerWidget : Component
{
    public Button? PrevButton;
    public Button? NextButton;
    public Button? CloseButton;
    public Button? FinishButton;

    protected override void OnCreated() => KeyStep.Add(SceneObject, ReadKeys);

    private void ReadKeys()
    {
        if (Runtime.Input.WasPressed(Key.Left)) PrevButton?.Press();
        if (Runtime.Input.WasPressed(Key.Right)) NextButton?.Press();
    }
}
