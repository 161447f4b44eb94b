using System.Numerics;
using Client.Kit;
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The lobby's chest. Battles fill its marks, then it waits to be opened, and after the last one there is a countdown.</summary>
public sealed class BattleChestWidget : UiAnimation
{
    private const int Appearing = 0;
    private const int Locked = 1;
    private const int InProgress = 2;
    private const int Ready = 3;

    private const float ReadyScale = 1.16f;

    private readonly SequenceSlot _sequence = new();

    public Button CollectButton = null!;
    public BattleChestProgressWidget BattleChestProgress = null!;

    /// <summary>Until the next row of chests.</summary>
    public TimerWidget Timer = null!;

    /// <summary>Says that the chest can be opened.</summary>
    [Authored]
    private Text _textCollect = null!;

    /// <summary>By the league in which the chest was earned.</summary>
    [Authored]
    private BaseStyleComponent _iconStyle = null!;

    /// <summary>The chest's step.</summary>
    [Authored]
    private Text _number = null!;

    [Authored]
    private NotificationDot _chestsCount = null!;

    [Authored]
    private StateStyleComponent _look = null!;

    /// <summary>Flashes as the chest becomes ready.</summary>
    [Authored]
    private SceneObject _glare = null!;

    [Authored]
    private SceneObject _idleGlare = null!;

    [Authored]
    private RectTransform _gift = null!;

    [Authored]
    private CanvasGroup _giftGroup = null!;

    [Authored]
    private CanvasGroup _battleProgress = null!;

    [Authored]
    private CanvasGroup _text = null!;

    [Authored]
    private Image _gradient = null!;

    [Authored]
    private Color _colorAvailable;

    [Authored]
    private Color _colorProgress;

    [Authored]
    private Color _colorLocked;

    [Authored]
    private Vector2 _collectAtRest = new(0, 117);

    [Authored]
    private Vector2 _collectWhenReady = new(0, 69);

    [Authored]
    private Vector2 _giftAtRest = new(0, 43.5f);

    [Authored]
    private Vector2 _giftWhenReady = new(0, 24);

    private BattleChestState _last;

    /// <param name="battleEnd">The player sees for the first time that it is ready.</param>
    public void SetGiftState(BattleChestState state, bool battleEnd)
    {
        var last = _last;
        _last = state;
        switch (state)
        {
            case BattleChestState.BattleProgress when last == BattleChestState.Available:
                Change(InProgress, _colorProgress, 1);
                break;
            case BattleChestState.Locked when last != BattleChestState.None:
                Change(Locked, _colorLocked, 0.5f);
                break;
            case BattleChestState.Available when battleEnd:
                BecomeReady();
                break;
            case BattleChestState.Available when last == BattleChestState.Available:
                NextIsReady();
                break;
            default:
                Settle();
                break;
        }
    }

    public void SetKind(int league, int step)
    {
        _iconStyle.ApplyStyle(league);
        _number.Value = SlotNumber.ToRoman(step);
    }

    /// <summary>How many wait to be opened.</summary>
    public void SetChestsCount(int count) => _chestsCount.Show(count);

    private void Settle()
    {
        switch (_last)
        {
            case BattleChestState.BattleProgress:
                Set(InProgress, _colorProgress, 1);
                break;
            case BattleChestState.Locked:
                Set(Locked, _colorLocked, 0.5f);
                break;
            case BattleChestState.Available:
                _sequence.Kill();
                PlaceReady();
                (_text.Alpha, _giftGroup.Alpha, _gradient.Color) = (1, 1, _colorAvailable);
                Rest();
                break;
        }
    }

    private void BecomeReady()
    {
        _look.ApplyStyle(Appearing);
        (_glare.Active, _giftGroup.Alpha, _text.Alpha, _idleGlare.Active) = (true, 1, 1, false);
        (_textCollect.Rect!.AnchoredPosition, _textCollect.Transform.LocalScale) = (_collectAtRest, new Vector3(0.8f));
        Restart(_sequence)
            .Position(_textCollect.Rect, _collectWhenReady, 0.4f).With.Color(_gradient, _colorAvailable, 0.1f)
            .With.Alpha(_battleProgress, 0, 0.1f).With.Scale(_textCollect.Transform, 1, 0.4f)
            .With.Position(_gift, _giftWhenReady, 0.2f).With.Scale(_gift, ReadyScale, 0.2f)
            .At(0.4f).Call(this, static self => self.Rest());
    }

    /// <summary>One of several was opened.</summary>
    private void NextIsReady()
    {
        _idleGlare.Active = false;
        PlaceReady();
        _text.Alpha = 1;
        FadeOut().Call(this, static self =>
            {
                self._glare.Active = true;
                self.Rest();
            })
            .At(0.5f).Color(_gradient, _colorAvailable, 0.3f).With.Alpha(_giftGroup, 1, 0.3f).With.Alpha(_text, 1, 0.3f);
    }

    private void Change(int look, Color color, float giftAlpha)
    {
        _idleGlare.Active = false;
        FadeOut().Call(() =>
            {
                _look.ApplyStyle(look);
                PlaceAtRest();
                _glare.Active = true;
            })
            .At(0.5f).Alpha(_giftGroup, giftAlpha, 0.3f).With.Color(_gradient, color, 0.3f).With.Alpha(_text, 1, 0.3f)
            .With.Alpha(_battleProgress, 1, 0.3f);
    }

    private Sequence FadeOut() => Restart(_sequence)
        .Alpha(_gradient, 0, 0.5f).With.Alpha(_giftGroup, 0, 0.5f).With.Alpha(_text, 0, 0.5f).With.Alpha(_battleProgress, 0, 0.5f);

    private void Set(int look, Color color, float giftAlpha)
    {
        _sequence.Kill();
        _idleGlare.Active = false;
        _look.ApplyStyle(look);
        PlaceAtRest();
        (_giftGroup.Alpha, _battleProgress.Alpha, _text.Alpha, _gradient.Color) = (giftAlpha, 1, 1, color);
    }

    private void Rest()
    {
        _look.ApplyStyle(Ready);
        _idleGlare.Active = true;
    }

    private void PlaceAtRest() => (_gift.AnchoredPosition, _gift.LocalScale) = (_giftAtRest, Vector3.One);

    private void PlaceReady()
    {
        (_textCollect.Rect!.AnchoredPosition, _textCollect.Transform.LocalScale) = (_collectWhenReady, Vector3.One);
        (_gift.AnchoredPosition, _gift.LocalScale) = (_giftWhenReady, new Vector3(ReadyScale));
    }
}
