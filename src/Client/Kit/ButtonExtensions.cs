using Engine;

namespace Client.Kit;

public static class ButtonExtensions
{
    /// <summary>What the button does from now on, in place of what it did before: for cards that are filled again and again.</summary>
    public static void Does(this Button button, Action action)
    {
        button.Clicked.RemoveAllListeners();
        button.Clicked.AddListener(action);
    }

    /// <summary>One of several, of which one is chosen: that one can't be pressed.</summary>
    public static void Chooses(this Button button, bool isChosen, Action choose)
    {
        if (isChosen) button.Clicked.RemoveAllListeners();
        else button.Does(choose);
    }

    /// <inheritdoc cref="Does(Button, Action)"/>
    public static void Does(this PriceButton button, Action action)
    {
        button.Pressed.RemoveAllListeners();
        button.Pressed.AddListener(action);
    }
}
