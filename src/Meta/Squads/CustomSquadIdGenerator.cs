using System.Text.RegularExpressions;
using Nexarch.Domain.Model.Squads;
using Nexarch.Matchmaking.Model.Squads;

namespace Tharn.Meta;

/// <summary>Makes ids of squads that players can read out and type: letters, then digits.</summary>
public sealed partial class CustomSquadIdGenerator(int length) : ISquadIdGenerator
{
    private const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    private const string Numbers = "0123456789";
    private const int LettersLengthDefault = 3;

    private readonly int _lengthLetters = length > LettersLengthDefault ? LettersLengthDefault : length / 2;

    /// <summary>Whether a typed text can be an id; the usual length counts, whatever the catalog says.</summary>
    public static bool IsValid(string? squadId) => !string.IsNullOrEmpty(squadId) && Pattern().IsMatch(squadId);

    /// <summary>The id within an invitation, as ids are written; null where there is none. A whole one wins: halves may be words.</summary>
    public static string? FindIn(string text) =>
        Word().Matches(text).MinBy(static id => id.Length)?.Value is { } id ? (id[..3] + id[^3..]).ToUpperInvariant() : null;

    public SquadId Generate() => new(string.Create(length, _lengthLetters, (id, letters) =>
    {
        for (var i = 0; i < id.Length; i++)
        {
            var alphabet = i < letters ? Letters : Numbers;
            id[i] = alphabet[Random.Shared.Next(alphabet.Length)];
        }
    }));

    [GeneratedRegex(@"^[A-Z]{3}[0-9]{3}\z")]
    private static partial Regex Pattern();

    [GeneratedRegex(@"\b[A-Za-z]{3}\s*[0-9]{3}\b")]
    private static partial Regex Word();
}
