using Client.Screens;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The parts of <see cref="AutoCraftWindow"/>.</summary>
public sealed class AutoCraftPopUpWidget : Component
{
    public Button BuyButton = null!;

    /// <summary>In place of the former for whoever has too few strands.</summary>
    public Button ToMarketButton = null!;

    /// <summary>Explains what strands are.</summary>
    public Button HelpWalletButton = null!;

    /// <summary>Tells more of the thing.</summary>
    public Button HelpCardButton = null!;
    public Button CloseButton = null!;
    public TutorialButtonWidget Tutorial = null!;
    public WindowTooltipOrientationSettings TooltipOrientationSettings = null!;

    [Authored]
    private Text _name = null!;

    [Authored]
    private Image _photo = null!;

    [Authored]
    private Image _icon = null!;

    /// <summary>Behind them, by the name of a rank or a rarity.</summary>
    [Authored]
    private BaseStyleComponent _gradientStyle = null!;

    [Authored]
    private Text _walletShardName = null!;

    [Authored]
    private Text _actualDna = null!;

    /// <summary>1 for too few.</summary>
    [Authored]
    private BaseStyleComponent _actualDnaTextStyle = null!;

    [Authored]
    private Text _requiredDna = null!;

    [Authored]
    private Text _price = null!;

    [Authored]
    private Text _buyWords = null!;

    /// <summary>What the player has of what it takes.</summary>
    [Authored]
    private Slider _progress = null!;

    [Authored]
    private ExpGlareAnimation _progressGlare = null!;

    /// <param name="picture">Of what is offered.</param>
    /// <param name="isCreature">Otherwise the picture is a sign.</param>
    /// <param name="worth">The name of its rank or its rarity.</param>
    /// <param name="nameKey">What it is called.</param>
    public void SetPicture(Sprite? picture, bool isCreature, string worth, string? nameKey)
    {
        _gradientStyle.ApplyStyle(worth);
        (_photo.SceneObject.Active, _icon.SceneObject.Active) = (isCreature, !isCreature);
        (isCreature ? _photo : _icon).Sprite = picture;
        _name.Localize(nameKey);
        _buyWords.Localize(isCreature ? "slides.strands.grow.header" : "profile.strands.unlock");
    }

    /// <summary>Says in place of its name that there are strands enough for the shown creature.</summary>
    public void SetEnoughStrands(string? nameKey) => _name.Localize("profile.strands.enough", "@" + nameKey);

    /// <summary>Of the creature that is shown.</summary>
    public void SetPhoto(Texture photo) => _photo.Sprite = new Sprite(photo);

    /// <param name="tharnNameKey">Whose strands it takes.</param>
    public void SetPrice(string? tharnNameKey, PriceData price)
    {
        _walletShardName.Localize("gacha.tharn.dna.header", "@" + tharnNameKey);
        _actualDna.WriteAmount(price.Wallet);
        _actualDnaTextStyle.ApplyStyle(price.IsAffordable ? 0 : 1);
        _requiredDna.Value = "/ " + NumericFormatExtension.Format(price.Price);
        _price.WriteAmount(price.Price);
        var share = price.Price > 0 ? Math.Min((float)price.Wallet / price.Price, 1) : 1;
        if (_progress.Value != share) _progressGlare.Play(0, share);
        (BuyButton.SceneObject.Active, ToMarketButton.SceneObject.Active) = (price.IsAffordable, !price.IsAffordable);
    }
}
