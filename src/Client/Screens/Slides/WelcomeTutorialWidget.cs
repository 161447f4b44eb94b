using Engine;

namespace Client.Screens;

/// <summary>
/// Slides for a player's first start, which lead on by their buttons until the first battle. No screen of today shows them: the training
/// ground welcomes new players.
/// </summary>
public sealed class WelcomeTutorialWidget : Component
{
    private readonly SlideRow _row = new();

    [Authored]
    private List<SlideData> _slides = [];

    /// <summary>A dot for each slide.</summary>
    [Authored]
    private PaginatorWidget[] _paginator = [];

    /// <summary>Each slide may have its own.</summary>
    public Button[] ButtonNext = [];
    public Button? ButtonToBattle;

    /// <summary>Left to the screen.</summary>
    public Button? ButtonSkip;

    /// <summary>Hides all slides.</summary>
    public void PresetSlides()
    {
        foreach (var data in _slides) data.Slide.ForceHide();
    }

    /// <summary>At once. A number that is none of theirs changes nothing.</summary>
    public void SetSlide(int slide)
    {
        Prepare();
        _row.SetSlide(slide);
    }

    /// <summary>To the next one, and from the last to the first.</summary>
    public void Swipe()
    {
        Prepare();
        _row.Swipe(1);
    }

    protected override void OnCreated()
    {
        foreach (var button in ButtonNext) button.Clicked.AddListener(Swipe);
        ButtonToBattle?.Clicked.AddListener(Swipe);
    }

    /// <summary>A slide may be chosen before the widget is first switched on.</summary>
    private void Prepare()
    {
        foreach (var (slide, dot) in _slides.Zip(_paginator)) slide.Paginator = dot;
        _row.Slides = _slides;
    }
}
