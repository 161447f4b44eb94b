using Client.Kit;
using Client.Texts;
using Engine;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The daily gift: free, for a video, or not there yet.</summary>
public sealed class RegularGiftWidget : Component
{
    private RegularGiftKind? _kind;

    [Authored]
    private Text _hardAmountText = null!;

    /// <summary>Only for a gift that is the same each day.</summary>
    [Authored]
    private SceneObject _amount = null!;

    [Authored]
    private SceneObject _notification = null!;

    /// <summary>Draws the eye to a gift that is there.</summary>
    [Authored]
    private SceneObject _glare = null!;

    public PriceButton Collect = null!;

    public void Initialize(int amount)
    {
        _amount.Active = amount > 0;
        _hardAmountText.WriteAmount(amount);
        _kind = null;
    }

    /// <summary>Call it in each frame.</summary>
    public void UpdateView(RegularGiftKind kind, TimeSpan timeToOpen)
    {
        if (kind == RegularGiftKind.Unavailable) Collect.ShowTimer(timeToOpen);
        if (kind == _kind) return;
        _kind = kind;
        _notification.Active = _glare.Active = kind != RegularGiftKind.Unavailable;
        if (kind == RegularGiftKind.Free) Collect.ShowFree("store.collect");
        else if (kind == RegularGiftKind.VideoAd) Collect.ShowVideo();
    }
}
