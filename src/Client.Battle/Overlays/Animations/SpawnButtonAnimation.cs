using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Shows with a punch that the button can be pressed now.</summary>
public sealed class SpawnButtonAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _buttonRect = null!;

    [Authored]
    private Button _button = null!;

    public void EnableButton()
    {
        _button.Interactable = true;
        Restart(_sequence).PunchScale(_buttonRect, new Vector3(0.3f, 0.3f, 0), 0.2f, 5);
    }
}
