using Engine;

namespace Client.Battle;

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
