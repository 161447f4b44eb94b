namespace Nexarch.Common.Validation;

/// <summary>Where a check failed; only its text and its equality matter.</summary>
public interface IErrorLocation;

/// <summary>A place named by a free text, such as a catalog section.</summary>
public sealed class CustomErrorLocation(string? location) : IErrorLocation
{
    private readonly string? _location = location;

    public override string? ToString() => _location;
}

/// <summary>The place of errors that name none.</summary>
public sealed class UnknownErrorLocation : IErrorLocation
{
    public static readonly UnknownErrorLocation Instance = new();

    private UnknownErrorLocation()
    {
    }

    public override string ToString() => "(none)";
}

/// <summary>One failed check: which property, what is wrong with it, and where it stands.</summary>
public sealed class ValidationError
{
    public static readonly ValidationError[] EmptyArray = [];

    public ValidationError(string propertyName, string errorMessage)
        : this(propertyName, errorMessage, UnknownErrorLocation.Instance)
    {
    }

    public ValidationError(string propertyName, string errorMessage, IErrorLocation? location)
    {
        PropertyName = Ensure.NotBlank(propertyName, nameof(propertyName));
        ErrorMessage = Ensure.NotBlank(errorMessage, nameof(errorMessage));
        Location = location ?? UnknownErrorLocation.Instance;
    }

    public string PropertyName { get; }

    public string ErrorMessage { get; }

    public IErrorLocation Location { get; }

    public override bool Equals(object? obj) =>
        obj is ValidationError other
        && PropertyName == other.PropertyName
        && ErrorMessage == other.ErrorMessage
        && Location.Equals(other.Location);

    public override int GetHashCode() => HashCode.Combine(PropertyName, ErrorMessage, Location);

    public override string ToString() => $"{ErrorMessage} (prop={PropertyName},location={Location})";
}
