using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

public enum QuestionType
{
    Rating = 0,
    Tharn = 1,
    FreeText = 2,
}

/// <summary>One question of the survey.</summary>
public sealed class Question
{
    /// <summary>By its key.</summary>
    [Names(Named.Text)] public string Text = "";
    public QuestionType Type;

    /// <summary>As the analytics name it.</summary>
    public string Name = "";
}

/// <summary>The parts of <see cref="FeedbackWindow"/>, and how one question follows the other.</summary>
public sealed class FeedbackWidget : UiAnimation
{
    /// <summary>The chosen card has its moment first.</summary>
    private const float SlideDelay = 0.8f;

    private readonly SequenceSlot _sequence = new();

    /// <summary>In the order in which they are asked, which is drawn anew each time; the last one stays the last.</summary>
    public Question[] VariantQuestions = [];
    public Button Close = null!;
    public Button End = null!;
    public Button Start = null!;
    public Button Next = null!;
    public FeedbackCardsSlideWidget Rate = null!;
    public FeedbackCardsSlideWidget Tharns = null!;
    public InputField InputField = null!;

    [Authored]
    private SceneObject _input = null!;

    [Authored]
    private Text _inputHeader = null!;

    [Authored]
    private SceneObject _startSlide = null!;

    [Authored]
    private SceneObject _finishSlide = null!;

    [Authored]
    private SceneObject _paginator = null!;

    /// <summary>Ahead, current, answered.</summary>
    [Authored]
    private StateStyleComponent[] _steps = [];

    [Authored]
    private Slider _progress = null!;

    /// <summary>Questions that are answered with a card.</summary>
    public int SlidesCount { get; private set; }

    public void OpenSlide(int index)
    {
        _startSlide.Active = _finishSlide.Active = false;
        var question = VariantQuestions[index];
        if (question.Type == QuestionType.FreeText)
        {
            _inputHeader.Localize(question.Text);
            Show(question.Type);
            return;
        }

        var sequence = Restart(_sequence).Wait(index == 0 ? 0 : SlideDelay).Call(() =>
        {
            Show(question.Type);
            (question.Type == QuestionType.Rating ? Rate : Tharns).Header.Localize(question.Text);
            for (var step = 0; step < _steps.Length; step++) _steps[step].ApplyStyle(step < index ? 2 : step == index ? 1 : 0);
        });
        if (SlidesCount > 1) sequence.At(0).Value(_progress, index / (SlidesCount - 1f), 0.6f);
    }

    public void OpenFinish()
    {
        KillAll();
        Show(null);
        _finishSlide.Active = true;
    }

    /// <summary>A survey that something covers goes on where it was.</summary>
    protected override void OnCreated()
    {
        if (VariantQuestions.Length > 1) Runtime.Random.Shuffle(VariantQuestions.AsSpan(..^1));
        SlidesCount = VariantQuestions.Count(question => question.Type != QuestionType.FreeText);
        for (var step = 0; step < _steps.Length; step++) _steps[step].SceneObject.Active = step < SlidesCount;
        Show(null);
        (_startSlide.Active, _finishSlide.Active) = (true, false);
    }

    private void Show(QuestionType? type)
    {
        (Rate.SceneObject.Active, Tharns.SceneObject.Active, _input.Active) =
            (type == QuestionType.Rating, type == QuestionType.Tharn, type == QuestionType.FreeText);
        _paginator.Active = type is QuestionType.Rating or QuestionType.Tharn;
    }
}
