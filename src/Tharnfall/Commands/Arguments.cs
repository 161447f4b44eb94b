using System.Globalization;
using System.Numerics;
using Engine;
using Tharn.Common;

namespace Tharnfall.Commands;

/// <summary>
/// Options of the form <c>--name value</c> or <c>--flag</c>, and the plain words between them. A command takes what it
/// knows and then calls <see cref="End"/>, so that a misspelt option is an error and never silently ignored, and <c>--help</c> can tell
/// what there is without a list of its own.
/// </summary>
public sealed class Arguments
{
    private readonly List<string> _rest;
    private readonly OrderedDictionary<string, (string Form, string About)> _known = [];

    public Arguments(ReadOnlySpan<string> arguments)
    {
        _rest = [.. arguments];
        AsksForHelp = _rest.Remove("--help") | _rest.Remove("-h");
    }

    /// <summary>The command does nothing then but name its options: <see cref="End"/> throws.</summary>
    public bool AsksForHelp { get; }

    /// <summary>The options that the command has asked for, each with the form of its value.</summary>
    public IEnumerable<string> Known => _known.Select(static option => $"{option.Key} {option.Value.Form}".TrimEnd());

    /// <summary>The same with what each is for, below each other.</summary>
    public IEnumerable<string> Help => Known.Zip(_known.Values, static (option, known) => $"  {option,-28}{known.About}".TrimEnd());

    public bool Flag(string name, string about = "")
    {
        _known.TryAdd("--" + name, ("", about));
        return _rest.Remove("--" + name);
    }

    /// <param name="name">Without the two dashes.</param>
    /// <param name="form">What <c>--help</c> shows in the place of the value.</param>
    /// <param name="about">What <c>--help</c> says it is for, where the name does not.</param>
    public string? Text(string name, string form = "TEXT", string about = "")
    {
        _known.TryAdd("--" + name, (form, about));
        var at = _rest.IndexOf("--" + name);
        if (at < 0) return null;
        if (at + 1 >= _rest.Count) throw new UsageException($"--{name} needs a value.");
        var value = _rest[at + 1];
        _rest.RemoveRange(at, 2);
        return value;
    }

    public int Number(string name, int otherwise, int least = 0, int most = int.MaxValue, string about = "")
    {
        var text = Text(name, most == int.MaxValue ? "NUMBER" : $"{least}..{most}", about);
        if (text is null) return otherwise;
        if (!int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value) || value < least
            || value > most)
        {
            throw new UsageException($"--{name} takes a whole number from {least} to {most}, not \"{text}\".");
        }
        return value;
    }

    /// <summary>Before <see cref="WindowSize"/> takes it.</summary>
    public bool HasWindowSize => _rest.Contains("--width") || _rest.Contains("--height");

    public (int Width, int Height) WindowSize() => (Number("width", 1280, 320), Number("height", 720, 180));

    /// <summary>A place on the ground of a map.</summary>
    public Vector2? Place(string name, string about)
    {
        if (Text(name, "X,Z", about) is not { } text) return null;
        var numbers = Array.ConvertAll(text.Split(','), part =>
            float.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : float.NaN);
        return numbers is [var x, var z] && float.IsFinite(x + z)
            ? new Vector2(x, z)
            : throw new UsageException($"--{name} takes two numbers with a comma between them, not \"{text}\".");
    }

    public MatchMode? Mode() => Text("mode", "conquest|elimination") switch
    {
        null => null,
        "conquest" => MatchMode.Conquest,
        "elimination" => MatchMode.Elimination,
        var other => throw new UsageException($"--mode takes conquest or elimination, not \"{other}\"."),
    };

    /// <summary>Takes the next plain word, or null where none is left.</summary>
    public string? Word()
    {
        if (_rest.Count == 0 || _rest[0].StartsWith("--", StringComparison.Ordinal)) return null;
        var word = _rest[0];
        _rest.RemoveAt(0);
        return word;
    }

    /// <summary>Call after taking every known option: whatever is left over is a mistake.</summary>
    public void End()
    {
        if (AsksForHelp) throw new UsageException("--help");
        if (_rest.Count == 0) return;
        if (_known.ContainsKey(_rest[0])) throw new UsageException($"{_rest[0]} is given twice.");
        var guess = Spelling.Suggest(_rest[0], _known.Keys);
        throw new UsageException($"\"{_rest[0]}\" is not known here{(guess.Length > 0 ? guess : "; --help names all options.")}");
    }
}
