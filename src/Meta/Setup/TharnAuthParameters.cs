namespace Tharn.Meta;

/// <summary>What a client tells and learns when it signs in.</summary>
public static class TharnAuthParameters
{
    public static readonly BundlePath Name = "name";
    public static readonly BundlePath Platform = "platform";

    /// <summary>Set on the transaction that made the player's profile.</summary>
    public static readonly BundlePath ProfileCreatedTransactionAttr = "profile_created";
}
