namespace Session.Preferences;

/// <summary>The squad that the player was in, to find back into it after a restart.</summary>
public interface ISquadData
{
    /// <summary>Null outside a squad.</summary>
    string? SquadId { get; set; }

    DateTimeOffset SquadIdSaveTime { get; set; }

    DateTimeOffset LastSquadCreateTime { get; set; }
}

/// <summary>The stored form of <see cref="ISquadData"/>.</summary>
public sealed class SquadData
{
    public string? SquadCode;
    public DateTimeOffset SquadIdSaveTime;
    public DateTimeOffset LastCreateSquadTime;
}

/// <inheritdoc cref="ISquadData"/>
public sealed class SquadDataWrapper(PlayerAccountData data, Action<PlayerAccountData> save)
    : RecordWrapper<PlayerAccountData>(data, save), ISquadData
{
    public string? SquadId { get => Data.SquadData.SquadCode; set => Set(out Data.SquadData.SquadCode, value); }

    public DateTimeOffset SquadIdSaveTime { get => Data.SquadData.SquadIdSaveTime; set => Set(out Data.SquadData.SquadIdSaveTime, value); }

    public DateTimeOffset LastSquadCreateTime
    {
        get => Data.SquadData.LastCreateSquadTime;
        set => Set(out Data.SquadData.LastCreateSquadTime, value);
    }
}
