namespace Tharn.Meta;

/// <summary>The lines of the gacha as one player has them.</summary>
public sealed class PlayerGacha(ITharnCatalog catalog, ProfileUnion profile, InventoryUnion inventory, VideoAdGlobal videoAdGlobal)
{
    private static readonly BundlePath ResetAtAttr = "gacha/reset_at";

    public IReadOnlyCollection<GachaLine> Lines { get; } =
        [.. catalog.GachaConfig.Lines.Select(line => GachaLine.Create(profile, inventory, line, videoAdGlobal)).Flat()];

    /// <summary>When the counts of spins fell last.</summary>
    public Option<DateTimeOffset> ResetAt => profile.Attributes.GetOptional(ResetAtAttr).Map(time => time.AsDateTime());

    public GachaLine Line(GachaLineKind kind) =>
        Lines.FirstOrDefault(line => line.Kind == kind) ?? throw new TharnException($"Gacha line '{kind}' not found.");

    /// <summary>Lowers all counts of spins as the catalog says.</summary>
    public void Reset(DateTimeOffset now)
    {
        foreach (var line in Lines) line.ResetTotalSpinsTo(catalog.GachaConfig.GetResetSpinsTo(line.TotalSpinsCount));

        profile.Attributes.Set(ResetAtAttr, now);
    }
}
