namespace Tharn.Sim.Metrics;

/// <summary>Counters that the simulation fills during the tick and the battle analytics read after it.</summary>
public sealed class AnalyticsMetrics
{
    /// <summary>Every life of a creature adds records of its abilities; a long match has about so many.</summary>
    private const int AbilityStock = 512;

    private Pool<AbilityMetrics>? _abilityRecords;
    private Pool<PlayerMetrics>? _playerRecords;

    public readonly Dictionary<uint, PlayerMetrics> Players = [];
    public readonly Dictionary<uint, TowerMetrics> Towers = [];
    public readonly Dictionary<uint, AbilityMetrics> Abilities = [];

    public PlayerMetrics? GetPlayerMetrics(uint entityId) => Players.GetValueOrDefault(entityId);
    public TowerMetrics? GetTowerMetrics(uint entityId) => Towers.GetValueOrDefault(entityId);
    public AbilityMetrics? GetAbilityMetrics(uint entityId) => Abilities.GetValueOrDefault(entityId);

    /// <summary>For a state that is cleared and filled again and again, as those that a client predicts are.</summary>
    public void StockPlayers(int count)
    {
        Players.EnsureCapacity(count);
        _playerRecords = new Pool<PlayerMetrics>(count);
    }

    public PlayerMetrics InsertPlayerMetrics(uint entityId) =>
        GetPlayerMetrics(entityId) ?? (Players[entityId] = _playerRecords?.Get() ?? new PlayerMetrics());

    public TowerMetrics InsertTowerMetrics(uint entityId) => GetTowerMetrics(entityId) ?? (Towers[entityId] = new TowerMetrics());

    public AbilityMetrics InsertAbilityMetrics(uint entityId)
    {
        if (Abilities.TryGetValue(entityId, out var record)) return record;
        Abilities.EnsureCapacity(AbilityStock);
        return Abilities[entityId] = (_abilityRecords ??= new Pool<AbilityMetrics>(AbilityStock)).Get();
    }

    /// <summary>Forgets the players; towers and abilities stay.</summary>
    public void Clear()
    {
        if (_playerRecords is not null)
        {
            foreach (var (_, record) in Players)
            {
                record.Reset();
                _playerRecords.Release(record);
            }
        }

        Players.Clear();
    }
}

public abstract class MetricsBase
{
    public abstract void Reset();
}

/// <summary>Counters of one player's current creature.</summary>
public sealed class PlayerMetrics : MetricsBase
{
    public int TharnSelectEnterTick;
    public int TharnSelectExitTick;
    public float TharnTokenPriceOnSpawn;
    public float TokensOnTharnSpawn;
    public float TokensOnJoin;

    /// <summary>Database id of the creature; -1 while none lives.</summary>
    public int TharnType;
    public float TokensOnSpawn;
    public float TokensOnPrevTharnDeath;
    public float CharityTokensOnDeath;
    public int StartHealth;
    public int Kills;
    public readonly Dictionary<uint, uint> KilledTharnCountById = new(16);
    public int Assists;
    public int TowerDestroyed;
    public int CapturedTowers;
    public float DamageToTowers;
    public float DamageToPlayers;
    public float DamageOverTime;
    public float DamageTaken;
    public float DamageWithWeapon;
    public float DamageToSmall;
    public float DamageToMedium;
    public float DamageToLarge;
    public float ReceivedEnvironmentalDamage;
    public int ProjectilesFired;
    public int ProjectilesHit;
    public int TicksOnSpawn;

    /// <summary>The creatures that could have been chosen.</summary>
    public readonly List<string?> AvailableTharns = new(8);

    public PlayerMetrics() => Reset();

    public string AvailableTharnsOnSpawn => string.Join('|', AvailableTharns);

    public override void Reset()
    {
        TharnSelectEnterTick = TharnSelectExitTick = StartHealth = Kills = Assists = TowerDestroyed = CapturedTowers = 0;
        TharnTokenPriceOnSpawn = TokensOnTharnSpawn = TokensOnJoin = TokensOnSpawn = TokensOnPrevTharnDeath = CharityTokensOnDeath = 0;
        DamageToTowers = DamageToPlayers = DamageOverTime = DamageTaken = DamageWithWeapon = 0;
        DamageToSmall = DamageToMedium = DamageToLarge = ReceivedEnvironmentalDamage = 0;
        ProjectilesFired = ProjectilesHit = TicksOnSpawn = 0;
        TharnType = -1;
        AvailableTharns.Clear();
        KilledTharnCountById.Clear();
    }
}

/// <summary>Counters of one capture tower. Team 0 is the match's first team.</summary>
public sealed class TowerMetrics : MetricsBase
{
    public int Team0CaptureCount;
    public int Team1CaptureCount;
    public int Team0CaptureDurationTicks;
    public int Team1CaptureDurationTicks;

    /// <summary>0, 1, or -1 while nobody owns the tower.</summary>
    public int OwnerTeamIndex;

    public TowerMetrics() => Reset();

    public override void Reset()
    {
        Team0CaptureCount = Team1CaptureCount = Team0CaptureDurationTicks = Team1CaptureDurationTicks = 0;
        OwnerTeamIndex = -1;
    }
}

/// <summary>Counters of one ability of one creature.</summary>
public sealed class AbilityMetrics : MetricsBase
{
    public uint AvatarId;
    public int DbId;
    public int UseCount;
    public int ReadyTicks;
    public int DurationTicks;
    public int Targets;
    public float Damage;
    public float Heal;
    public int CoolDownTicks;

    public override void Reset()
    {
        AvatarId = 0;
        DbId = UseCount = ReadyTicks = DurationTicks = Targets = CoolDownTicks = 0;
        Damage = Heal = 0;
    }
}
