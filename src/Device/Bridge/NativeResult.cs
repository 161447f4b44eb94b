using System.Text.Json.Serialization;

namespace VX.NativeServices;

/// <summary>How a call that the device answers later has ended. Only an error with a text is one.</summary>
public record NativeResult
{
    public string? Error { get; init; }

    public bool Success { get; init; }

    [JsonIgnore]
    public virtual Exception? Exception => IsSuccessful() ? null : new InvalidOperationException(Error);

    public bool IsSuccessful() => Success || string.IsNullOrEmpty(Error);

    /// <summary>One handler for both ends. An answer without a record is none.</summary>
    public static Action<NativeResult?> FromActions(Action? onSuccess, Action<Exception>? onError) => result =>
    {
        if (result?.Exception is { } exception) onError?.Invoke(exception);
        else if (result is not null) onSuccess?.Invoke();
    };
}

/// <inheritdoc cref="NativeResult"/>
public record NativeResult<T> : NativeResult
{
    public T? Result { get; init; }

    public static Action<NativeResult<T>?> FromActions(Action<T?>? onSuccess, Action<Exception>? onError) => result =>
    {
        if (result?.Exception is { } exception) onError?.Invoke(exception);
        else if (result is not null) onSuccess?.Invoke(result.Result);
    };
}

/// <summary>With a number that says why.</summary>
public record NativeCodeResult<T> : NativeResult<T>
{
    public int Code { get; init; }

    [JsonIgnore]
    public override Exception? Exception => IsSuccessful() ? null : new NativeCodeException(Code, Error!);
}

/// <summary>The device refused, and says by number why.</summary>
public sealed class NativeCodeException(int code, string message) : Exception($"#{code}. {message}")
{
    public int Code => code;
}
