namespace Tharn.Meta;

/// <summary>For parsers that collect their errors by hand; the list comes into being with the first error.</summary>
public static class ValidationErrors
{
    public static void AddError(ref List<ValidationError>? errors, string propertyName, string errorMessage, IErrorLocation location) =>
        (errors ??= []).Add(new ValidationError(propertyName, errorMessage, location));

    public static void AddErrors(ref List<ValidationError>? errors, IEnumerable<ValidationError> otherErrors) =>
        (errors ??= []).AddRange(otherErrors);
}
