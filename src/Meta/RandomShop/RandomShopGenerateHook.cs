using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>
/// Fills the random shop when a new period has begun. What it offers depends on the league, so without leagues it stays closed.
/// </summary>
internal sealed class RandomShopGenerateHook : TharnHandlerBase, IAfterCommandExecuteHook
{
    public void Execute()
    {
        if (Catalog.Leagues.Groups.Groups.Count > 0) Player.RandomShop.Generate(Now, Profile.League.Group.Id);
    }
}
