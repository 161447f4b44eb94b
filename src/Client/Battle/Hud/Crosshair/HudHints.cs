using System.Numerics;
using Client.Texts;
using Engine;

namespace Client.Battle.Hud;

/// <summary>Blinks once for each request while the connection is bad.</summary>
public sealed class BadConnectionWidget : Component
{
    private readonly SequenceSlot _tween = new();

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    /// <summary>Does nothing while it blinks.</summary>
    public void Play()
    {
        if (_tween.IsPlaying) return;
        _canvasGroup.Alpha = 0;
        _tween.Restart().Alpha(_canvasGroup, 1, 0.5f).Loop(2, true);
    }

    protected override void OnCreated() => _canvasGroup.Alpha = 0;
}

/// <summary>Says once in a battle that friends can't be hurt, and is gone after that.</summary>
public sealed class CantDamageAnAllyWidget : Component
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _icon = null!;

    [Authored]
    private RectTransform _text = null!;

    public void Play()
    {
        SceneObject.Active = true;
        _icon.LocalScale = _text.LocalScale = Vector3.Zero;
        _sequence.Restart()
            .Scale(_icon, 1.1f, 0.2f).With.Scale(_text, 1.1f, 0.2f)
            .Scale(_icon, 1, 0.05f).With.Scale(_text, 1, 0.05f)
            .Wait(2)
            .Scale(_icon, 0, 0.2f).With.Scale(_text, 0, 0.2f)
            .Hide(SceneObject);
    }
}

/// <summary>How far it is to what the player aims at.</summary>
public sealed class DistanceWidget : Component
{
    [Authored]
    private Text _text = null!;

    [Authored]
    private DistanceAnimation _distanceAnimation = null!;

    private LocalizedText _words = null!;

    public void SetDistance(float distance) => _words.SetNumber(LocalizationKeys.BattleHudDistance, (int)MathF.Ceiling(distance));

    public void SetDefault() => _distanceAnimation.SetDefault();

    public void SetActive() => _distanceAnimation.SetActive();

    public void Hide() => _distanceAnimation.Hide();

    protected override void OnCreated() => _words = _text.Localized();
}

/// <summary>Fades the distance between its looks. Asking for the look that it has does nothing.</summary>
public sealed class DistanceAnimation : Component
{
    private const float Fade = 0.15f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image? _layout = null;

    [Authored]
    private Text _text = null!;

    private bool? _active;

    public void SetActive()
    {
        if (_active == true) return;
        _active = true;
        Play(1, 1);
    }

    public void SetDefault()
    {
        if (_active == false) return;
        _active = false;
        Play(0.35f, 0.5f);
    }

    public void Hide()
    {
        _active = null;
        Play(0, 0);
    }

    private void Play(float layout, float text)
    {
        var sequence = _sequence.Restart().Alpha(_text, text, Fade);
        if (_layout is not null) sequence.With.Alpha(_layout, layout, Fade);
    }
}
