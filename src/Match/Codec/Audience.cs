namespace Common.Packer;

/// <summary>Who a message is for: one client, or everybody, from whom nothing is withheld.</summary>
public readonly record struct Audience(uint? ClientId)
{
    public bool Gets<TSet>(IPersonalizer<TSet>? personalizer, TSet tableSet, uint id, object row) =>
        personalizer is null || ClientId is not { } client || !personalizer.DontPack(tableSet, id, row, client);
}
