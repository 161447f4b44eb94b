namespace Engine;

/// <summary>A mistake in a content file, with the place where a person finds it.</summary>
public sealed record ContentProblem(string File, int Line, string Object, string Field, string Message)
{
    /// <summary>For the author alone: the content can be played.</summary>
    public bool IsWarning { get; init; }

    public override string ToString()
    {
        var place = Line > 0 ? $"{File}({Line})" : File;
        if (Object.Length > 0) place += $": {Object}";
        if (Field.Length > 0) place += $": {Field}";
        return $"{place}: {(IsWarning ? "warning: " : "")}{Message}";
    }
}

/// <summary>Content could not be used as it is written. Holds every mistake that was found, not only the first.</summary>
public sealed class ContentException(IReadOnlyList<ContentProblem> problems)
    : Exception(string.Join(Environment.NewLine, problems))
{
    public IReadOnlyList<ContentProblem> Problems { get; } = problems;
}
