using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Lights up once when its object is shown, and hides it again.</summary>
public sealed class FlashAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();
    private Graphic _graphic = null!;
    private float _alpha;

    protected override void OnCreated()
    {
        _graphic = GetComponent<Graphic>()!;
        _alpha = _graphic.Alpha;
    }

    protected override void OnEnabled()
    {
        _graphic.Alpha = 0;
        Restart(_sequence).Alpha(_graphic, _alpha, 0.2f).Wait(0.3f).Alpha(_graphic, 0, 1.2f)
            .Call(this, static self => self.SceneObject.Active = false);
    }
}
