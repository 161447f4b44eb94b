namespace Tharn.Meta;

/// <summary>Runs a parser that goes on after a bad value, and gives its result or every error that it met.</summary>
public static class Protected
{
    /// <summary>An exception counts only when no error was met: it is then an error itself, else a consequence of the errors.</summary>
    /// <param name="builder">Strips what it reads.</param>
    /// <param name="location">What is read, for exceptions.</param>
    public static Validated<T> Result<T>(Func<Protector, T> builder, IErrorLocation? location = null)
    {
        var protector = new Protector();
        try
        {
            var value = builder(protector);
            return protector.Errors.Count == 0 ? Validated<T>.Success(value) : Validated<T>.Fail(protector.Errors);
        }
        catch (Exception error)
        {
            return protector.Errors.Count > 0
                ? Validated<T>.Fail(protector.Errors)
                : Validated<T>.Fail([AttributeErrors.Describe(error, location)
                    ?? new ValidationError($"{typeof(T).Name}.ctor", $"{error.GetType().FullName}: {error.Message}", location)]);
        }
    }

    public sealed class Protector
    {
        public List<ValidationError> Errors { get; } = [];

        /// <summary>The value of a success; the type's default, with its errors kept, for a failure.</summary>
        public T Strip<T>(Validated<T> validated)
        {
            if (validated.IsSuccess) return validated.Value;

            Errors.AddRange(validated.Errors);
            return default!;
        }
    }
}
