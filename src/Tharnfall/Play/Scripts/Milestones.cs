/*
 * Keeps a record of what a scripted player has gone through, read from the client's state and
 * screens. Each call of Watch compares the present with the little that is remembered from earlier
 * calls: the last screen, the last creature and the first balance. Note is the only place that
 * marks a milestone, and a mark is never taken back. Calls must come often enough to catch
 * short-lived screens.
 */
using Client.Battle;
using Client.Lobby;
using Engine;
using Tharn.Common.Logger;
using Tharn.Common.WorldState;

namespace Tharnfall.Play;

/// <summary>Something that a player goes through.</summary>
public enum Milestone
{
    SawLobby,
    CapturedTower,
    Died,
    SawKiller,
    EnteredAtTower,
    ChangedCreature,
    SawResult,

    /// <summary>The match has paid.</summary>
    Earned,
    CameHome,

    /// <summary>A creature has become better.</summary>
    Improved,
    FoughtAgain,
}

/// <summary>Watches the match and the screens, never the script: what it notes has really happened.</summary>
internal sealed class Milestones(PlayedClient client)
{
    private const float NearTower = 25;

    /// <summary>
    /// Indexed by the enum's value, so the milestones must stay numbered from 0 without gaps.
    /// </summary>
    private readonly bool[] _isReached = new bool[Enum.GetValues<Milestone>().Length];
    private BattleState? _cameFrom;
    /// <summary>
    /// The creature last seen in play, kept through a death so that another choice shows. 0 means
    /// none yet, and so a new match's first creature is no change.
    /// </summary>
    private uint _creature;
    private int? _firstMoney;

    public bool Has(Milestone milestone) => _isReached[(int)milestone];

    public void Watch()
    {
        var screen = client.Battle;
        // Cleared again after a fighting frame, so while the battle screen stays, only the first
        // such frame can count as an entry.
        if (screen != BattleState.Battle) _cameFrom = screen;
        if (client.Model is not { GameState.WorldState: var world, ClientId: var id })
        {
            _creature = 0;
        }
        else if (client.IsFighting)
        {
            var creature = world.Avatar[id]!.SelectedDropTeamMemberId;
            Note(Milestone.ChangedCreature, _creature != 0 && creature != _creature);
            Note(Milestone.CapturedTower, world.AvatarStatistic[id]!.CapturedTowers > 0);
            Note(Milestone.EnteredAtTower, _cameFrom == BattleState.SpawnPointSelect && IsAtTower(world, id));
            Note(Milestone.FoughtAgain, Has(Milestone.SawResult));
            (_creature, _cameFrom) = (creature, null);
        }

        WatchHome();
        Note(Milestone.Died, screen == BattleState.Death);
        if (screen == BattleState.Death && client.Screens.GetComponentInChildren<KillCamWidget>() is { } killCam)
            Note(Milestone.SawKiller, killCam.KillerBadge.ActiveInHierarchy && killCam.PlayerName.Value.Length > 0);
        // Noted last: FoughtAgain and CameHome, which build on it, can then come only in a later
        // call.
        Note(Milestone.SawResult,
            screen == BattleState.Result && client.Screens.GetComponentInChildren<PostCombatStatisticWidget>() is not null);
    }

    private void WatchHome()
    {
        // Until there is a snapshot, even the lobby counts as unseen.
        if (client.Meta.LatestPlayerSnapshot is not { } player) return;
        var isHome = client.Place is LobbyViewState;
        Note(Milestone.SawLobby, isHome);
        Note(Milestone.CameHome, isHome && Has(Milestone.SawResult));
        // Set once, at the first snapshot. From 500, a balance of 520 counts as earned, but
        // spending down to 400 and rising to 450 does not.
        _firstMoney ??= player.Wallet.Soft;
        Note(Milestone.Earned, player.Wallet.Soft > _firstMoney);
        Note(Milestone.Improved, player.DropTeam.FindAllInstalledTharn().Any(tharn => tharn.Level > 1));
    }

    /// <summary>
    /// Any tower will do, whoever holds it, and height is ignored.
    /// </summary>
    private static bool IsAtTower(TableSet world, uint id)
    {
        var own = world.CTransform[id]!.Position;
        foreach (var tower in world.CaptureTower.Ids)
        {
            if (Vectors.HorizontalDistanceSquared(world.CTransform[tower]!.Position, own) < NearTower * NearTower) return true;
        }

        return false;
    }

    private void Note(Milestone milestone, bool isReached)
    {
        // Only the first time is logged, so the line tells when the milestone was reached.
        if (!isReached || Has(milestone)) return;
        _isReached[(int)milestone] = true;
        Log.Info($"[Script]: {milestone} after {Runtime.Current.Clock.UnscaledTime:0.0} s");
    }
}
