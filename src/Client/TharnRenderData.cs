namespace Client;

/// <summary>A creature and what it wears, by the records of the content database.</summary>
public readonly record struct TharnRenderData(
    int TharnDbId, int ArmorDbId, int BarrelDbId, int AmmoDbId, int ScopeDbId, int ImplantDbId, int ReactorDbId);
