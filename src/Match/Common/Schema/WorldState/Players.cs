namespace Tharn.Common.WorldState;

/// <summary>Who plays: name, account and level of a connected player, on the avatar's entity.</summary>
[Add(nameof(AccountId), nameof(Name), nameof(DeviceId))]
public sealed partial class Client
{
    [Once] public string? AccountId;
    [Once(9)] public int AccountLevel;
    [Once(9)] public int AccountMaxLevel;
    public string? DeviceId;
    public bool IsBotControl;
    public bool IsBotOwner;
    [Once] public string? LeagueGroupId;
    [Once] public string? Name;
    public int Rating;
}

/// <summary>A player who has a team and is not in the match yet.</summary>
public sealed partial class ConnectingClient
{
    [Live] public uint TeamId;
}

/// <summary>A player in the match, with or without a creature.</summary>
public sealed partial class Avatar
{
    public int BodyIndex = -1;
    public int DeltaTimeWithClient;
    [Live] public bool TharnInited;
    public int GameJoinTick;
    public int GameLeaveTick = -1;

    /// <summary>When the player left on purpose, and did not just lose the line; -1 as long as he hasn't.</summary>
    public int GoodbyeTick = -1;
    public int LastInputTime;
    public uint LastSpawnPoint;
    [Live(16)] public int LastSpawnTick;
    [Live(11)] public uint SelectedDropTeamMemberId;
}

/// <summary>What changes every tick and concerns the player's own client alone.</summary>
[ChangeBits]
public sealed partial class AvatarVolatile
{
    public int ContestStartTick = -1;
    [Live] public bool ExtrapolatedInput;
    public int ExtrapolatedInputCount;
    public float InputLost = 1;
    public int LastDisclosureTick = -1;
    [Live(16)] public int PlayerSimulationTick;
    public int ReceivedInputCount;
    [Live(Ref)] public uint StandingAtPointId;
}

/// <summary>What the player pressed for this tick.</summary>
public sealed partial class Input
{
    public BitMask AbilityButtonPressedMask;
    public int ClientTick;
    public bool FireButtonPressed;
    public Vector3 LookPoint;
    public Vector2 MoveDirection;
}

/// <summary>The creature that the player wants to spawn this tick, and where.</summary>
public sealed partial class SpawnInput
{
    public uint SelectedTharnItemId;
    public uint SelectedSpawnPointId;
}

/// <summary>The player's creature is dead and may come back at the respawn tick.</summary>
public sealed partial class Dead
{
    [Live(Ref)] public uint KillerId;
    [Live(20, Scale = 1000, Offset = 300f)] public Vector3 Position;
    [Live(16)] public int RespawnTick;
}

/// <summary>The player has no life left; that the row is there says it all.</summary>
public sealed partial class Eliminated
{
    public int EliminationTick;
}

/// <summary>The lives of one creature of the player's team in the elimination mode; one item for each slot.</summary>
public sealed partial class LifeSpawnData
{
    [Live(4)] public int LifeCount;
    [Live(16)] public int NextSpawnTick;
}

/// <summary>What the player has to spend on spawns in the conquest mode.</summary>
public sealed partial class AvatarTokens
{
    [Live(16, Scale = 1)] public float TokenCount;
}

/// <summary>What the next spawn of one creature costs in the conquest mode; one item for each slot.</summary>
public sealed partial class TokenSpawnData
{
    [Live(16)] public int LastCombatLifeTimeTicks;
    [Live(16)] public int MinPriceTick;
    [Live(5)] public int SpawnCount;
}

/// <summary>The player's numbers for the score table.</summary>
[ChangeBits]
public sealed partial class AvatarStatistic
{
    [Live(8)] public uint Assist;
    [Live(8)] public uint CapturedTowers;
    [Live(8)] public uint CurrentKillStreak;
    [Live(8)] public uint Deaths;
    [Live(8)] public uint KilledByEnvironment;
    [Live(8)] public uint Kills;
    [Live(16)] public int KillStreakTimeOutTick;
    [Live(8)] public uint MaxKillStreak;
}

/// <summary>
/// The player's numbers that change with every hit. Clients only fill tables with them, and learn the damage once a second.
/// </summary>
[ChangeBits]
public sealed partial class AvatarStatisticVolatile
{
    public int BotTimeTicks;
    [Live(20, Scale = 1)] public float DamageToPlayers;
    public float DamageToPlayersExact;
    [Live(20, Scale = 1)] public float DamageToTowers;
    public float DamageToTowersExact;
    [Live(8)] public int TowersDestroyed;
}

/// <summary>A developer's switch: the creature runs five times as fast.</summary>
public sealed partial class CheatHaste;

/// <summary>A developer's jump to a spawn point, done in the next tick.</summary>
public sealed partial class CheatTeleport
{
    [Live] public int SpawnPointIndex;
}
