using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Asks first whether the player likes the game, then for a rating in the store or for a message.</summary>
public sealed class RateUsPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<UniversalPopupWidget>(prefabsProvider, uiRootProvider, UniversalPopupWidget.Template, true), IRateUsPopup
{
    private readonly UIMessage _likeIt = new();
    private readonly UIMessage _dontLikeIt = new();
    private readonly UIMessage _rateUs = new();
    private readonly UIMessage _tellUs = new();
    private readonly UIMessage _tellUsNotNow = new();
    private readonly UIMessage _rateUsNotNow = new();
    private UIMessage? _first;
    private UIMessage? _second;

    public bool LikeIt => _likeIt.TryGet();

    public bool DontLikeIt => _dontLikeIt.TryGet();

    public bool RateUs => _rateUs.TryGet();

    public bool TellUs => _tellUs.TryGet();

    public bool TellUsNotNow => _tellUsNotNow.TryGet();

    public bool RateUsNotNow => _rateUsNotNow.TryGet();

    public void Show(bool skipFirstStep)
    {
        if (skipFirstStep) ShowRateUs();
        else Ask("rateus.like.header", null, ("rateus.like.no", _dontLikeIt), ("rateus.like.yes", _likeIt));
    }

    public void ShowRateUs() =>
        Ask("rateus.rate.header", "rateus.rate.text", ("rateus.later", _rateUsNotNow), ("rateus.rate.button", _rateUs));

    public void ShowTellUs() =>
        Ask("rateus.tell.header", "rateus.tell.text", ("rateus.later", _tellUsNotNow), ("rateus.tell.button", _tellUs));

    protected override void OnWidgetInstantiate()
    {
        Widget.FirstButton.Clicked.AddListener(() => _first!.Set());
        Widget.SecondButton.Clicked.AddListener(() => _second!.Set());
    }

    private void Ask(string header, string? text, (string Key, UIMessage Message) first, (string Key, UIMessage Message) second)
    {
        (_first, _second) = (first.Message, second.Message);
        Widget.InitializeBody(header, text);
        Widget.InitializeTwoButtons(first.Key, second.Key, PopupButtonColor.Blue, PopupButtonColor.Green);
        Show();
    }
}
