namespace Nexarch.Common.Validation;

/// <summary>
/// The result of checking design data: a value, or every error that was found. Readers go on after a bad value, so that an author
/// sees all faults at once.
/// </summary>
public readonly struct Validated<T>
{
    private readonly T _value;
    private readonly ValidationError[]? _errors;

    private Validated(T value, ValidationError[]? errors)
    {
        _value = value;
        _errors = errors;
        IsSuccess = errors is null;
        IsFail = errors is not null;
    }

    public bool IsSuccess { get; }

    public bool IsFail { get; }

    public IReadOnlyCollection<ValidationError> Errors => _errors ?? ValidationError.EmptyArray;

    public T Value => IsFail
        ? throw new ValidationException("Can't get success validation result, because validation is failed.", Errors)
        : _value;

    public static Validated<T> Success(T value) => new(value, null);

    public static Validated<T> Fail(string propertyName, string errorMessage) =>
        Fail(propertyName, errorMessage, UnknownErrorLocation.Instance);

    public static Validated<T> Fail(string propertyName, string errorMessage, IErrorLocation location) =>
        Fail([new ValidationError(propertyName, errorMessage, location)]);

    /// <summary>Equal errors are kept once, where they came first.</summary>
    public static Validated<T> Fail(IReadOnlyCollection<ValidationError> errors)
    {
        Ensure.That(errors.Count > 0, "Failed validation result should contains at least 1 error.");
        return new Validated<T>(default!, errors.Distinct().ToArray());
    }
}
