namespace Tharn.Meta;

/// <summary>Tells reward code whether premium acts.</summary>
public interface IPremium
{
    bool IsActive { get; }
}

/// <summary>A player's premium at one instant.</summary>
public sealed class Premium(TharnPremium tharnPremium, DateTimeOffset now) : IPremium
{
    public bool IsActive => tharnPremium.IsActing(now);
}

/// <summary>For those who can't have premium, such as bots.</summary>
public sealed class NoPremium : IPremium
{
    public static readonly NoPremium Instance = new();

    private NoPremium()
    {
    }

    public bool IsActive => false;
}
