namespace Tharn.Meta;

/// <summary>What an unlock strategy answers when it was asked to take its price.</summary>
public interface IUnlockResolution;

/// <summary>It may open: this was paid.</summary>
public sealed record UnlockResolution(IReadOnlyCollection<Resource> SpentResources) : IUnlockResolution;

/// <summary>Nothing was paid, and nothing opens on its account.</summary>
public sealed class KeepCurrentStateResolution : IUnlockResolution
{
    public static readonly KeepCurrentStateResolution Instance = new();

    private KeepCurrentStateResolution()
    {
    }
}
