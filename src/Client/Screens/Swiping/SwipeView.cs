using Client.View;

namespace Client.Screens;

/// <summary>The area with which the player turns a creature on its stand.</summary>
public interface ISwipeView
{
    UIMessage Tap { get; }

    /// <summary>Degrees.</summary>
    float Rotation { get; }

    /// <summary>Above 0 it keeps turning by itself.</summary>
    float BaseSpeed { get; set; }

    /// <summary>Where it rests. Setting it turns it there at once.</summary>
    float BaseRotation { get; set; }
}

/// <inheritdoc cref="ISwipeView"/>
public sealed class SwipeView : ISwipeView
{
    private readonly SwipeProfileWidget _swipeWidget;

    public SwipeView(SwipeProfileWidget swipeWidget)
    {
        _swipeWidget = swipeWidget;
        swipeWidget.Button.Clicked.RemoveAllListeners();
        swipeWidget.Button.Clicked.AddListener(() =>
        {
            // Whoever turns it lets go of it above it, too.
            if (!swipeWidget.IsHeld) Tap.Set();
        });
    }

    public UIMessage Tap { get; } = new();

    public float Rotation => _swipeWidget.Rotation;

    public float BaseSpeed { get => _swipeWidget.BaseSpeed; set => _swipeWidget.BaseSpeed = value; }

    public float BaseRotation { get => _swipeWidget.BaseRotation; set => _swipeWidget.BaseRotation = value; }
}
