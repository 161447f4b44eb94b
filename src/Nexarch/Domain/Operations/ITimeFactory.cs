namespace Nexarch.Infrastructure.Time;

/// <summary>The clock of code that runs outside an operation.</summary>
public interface ITimeFactory
{
    DateTime UtcNow { get; }
}

/// <summary>The system's clock.</summary>
public sealed class SystemTimeFactory : ITimeFactory
{
    public static readonly SystemTimeFactory Instance = new();

    private SystemTimeFactory()
    {
    }

    public DateTime UtcNow => DateTime.UtcNow;
}
