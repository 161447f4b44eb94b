/*
 * Turns enum members into lower-case texts with underscores, as Firebase names its events,
 * parameters and user properties. Each public Write takes the member's name by ToString and gives
 * it to the internal one, which lowers every capital and puts an underscore before it unless it
 * comes first. FirebaseAnalytics uses that internal one too, for its consent constants. The text
 * comes from the spelling alone, so renaming a member changes what is written.
 */
namespace VX.NativeServices;

/// <summary>The service has names of its own for what many games count. <see cref="Write(string)"/> gives the text of each.</summary>
public static class FirebaseNames
{
    public enum Event
    {
        AdImpression,
        AddPaymentInfo,
        AddToCart,
        AddToWishlist,
        AppOpen,
        BeginCheckout,
        EcommercePurchase,
        GenerateLead,
        JoinGroup,
        LevelUp,
        Login,
        PostScore,
        PresentOffer,
        PurchaseRefund,
        Search,
        SelectContent,
        Share,
        SignUp,
        SpendVirtualCurrency,
        TutorialBegin,
        TutorialComplete,
        UnlockAchievement,
        ViewItem,
        ViewItemList,
        ViewSearchResults,
        EarnVirtualCurrency,
    }

    /// <summary>
    /// Each capital starts a word, so AchievementId becomes achievement_id, while ID in capitals
    /// would end in i_d.
    /// </summary>
    public enum Param
    {
        AchievementId,
        AdFormat,
        AdPlatform,
        AdSource,
        AdUnitName,
        Character,
        TravelClass,
        ContentType,
        Currency,
        Coupon,
        StartDate,
        EndDate,
        ExtendSession,
        FlightNumber,
        GroupId,
        ItemCategory,
        ItemId,
        ItemLocationId,
        ItemName,
        Location,
        Level,
        LevelName,
        Method,
        SignUpMethod,
        NumberOfNights,
        NumberOfPassengers,
        NumberOfRooms,
        Destination,
        Origin,
        Price,
        Quantity,
        Score,
        Shipping,
        TransactionId,
        SearchTerm,
        Tax,
        Value,
        VirtualCurrencyName,
        Campaign,
        Source,
    }

    public enum UserProperty
    {
        SignUpMethod,
    }

    /// <summary>
    /// A number outside the enum comes out as its digits: (Event)99 gives 99.
    /// </summary>
    public static string Write(this Event name) => Write(name.ToString());

    public static string Write(this Param name) => Write(name.ToString());

    public static string Write(this UserProperty name) => Write(name.ToString());

    /// <summary>AddToCart becomes add_to_cart.</summary>
    internal static string Write(string name) =>
        string.Concat(name.Select((letter, index) =>
            char.IsUpper(letter) ? (index > 0 ? "_" : "") + char.ToLowerInvariant(letter) : letter.ToString()));
}
