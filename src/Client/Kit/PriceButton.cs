using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using Nexarch.Domain.Model;

namespace Client.Kit;

/// <summary>A button that buys: it says what a thing costs, or why it can't be had now. Each of its states is one call.</summary>
public sealed class PriceButton : Component
{
    /// <summary>
    /// So long a question must stand before its answer counts: a double click is none. Measure it in scaled time, in which a frame that
    /// hangs is short: nobody reads meanwhile.
    /// </summary>
    public const float SecondsToRead = 0.5f;

    private const float SecondsToConfirm = 5;

    /// <summary>What statistics call a button that asks twice.</summary>
    private const string AskingName = "HardBuyButton";

    public UniversalButtonWidget Button = null!;

    /// <summary>Asks "Sure?" before it spends amber.</summary>
    public bool AsksTwice;

    /// <summary>The player wants it, and has been asked where that is needed.</summary>
    public AuthoredEvent Pressed = new();

    [Authored]
    private Text _label = null!;

    /// <summary>What it cost before, struck through.</summary>
    [Authored]
    private Text _before = null!;

    [Authored]
    private SpriteStyleComponent _sign = null!;

    [Authored]
    private ColorStyleComponent _signColor = null!;

    [Authored]
    private SceneObject _content = null!;

    /// <summary>Shown while an answer is awaited.</summary>
    [Authored]
    private SceneObject _waiting = null!;

    /// <summary>The second question, in words.</summary>
    [Authored]
    private SceneObject _sure = null!;

    /// <summary>What the price is for, where nothing around it says so.</summary>
    [Authored]
    private Text _verb = null!;

    /// <summary>Around the second question.</summary>
    [Authored]
    private SceneObject _frame = null!;

    private (Currency Currency, int Price)? _question;
    private double _confirmUntil;
    private bool _sellsAnother;
    private long _seconds = -1;
    private int _look;
    private string _name = "";

    /// <summary>What statistics call a press that asks nothing; null for the button's own name.</summary>
    private string? _meaning;

    public void ShowPrice(Currency currency, int price, bool canPay)
    {
        Show(canPay ? PopupButtonColor.Blue : PopupButtonColor.Short, currency.Name);
        _label.WriteAmount(price);
        if (!_sellsAnother && (!AsksTwice || currency.Name != "hard")) return;
        _meaning = canPay ? AskingName : AskingName + "|Locked";
        if (canPay) _question = (currency, price);
    }

    /// <summary>A price that is the one next step of its screen.</summary>
    /// <param name="verbKey">What the player gets done for it.</param>
    public void ShowStep(Currency currency, int price, bool canPay, string? verbKey = null)
    {
        ShowPrice(currency, price, canPay);
        if (!canPay) return;
        _verb.SceneObject.Active = verbKey is not null;
        if (verbKey is not null) _verb.Localize(verbKey);
        Button.SetLook(_look = (int)PopupButtonColor.Green);
        _signColor.ApplyStyle("night");
    }

    /// <param name="price">As the platform writes it.</param>
    /// <param name="look">Gold for the one thing of a screen.</param>
    public void ShowMoney(string price, string before = "", PopupButtonColor look = PopupButtonColor.Yellow)
    {
        Show(look);
        _label.Value = price;
        _before.SceneObject.Active = before.Length > 0;
        _before.Value = before;
    }

    public void ShowFree(string key = "common.free") => Show(PopupButtonColor.Green, "", key);

    /// <param name="isThere">Whoever presses it without a video wants to hear why.</param>
    public void ShowVideo(int seen, int needed, bool isThere)
    {
        Show(isThere ? PopupButtonColor.Blue : PopupButtonColor.Away, "video", "kit.count.of", seen, needed);
        if (!isThere) _signColor.ApplyStyle("off");
    }

    /// <summary>One video pays for it.</summary>
    public void ShowVideo() => Show(PopupButtonColor.Blue, "video", "common.free");

    /// <summary>Call it as often as you like.</summary>
    public void ShowTimer(TimeSpan left)
    {
        var seconds = (long)Math.Max(left.TotalSeconds, 0);
        if (seconds == _seconds) return;
        Show(PopupButtonColor.Short, "timer");
        SetUsable(false);
        _label.TimeSpanToTimer(TimeSpan.FromSeconds(seconds));
        _seconds = seconds;
    }

    /// <summary>Words in place of a price: bought, or what it takes.</summary>
    /// <param name="sign">"check", "lock" or none.</param>
    public void ShowNote(string sign, string key, params object?[] parameters)
    {
        Show(PopupButtonColor.Plain, sign, key, parameters);
        SetUsable(false);
    }

    /// <summary>The answer is under way.</summary>
    public void ShowWaiting()
    {
        Show(PopupButtonColor.Short);
        SetUsable(false);
        (_content.Active, _waiting.Active) = (false, true);
    }

    /// <summary>
    /// Something else is sold here than a moment ago, and a press that is on its way was not meant for it: so from now on it asks "Sure?"
    /// whatever it costs. Call it before the new price is shown.
    /// </summary>
    public void SellAnother() => _sellsAnother = true;

    protected override void OnCreated()
    {
        _name = Name;
        Button.Clicked.AddListener(Press);
    }

    protected override void OnUpdate()
    {
        if (_confirmUntil > 0 && Clock.Time > _confirmUntil && _question is var (currency, price)) ShowPrice(currency, price, true);
    }

    /// <summary>The look's colours are those of the state that it is chosen in.</summary>
    private void SetUsable(bool isUsable)
    {
        Button.Interactable = isUsable;
        Button.SetLook(_look);
    }

    private void Press()
    {
        var isConfirmed = _confirmUntil > 0 && Clock.Time > _confirmUntil - SecondsToConfirm + SecondsToRead;
        var asks = _question is not null && !isConfirmed;
        // Statistics read it after the click.
        Name = asks ? AskingName : _meaning ?? _name;
        if (asks && _question is var (currency, price))
        {
            Show(PopupButtonColor.Green, currency.Name);
            _label.WriteAmount(price);
            _signColor.ApplyStyle("night");
            (_question, _confirmUntil) = ((currency, price), Clock.Time + SecondsToConfirm);
            _frame.Active = _sure.Active = true;
            _meaning = AskingName + "|Confirm";
            return;
        }

        Pressed.Invoke();
    }

    private void Show(PopupButtonColor look, string sign = "", string? key = null, params object?[] parameters)
    {
        (_question, _confirmUntil, _seconds, _meaning) = (null, 0, -1, null);
        Button.Interactable = true;
        Button.SetLook(_look = (int)look);
        _content.Active = true;
        _waiting.Active = _frame.Active = _sure.Active = _verb.SceneObject.Active = _before.SceneObject.Active = false;
        _sign.SceneObject.Active = sign.Length > 0;
        if (sign.Length > 0)
        {
            _sign.ApplyStyle(sign);
            _signColor.ApplyStyle(sign);
        }

        // A price has no key: else a change of the language would write over it.
        if (key is null) _label.ShowNothing();
        else _label.Localize(key, parameters);
    }
}
