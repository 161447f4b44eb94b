using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Sim;

namespace Tharn.Net.Gameplay;

/// <summary>
/// What the battle views show of a match: its players with their weapons and abilities, the towers, and the damage that the player has just
/// dealt. Update it once a frame and read it afterwards; whoever wants to know of a change compares with the frame before.
/// </summary>
public sealed class GameStateModel
{
    private const int InitialPlayerCount = 12;
    private const int MaxSlotCount = 3;

    private readonly ITutorialFlag? _killTowersWeakSpotFlag;
    private readonly ITutorialFlag? _neutralPointFlag;
    private int _lastServerTime;

    public GameStateModel(GameState gameState, ITutorialFlags? tutorial, uint clientId)
    {
        _killTowersWeakSpotFlag = tutorial?.GetFlag(TutorialFlagType.KillTowersWeakSpot);
        _neutralPointFlag = tutorial?.GetFlag(TutorialFlagType.NeutralPoint);
        ClientId = CurrentPlayerId = clientId;
        Update(gameState);
    }

    /// <summary>The avatar of the player at this machine.</summary>
    public uint ClientId { get; }

    public int ClientIndex { get; private set; }

    /// <summary>The player whom the camera follows.</summary>
    public uint CurrentPlayerId { get; private set; }

    public int CurrentPlayerIndex { get; private set; }

    public GameState GameState { get; private set; } = null!;

    /// <summary>In the order of the avatars.</summary>
    public StructList<PlayerModel> Players { get; } = new(InitialPlayerCount);

    /// <summary>One group for each player.</summary>
    public StructGroupList<AbilityModel> Abilities { get; } = new(InitialPlayerCount, MaxSlotCount);

    /// <summary>One group for each player.</summary>
    public StructGroupList<WeaponModel> Weapons { get; } = new(InitialPlayerCount, MaxSlotCount);

    /// <summary>What the player dealt since the last update, newest first. The rows are the state's own: good until the next.</summary>
    public List<Damage> NewOutgoingDamage { get; } = new(30);

    public List<TowerModel> Towers { get; } = new(8);

    public ref PlayerModel Client => ref Players[ClientIndex];

    public ref PlayerModel CurrentPlayer => ref Players[CurrentPlayerIndex];

    public void SetCurrentPlayer(int avatarIndex)
    {
        CurrentPlayerIndex = avatarIndex;
        CurrentPlayerId = Players[avatarIndex].AvatarId;
    }

    /// <summary>Changes nothing when there is no such avatar.</summary>
    public void SetCurrentPlayer(uint avatarId)
    {
        var index = GameState.WorldState.Avatar.FindIndex(avatarId);
        if (index < 0) return;
        CurrentPlayerId = avatarId;
        CurrentPlayerIndex = index;
    }

    public void Update(GameState gameState)
    {
        GameState = gameState;
        AddNewPlayers();
        UpdatePlayers();
        UpdateAbilities();
        UpdateWeapons();
        UpdatePlayerDamage();
        UpdateTowers();
        _lastServerTime = Math.Max(_lastServerTime, gameState.ServerTime);
    }

    private void AddNewPlayers()
    {
        var avatars = GameState.WorldState.Avatar;
        if (Players.Count == avatars.Count) return;
        Players.SetCount(avatars.Count);
        Abilities.SetCount(avatars.Count);
        Weapons.SetCount(avatars.Count);
        for (var i = 0; i < avatars.Count; i++) Players[i].Init(GameState, Abilities, Weapons, i, ClientId, avatars.IdAt(i));

        // Somebody with an older id can come later than others.
        ClientIndex = Math.Max(0, avatars.FindIndex(ClientId));
        CurrentPlayerIndex = Math.Max(0, avatars.FindIndex(CurrentPlayerId));
    }

    private void UpdatePlayers()
    {
        var world = GameState.WorldState;
        for (var i = 0; i < Players.Count; i++)
        {
            var (id, avatar) = world.Avatar.At(i);
            ref var player = ref Players[i];
            var transform = world.CTransform[id];
            var isSpawnFinished = transform is not null;
            transform ??= world.BlockedTransform[id];
            if (transform is null)
            {
                if (player.IsAlive) player.OnDeath(avatar);
                player.SpawnTick = avatar.LastSpawnTick;
                continue;
            }

            // Dead and back since the last frame.
            if (player.SpawnTick != avatar.LastSpawnTick) player.OnDeath(avatar);
            if (!player.IsAlive) player.OnPreSpawn(GameState, avatar);
            if (isSpawnFinished && !player.IsSpawnFinished) player.OnPostSpawn(GameState);
            else if (!isSpawnFinished && player.IsSpawnFinished) player.OnRollbackPostSpawn();
            player.Update(GameState, CurrentPlayerId, transform);
        }
    }

    private void UpdateAbilities()
    {
        var rows = GameState.WorldState.Ability;
        for (int group = 0, row = 0; group < Players.Count; group++)
        {
            var abilities = Abilities[group];
            for (var i = 0; i < abilities.Count; i++)
            {
                if (Next(rows, ref row, abilities[i].AbilityId) is { } ability) abilities[i].OnUpdate(ability);
            }
        }
    }

    private void UpdateWeapons()
    {
        var rows = GameState.WorldState.WeaponTransform;
        for (int group = 0, row = 0; group < Players.Count; group++)
        {
            var weapons = Weapons[group];
            for (var i = 0; i < weapons.Count; i++)
            {
                if (Next(rows, ref row, weapons[i].WeaponId) is { } transform) weapons[i].OnUpdate(transform);
            }
        }
    }

    /// <summary>The rows come in the order of the players, so the next one is nearly always the right one.</summary>
    private static T? Next<T>(Table<T> rows, ref int index, uint id)
        where T : class, IComponent, new()
    {
        if (index >= rows.Count || rows.IdAt(index) != id)
        {
            var found = rows.FindIndex(id);
            if (found < 0) return null;
            index = found;
        }

        return rows.CmpAt(index++);
    }

    private void UpdatePlayerDamage()
    {
        NewOutgoingDamage.Clear();
        if (GameState.WorldState.OutgoingDamageHistory[ClientId] is not { } damages) return;
        for (var i = damages.Count - 1; i >= 0 && damages.CmpAt(i).Tick > _lastServerTime; i--)
        {
            // What stands in for a lost state comes from the next one, and that knows later hits already.
            if (damages.CmpAt(i).Tick <= GameState.ServerTime) NewOutgoingDamage.Add(damages.CmpAt(i));
        }
    }

    private void UpdateTowers()
    {
        var world = GameState.WorldState;
        var towers = world.CaptureTower;
        if (towers.Count != Towers.Count)
        {
            Towers.Clear();
            var clientTeamId = world.TeamRef[ClientId]?.TeamId ?? 0;
            foreach (var (id, row) in towers)
            {
                var tower = new TowerModel();
                tower.Init(GameState, id, row, clientTeamId);
                Towers.Add(tower);
            }
        }

        var isNeutralPointShown = _neutralPointFlag is { IsShown: true };
        var isWeakSpotShown = _killTowersWeakSpotFlag is { IsShown: true };
        for (int i = 0, spot = 0; i < towers.Count; i++)
        {
            Towers[i].Update(GameState, towers.IdAt(i), towers.CmpAt(i), isNeutralPointShown);
            foreach (var weakSpot in Towers[i].WeakSpots)
            {
                if (spot < world.TowerWeakSpot.Count) weakSpot.Update(GameState, world.TowerWeakSpot.IdAt(spot++), isWeakSpotShown);
            }
        }
    }
}
