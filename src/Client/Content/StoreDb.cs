using Engine;
using Tharn.Meta;

namespace Client.Content;

/// <summary>Looks up how the store shows what the catalog sells; null where nothing is authored for an id.</summary>
public interface IStoreDb
{
    /// <summary>Letter case does not count.</summary>
    BankProductSettings? GetBankProductSettings(string productId);

    /// <summary>Letter case does not count.</summary>
    BankGachaKeysSettings? GetBankGachaKeysSettings(string productId);

    GemChestSettings? GetGemChestSettings(string productId);

    OfferSettings? GetOfferSettings(string offerId);
}

public sealed class ScriptableStoreDb(StoreDb db) : IStoreDb
{
    public BankProductSettings? GetBankProductSettings(string productId) => Find(db.BankProducts, productId);

    public BankGachaKeysSettings? GetBankGachaKeysSettings(string productId) => Find(db.BankGachaKeys, productId);

    public GemChestSettings? GetGemChestSettings(string productId) => Array.Find(db.GemChests, chest => chest.GemChestId == productId);

    public OfferSettings? GetOfferSettings(string offerId) => Array.Find(db.Offers, offer => offer.OfferDbId == offerId);

    private static T? Find<T>(T[] products, string id) where T : BankProductSettings =>
        Array.Find(products, product => product.BankDbId.Equals(id, StringComparison.CurrentCultureIgnoreCase));
}

public sealed class StoreDb : Asset
{
    public BankProductSettings[] BankProducts = [];
    public BankGachaKeysSettings[] BankGachaKeys = [];
    public GemChestSettings[] GemChests = [];
    public OfferSettings[] Offers = [];
}

/// <summary>A pack of currency that is sold for real money.</summary>
public class BankProductSettings
{
    public string BankDbId = "";
    [Names(Named.Text)] public string LocalizationKey = "";
    public Sprite? MainIcon;
}

public sealed class BankGachaKeysSettings : BankProductSettings
{
    public Rarity Rarity;
}

public sealed class GemChestSettings
{
    public string GemChestId = "";
    [Names(Named.Text)] public string LocalizationKey = "";
}

public sealed class OfferSettings
{
    public string OfferDbId = "";

    [Names(Named.Text)] public string Header = "";
    [Names(Named.Text)] public string SubHeader = "";

    /// <summary>What the picture shows: a creature, or the sign of what is sold.</summary>
    public Sprite? Picture;

    /// <summary>The picture is a sign and no photo.</summary>
    public bool IsSign;

    /// <summary>For signs, which are white.</summary>
    public Color PictureColor = Color.White;

    /// <summary>The picture of a place, shown behind the other one.</summary>
    public Sprite? Ground;
}
