namespace Tharn.Meta;

/// <summary>Says whether a player may be called so, and makes an allowed name of any text.</summary>
public sealed class PlayerNameValidator(IReadOnlyList<PlayerNameValidator.Range> validCharRanges)
{
    public const int MaxLength = 21;
    public const int MinLength = 3;

    /// <summary>Stands for a character that was refused.</summary>
    public const char InvalidToken = '\0';

    private static readonly char[] TrimCharacters = ['.', ' '];

    public bool IsValid(string name) =>
        IsLengthValid(name) && !name.Where((character, index) => IsRefused(name, index, character)).Any();

    public bool IsLengthValid(string name) =>
        name.Length is >= MinLength and <= MaxLength && name.Trim(TrimCharacters).Length == name.Length;

    /// <summary>For an input field: the character that is typed at a place, or <see cref="InvalidToken"/>.</summary>
    public char ValidateChar(string name, int index, char character) =>
        index > MaxLength || IsRefused(name, index, character) ? InvalidToken : character;

    public string MakeValid(string name)
    {
        // Two dots may meet where something between them was refused.
        var valid = name.Aggregate("", (valid, character) => IsRefused(valid, valid.Length, character) ? valid : valid + character)
            .Trim(TrimCharacters);
        valid = valid.Length > MaxLength ? valid[..MaxLength].TrimEnd(TrimCharacters) : valid;
        return valid.Length < MinLength ? "Tharn" + valid : valid;
    }

    private bool IsRefused(string name, int index, char character) =>
        (index > 0 && character == '.' && name[index - 1] == '.') || !validCharRanges.Any(range => range.Contains(character));

    /// <summary>Characters from one to another, both included.</summary>
    public readonly record struct Range(char From, char To)
    {
        public Range(char character)
            : this(character, character)
        {
        }

        public bool Contains(char character) => From <= character && character <= To;
    }
}
