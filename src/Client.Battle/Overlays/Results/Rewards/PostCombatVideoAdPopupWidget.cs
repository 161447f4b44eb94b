using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The rewards without the video beside those with it.</summary>
public sealed class PostCombatVideoAdPopupWidget : Component
{
    public Text Header = null!;
    public CurrencyAmounts From = null!;
    public CurrencyAmounts To = null!;
    public Text Bonus = null!;
    public Button MainMenu = null!;
    public Button GetBonus = null!;

    protected override void OnCreated() => KeyStep.Add(SceneObject, ReadKeys);

    /// <summary>Whoever presses the same key again wants to go on, not to see a video.</summary>
    private void ReadKeys()
    {
        var input = Runtime.Input;
        if (input.WasPressed(Key.Space) || input.WasPressed(Key.Enter) || input.WasPressed(Key.Escape)) MainMenu.Press();
        else if (input.WasPressed(Key.E)) GetBonus.Press();
    }
}
