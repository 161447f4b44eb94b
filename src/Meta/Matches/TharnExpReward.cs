namespace Tharn.Meta;

/// <summary>The experience that a match brought one creature.</summary>
/// <param name="After">What it has now towards its next level.</param>
/// <param name="PremiumAmount">What came on top for a player with premium.</param>
public sealed record TharnExpReward(int TharnId, int SlotNumber, int After, int Amount, int PremiumAmount)
{
    public int Before => After - Amount - PremiumAmount;
}
