using Nexarch.Domain.Model.Players;

namespace Tharn.Meta;

/// <summary>How strong a drop team is: slot by slot, and as a whole.</summary>
public sealed record DropTeamVector(double[] SlotGearScore, double GearScore)
{
    /// <param name="tharnGearScores">In the order of the slots; what is beyond the last slot does not count.</param>
    public static DropTeamVector Create(ITharnCatalog catalog, double[] tharnGearScores)
    {
        var scores = new double[DropTeam.MaxSlotsCount];
        Array.Copy(tharnGearScores, scores, Math.Min(scores.Length, tharnGearScores.Length));
        return FromSlots(catalog, scores);
    }

    public static DropTeamVector Create(ITharnCatalog catalog, DropTeam dropTeam) => FromSlots(
        catalog,
        [
            .. Enumerable.Range(1, DropTeam.MaxSlotsCount)
                .Select(number => dropTeam.GetInstalledTharn(number) is { } tharn ? TharnGearScore.From(tharn).Calculate() : 0),
        ]);

    public static DropTeamVector Create(ITharnCatalog catalog, PlayerSnapshot player) => Create(
        catalog,
        new DropTeam(
            new TharnInventory(catalog, player.Experiments.GetExperimentGroup, new InventoryUnion(catalog.Raw, player.Inventory)),
            catalog));

    internal static DropTeamVector FromSlots(ITharnCatalog catalog, double[] scores) =>
        new(scores, Math.Sqrt(scores.Select((score, position) => catalog.GearScore.SlotK(position + 1) * score * score).Sum()));
}
