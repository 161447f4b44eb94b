/*
 * Lets a running match ask the backend for more players. Extend sends the teams and MmAttributes,
 * adds the answer to the line-up and connects the new bots itself. IsExtending stays set during
 * the request, so that a second one is refused.
 */
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Logger;
using Tharn.Server.Meta;
using Tharn.Sim;

namespace Tharn.Net;

public sealed partial class GameInstance
{
    private const string AgePath = "age";

    public bool IsExtending { get; private set; }

    public double LastExtensionTryTime { get; private set; }

    public IReadonlyBundle MmAttributes
    {
        get
        {
            var attributes = Attributes.ToDictionary();
            // Game time, not clock time: 600 ticks of 0.05 s give 30 s. An age that the attributes
            // already carry is kept.
            attributes.TryAdd(AgePath, TimeSpan.FromSeconds((double)CurrentGameState.Time / GameState.Hz));
            return new ReadonlyBundle(attributes, copyOnWrite: false);
        }
    }

    public async Task Extend(IGameMetaContext meta, double time)
    {
        if (IsDebug) return;
        if (IsExtending)
        {
            Log.Error("Instance is already extending! Wait for it!");
            return;
        }

        IsExtending = true;
        // Set before the request, so a failed try counts as well.
        LastExtensionTryTime = time;
        try
        {
            // A null answer is treated as no teams.
            foreach (var team in await meta.ExtendGame(Teams, MmAttributes, Id) ?? [])
            {
                Teams.Extend(team);
                foreach (var bot in team.Members.OfType<GameMemberBot>()) ClientManager.ConnectBot(bot.Id.Value, bot.Snapshot.Profile.Name);
            }
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
        finally
        {
            // Reset after a failure too; otherwise the match could never ask again.
            IsExtending = false;
        }
    }
}
