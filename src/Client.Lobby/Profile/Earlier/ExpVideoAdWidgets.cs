using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A badge that offers experience for a video. Templates may carry it; nothing in the game fills or reads it.</summary>
public sealed class ExpVideoAdWidget : Component
{
    public StateStyleComponent? State;
    public Text? Counter;
    public Button? Button;
    public ProfileADBannerAnimation? Animation;
}

/// <summary>
/// The parts of a popup that offers the experience for a video to one of two creatures. Templates may carry it; nothing in the game opens
/// or fills it.
/// </summary>
public sealed class ExpVideoAdPopupWidget : Component
{
    public Button? Cancel;

    /// <summary>Around the popup.</summary>
    public Button? CancelBG;
    public Button? ShowVideo;
    public Button? FirstTharnButton;
    public Button? SecondTharnButton;
    public Text? AvaliableVideosCount;

    /// <summary>Until there are videos again.</summary>
    public SceneObject? Timer;
    public Text? TimerText;
    public ColorStyleComponent? TimerColor;
    public Text? TharnName1;
    public Text? TharnName2;
    public Text? TharnLevel1;
    public Text? TharnLevel2;
    public Text? TharnExp1;
    public Text? TharnExp2;
    public Image? FirstTharn;
    public Image? SecondTharn;
    public Text? AddExpCount;
    public SceneObject? FirstTharnTooltip;
    public SceneObject? SecondTharnTooltip;

    /// <summary>How far the chosen creature would come.</summary>
    public Slider? NewExpSlider;
}
