using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Counts the spins of a gacha anew when its time is over, and those of all when the catalog says so.</summary>
internal sealed class ResetGachaSpinsHook : TharnHandlerBase, IBeforeCommandExecuteHook
{
    public void Execute()
    {
        var gacha = Player.Gacha;
        foreach (var line in gacha.Lines) line.ResetIfOutdated(Now);

        if (Catalog.GachaConfig.ResetGachaAt.TryGetValue(out var resetAt)
            && resetAt.HasCome(Now)
            && !(gacha.ResetAt.TryGetValue(out var last) && resetAt < last))
        {
            gacha.Reset(Now);
        }
    }
}
