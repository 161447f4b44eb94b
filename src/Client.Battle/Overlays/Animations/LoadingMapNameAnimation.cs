using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Lets the name of the map appear while it loads.</summary>
public sealed class LoadingMapNameAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Text _text = null!;

    /// <summary>Seconds before it appears.</summary>
    [Authored]
    private float _wait = 0;

    protected override void OnEnabled()
    {
        _text.Alpha = 0;
        Restart(_sequence).Wait(_wait).Alpha(_text, 1, 0.1f);
    }
}
