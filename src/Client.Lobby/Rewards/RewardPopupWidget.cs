using System.Numerics;
using Client.Screens;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The parts of <see cref="RewardPopup"/>, and how they come and go.</summary>
public sealed class RewardPopupWidget : UiAnimation
{
    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _sequenceRewards = new();
    private readonly SequenceSlot _tapLoopSequence = new();

    /// <summary>What the rewards are for.</summary>
    public Text Event = null!;
    public Text Header = null!;
    public Button CloseButton = null!;

    [Authored]
    private Text _tapToClose = null!;

    [Authored]
    private Image _buttonGlow = null!;

    /// <summary>Darkens what lies behind the cards, from their first moment to the last: the empty stage is bright.</summary>
    [Authored]
    private SceneObject _veil = null!;

    /// <summary>Leaves the middle free for a creature.</summary>
    [Authored]
    private SceneObject _edges = null!;

    [Authored]
    private Image _vignette = null!;

    [Authored]
    private Transform _screenDeco = null!;

    /// <summary>Seconds from one card to the next.</summary>
    [Authored]
    private float _interval = 0.1f;

    [Authored]
    private CanvasGroup _rewards = null!;

    [Authored]
    private Transform _rewardsAnchor = null!;

    [Authored]
    private ScrollView _scrollRect = null!;

    [Authored]
    private WindowTooltipOrientationSettings _tooltipOrientationSettings = null!;

    private bool _isClosing;

    public Transform RewardsAnchor => _rewardsAnchor;

    public ScrollView Scroll => _scrollRect;

    public WindowTooltipOrientationSettings TooltipOrientationSettings => _tooltipOrientationSettings;

    /// <summary>The closing movement has ended.</summary>
    public bool IsClosed { get; set; }

    /// <summary>What the cards tell. A press beside it closes it and still counts, so that nobody needs one more to go on.</summary>
    public ICommonTooltipPopup? Tooltips { get; set; }

    /// <summary>The creature stands alone for a while before it is named.</summary>
    public void OpenTharn()
    {
        _isClosing = false;
        _rewards.Alpha = 0;
        (_veil.Active, _edges.Active) = (false, true);
        Open(1.7f, 2.1f);
    }

    /// <param name="needOpen">Else the cards take a creature's place.</param>
    public void ShowRewards(IReadOnlyList<RewardItemAnimation?> cards, bool needOpen)
    {
        _isClosing = false;
        (_veil.Active, _edges.Active) = (true, false);
        if (needOpen) Open(0.1f, 0.5f);
        _rewards.Alpha = 0;
        foreach (var card in cards)
        {
            if (card is not null) card.SceneObject.Active = false;
        }

        var sequence = Restart(_sequenceRewards);
        if (needOpen)
        {
            sequence.Wait(0.1f).Call(() => Play(cards)).Alpha(_rewards, 1, 0.2f);
            return;
        }

        HidePrompt();
        sequence.Wait(0.3f).Alpha(_rewards, 1, 0.2f).Call(() =>
        {
            Restart(_sequenceRewards).Wait(0.5f).Call(() => ShowPrompt(0.5f));
            Play(cards);
        });
    }

    /// <summary>Whoever presses again does not hold it up.</summary>
    public void Close()
    {
        if (_isClosing) return;
        _isClosing = true;
        CloseButton.Interactable = false;
        _tapLoopSequence.Kill();
        Restart(_sequenceRewards).Wait(0.1f).Alpha(_rewards, 0, 0.2f);
        Restart(_sequence)
            .Alpha(_tapToClose, 0, 0.1f)
            .Alpha(_buttonGlow, 0, 0.1f).With.Alpha(_vignette, 0, 0.2f).With.Alpha(Event, 0, 0.1f).With.Alpha(Header, 0, 0.1f)
            .At(0.5f).Call(() => IsClosed = true);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        KeyStep.Add(SceneObject, ReadKeys);
    }

    protected override void OnEnabled() => Runtime.Pointers.Pressed += CloseTooltip;

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Runtime.Pointers.Pressed -= CloseTooltip;
    }

    /// <summary>After a battle the mouse rests in the middle, where a click asks a card. A key goes on, as in the results.</summary>
    private void ReadKeys()
    {
        if (!Runtime.Input.WasPressed(Key.Space) && !Runtime.Input.WasPressed(Key.Enter)) return;
        Tooltips?.Hide();
        CloseButton.Press();
    }

    private void CloseTooltip(Vector2 press)
    {
        var isBeside = Runtime.Pointers.HitTest(press)?.SceneObject.GetComponentInParent<ItemTooltipBase>() is null;
        if (isBeside && Tooltips is { IsShown: true }) Tooltips.Hide();
    }

    private void Open(float titleAt, float promptAfter)
    {
        Header.Transform.LocalScale = Vector3.Zero;
        Event.Alpha = _vignette.Alpha = 0;
        _screenDeco.LocalScale = new Vector3(0, 1, 0);
        HidePrompt();
        ShowPrompt(promptAfter);
        Restart(_sequence)
            .Wait(0.1f)
            .Scale(_screenDeco, 1, 0.2f).Ease(EaseKind.OutQuad).With.Alpha(_vignette, 0.5f, 0.2f)
            .At(titleAt).Scale(Header.Transform, 1, 0.2f).Ease(EaseKind.OutBack)
            .With.Alpha(Header, 0.9f, 0.2f).With.Alpha(Event, 0.9f, 0.2f);
    }

    private void HidePrompt()
    {
        _tapLoopSequence.Kill();
        CloseButton.Interactable = false;
        _tapToClose.Alpha = _buttonGlow.Alpha = 0;
    }

    /// <summary>From the end of it on a click closes the popup.</summary>
    private void ShowPrompt(float delay) =>
        Restart(_tapLoopSequence).Wait(delay).Alpha(_tapToClose, 0.75f, 0.2f).With.Alpha(_buttonGlow, 1, 0.3f).Call(() =>
        {
            CloseButton.Interactable = true;
            Restart(_tapLoopSequence).Alpha(_tapToClose, 0.3f, 1).Loop(yoyo: true);
        });

    private void Play(IReadOnlyList<RewardItemAnimation?> cards)
    {
        for (var index = 0; index < cards.Count; index++) cards[index]?.Show(index * _interval);
    }
}
