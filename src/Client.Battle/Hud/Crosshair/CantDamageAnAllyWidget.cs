using System.Numerics;
using Engine;

namespace Client.Battle;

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
