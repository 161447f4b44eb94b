using System.Globalization;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IFeedbackWindow"/>
public sealed class FeedbackWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<FeedbackWidget>(prefabsProvider, uiRootProvider, "feedback.prefab", true), IFeedbackWindow
{
    private readonly List<FeedbackAnswerData> _data = [];

    /// <summary>Questions opened so far.</summary>
    private int _currentQuestion;

    public UIMessage Close { get; } = new();

    public UIMessage Finish { get; } = new();

    public UIMessage Open { get; } = new();

    public IReadOnlyList<FeedbackAnswerData> Data => _data;

    public bool IsCompleted => _currentQuestion >= Widget.SlidesCount;

    protected override void OnWidgetInstantiate()
    {
        Widget.Close.Clicked.AddListener(Close.Set);
        Widget.End.Clicked.AddListener(Finish.Set);
        Widget.Start.Clicked.AddListener(() =>
        {
            Open.Set();
            OpenNext();
        });
        Bind(Widget.Rate.Buttons);
        Bind(Widget.Tharns.Buttons);
        Widget.Next.Clicked.AddListener(() =>
        {
            Answer(Widget.InputField.Value);
            Widget.OpenFinish();
        });
    }

    private void Bind(Button[] buttons)
    {
        foreach (var (index, button) in buttons.Index())
        {
            button.Clicked.AddListener(() =>
            {
                Answer((index + 1).ToString(CultureInfo.InvariantCulture));
                OpenNext();
            });
        }
    }

    private void Answer(string answer) => _data.Add(new(Widget.VariantQuestions[_currentQuestion - 1].Name, answer, _currentQuestion));

    private void OpenNext()
    {
        if (_currentQuestion >= Widget.VariantQuestions.Length) Widget.OpenFinish();
        else Widget.OpenSlide(_currentQuestion++);
    }
}
