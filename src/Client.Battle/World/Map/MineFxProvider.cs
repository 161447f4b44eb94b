using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Finds what a creature's mines and burning patches look like.</summary>
public interface IMineFxProvider
{
    /// <summary>Null for creatures whose mines nobody sees.</summary>
    ExplosiveMine? GetMine(int tharnDbId);

    /// <summary>-1 for none.</summary>
    int GetDamageZoneFx(int tharnDbId);
}

/// <summary>From the content's weapon effects.</summary>
public sealed class MineFxProvider(ITharnDb tharnDb, IResourceProvider resourceProvider, SceneObject referrer) : IMineFxProvider
{
    public ExplosiveMine? GetMine(int tharnDbId) => tharnDb.GetWeaponFx(tharnDbId) is { Mine: { Length: > 0 } name }
        ? resourceProvider.GetPrefabSync(name, referrer)?.GetComponent<ExplosiveMine>()
        : null;

    public int GetDamageZoneFx(int tharnDbId) => tharnDb.GetWeaponFx(tharnDbId)?.DamageZoneFx ?? -1;
}
