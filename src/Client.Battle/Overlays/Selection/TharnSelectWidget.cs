using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>How names and prices say whether a creature can be had.</summary>
public sealed class TharnSelectColors
{
    public Color HighlightedName = Color.White;
    public Color NormalName = Color.White;
    public Color CantAffordName = Color.White;
    public Color CantAffordPrice = Color.White;
    public Color NormalPrice = Color.White;

    /// <summary>For the photo, as <see cref="NormalTharn"/> is; cards that dim as a whole need neither.</summary>
    public Color CantAffordTharn = Color.White;
    public Color NormalTharn = Color.White;

    /// <summary>Of the chosen card.</summary>
    public Color HighlightedPrice = Color.White;
}

/// <summary>The root of the creature choice. Number keys choose a card and the space bar confirms, as the screen says.</summary>
public sealed class TharnSelectWidget : Component
{
    public Button ConfirmButton = null!;

    /// <summary>Says whom the button sends in.</summary>
    public Text? ConfirmText;
    public LayoutGroup CardLayout = null!;
    public ToggleGroup CardToggleGroup = null!;
    public BattleInfoBarWidget BattleInfoBarWidget = null!;
    public TharnSelectColors Colors = new();
    public List<TharnCardWidget> Cards = [];
    public SceneObject? TutorialChooseTharn;
    public SceneObject? TutorialChooseTharnTooltip;
    public SceneObject? TutorialChooseTharnSlot1;
    public SceneObject? TutorialChooseTharnSlot2;
    public SceneObject? TutorialChooseTharnSlot3;

    protected override void OnCreated() => KeyStep.Add(SceneObject, ReadKeys);

    private void ReadKeys()
    {
        var input = Runtime.Input;
        for (var index = 0; index < Cards.Count; index++)
        {
            if (input.WasPressed(Key.Digit1 + index) && Cards[index].Toggle.IsInteractable) Cards[index].Toggle.IsOn = true;
        }

        if (input.WasPressed(Key.Space) || input.WasPressed(Key.Enter)) ConfirmButton.Press();
    }
}
