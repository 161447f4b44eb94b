using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;

namespace Tharn.Server.Meta;

/// <summary>
/// A match that the backend asked this server for. The backend's link prepares it on a worker thread, and the server takes it when it is
/// ready.
/// </summary>
public sealed class FullGameCreationRequest(string id)
{
    private volatile bool _ready;

    public string Id { get; } = id;

    /// <summary>The map's meta id.</summary>
    public string MapId { get; set; } = "";

    public IReadOnlyList<Team> Teams { get; set; } = [];

    /// <summary>What the matchmaking says of the match.</summary>
    public IReadonlyBundle Attributes { get; set; } = ReadonlyBundle.Empty;

    /// <summary>The line for the log when the server starts on it.</summary>
    public string CreationLog { get; set; } = "";

    /// <summary>Milliseconds.</summary>
    public int PrepareDuration { get; set; }

    /// <summary>The backend no longer wants it.</summary>
    public bool ToDelete { get; set; }

    /// <summary>Set it last: everything else can be read from then on.</summary>
    public bool Ready
    {
        get => _ready;
        set => _ready = value;
    }
}
