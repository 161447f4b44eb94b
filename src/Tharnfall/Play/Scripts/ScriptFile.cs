using System.Text.Json;
using System.Text.Json.Serialization;
using Engine;
using Tharnfall.Commands;

namespace Tharnfall.Play;

/// <summary>What a scripted player does, as a file under content/scripts says it.</summary>
public sealed record ScriptFile
{
    private static readonly JsonSerializerOptions Layout = new()
    {
        PropertyNameCaseInsensitive = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new JsonStringEnumConverter() },
    };

    /// <summary>Done one after the other whenever the creature is in play, from the first one on in each match.</summary>
    public required ScriptStep[] Steps { get; init; }

    /// <summary>
    /// Begins at home, with the first start of the program, and lives there between the matches as any player does. Other scripts rehearse
    /// matches alone.
    /// </summary>
    public bool FromHome { get; init; }

    /// <summary>Plays the very first match, with its hints; anybody else has learnt it all.</summary>
    public bool Newcomer { get; init; }

    /// <summary>How long the player looks at each screen before going on.</summary>
    public float ReadsSeconds { get; init; } = 1;

    /// <summary>The game ends when the player has been through all of these, and fails when it ends before.</summary>
    public Milestone[] Until { get; init; } = [];

    /// <summary>How long that may take.</summary>
    public float WithinSeconds { get; init; } = float.PositiveInfinity;

    public static ScriptFile Load(string name)
    {
        if (ContentFiles.OpenAuthored().Read(Path.GetFileName(name).ToLowerInvariant() + ".json") is not { } file)
            throw new UsageException($"There is no script \"{name}\".");
        try
        {
            return JsonSerializer.Deserialize<ScriptFile>(file, Layout) is { Steps.Length: > 0 } script
                ? script
                : throw new UsageException($"The script \"{name}\" has no steps.");
        }
        catch (JsonException mistake)
        {
            throw new UsageException($"The script \"{name}\" can't be read: {mistake.Message}");
        }
    }
}

/// <summary>One line of a script, such as <c>{ "do": "fight", "tower": "A", "seconds": 20 }</c>.</summary>
/// <param name="Seconds">After these the step ends, done or not.</param>
public sealed record ScriptStep(ScriptAction Do, char Tower = 'A', Key Key = Key.None, float Seconds = float.PositiveInfinity);

public enum ScriptAction
{
    /// <summary>To the tower.</summary>
    Walk,

    /// <summary>Against whoever is seen near the tower.</summary>
    Fight,

    /// <summary>Stands at the nearest tower that nobody holds, until one is taken.</summary>
    Capture,

    /// <summary>Runs at the nearest enemy without a shot, until the creature is dead.</summary>
    Charge,

    /// <summary>Holds the key.</summary>
    Press,
}
