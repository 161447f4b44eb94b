using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Experiments;

namespace Tharn.Content;

/// <summary>A currency; a grant above its limit is refused whole.</summary>
public sealed class AuthoredCurrency
{
    /// <summary>What a new player has.</summary>
    public int Initial;

    /// <summary>0 for none.</summary>
    public int Limit;

    public CurrencyType Type;
}

/// <summary>An experiment with its groups and their weights.</summary>
public sealed class AuthoredExperiment
{
    public Dictionary<ExperimentGroup, int> Groups = [];
    public bool NewPlayersOnly;

    /// <summary>Written as "31-12-2026" or "31-12-2026 18:00:00", in UTC; without one it runs always.</summary>
    public string Start = "";
    public string End = "";
}

/// <summary>A message for players who are away. Each text is written by language; "" is for all others.</summary>
public sealed class AuthoredMessage
{
    public string Icon = "";
    public Dictionary<string, string> Title = [];
    public Dictionary<string, string> Body = [];
    public AuthoredAttributes Attributes = new();
}

/// <summary>A news entry; a language may change some attributes.</summary>
public sealed class AuthoredNews
{
    public AuthoredAttributes Attributes = new();
    public Dictionary<string, AuthoredAttributes> Languages = [];
}
