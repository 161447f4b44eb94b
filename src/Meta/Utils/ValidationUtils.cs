/*
 * Turns raw catalog attributes into typed values. Problems in the data come back as failures that
 * carry the attribute's path and the location, and Strip is the way out that throws them. The
 * readers build on one another: a date range needs two required dates, and a required date is an
 * optional one whose absence is made a failure. What absence means differs from reader to reader:
 * a failure, a default or an empty option.
 */
using System.Globalization;
using System.Text;

namespace Tharn.Meta;

/// <summary>Reads what the framework's <see cref="Validate"/> doesn't know: dates, limits, lists of numbers.</summary>
public static class ValidationUtils
{
    /// <summary>
    /// The day stands before the month and the hours run from 00 to 23; parsing is exact, so
    /// leading zeros are required.
    /// </summary>
    public const string DateTimeFormat = "dd-MM-yyyy HH:mm:ss";

    private const string DateFormat = "dd-MM-yyyy";
    private const char ArrayValuesSeparator = ',';

    /// <summary>The value; a failure is thrown with all its errors, a line for each.</summary>
    public static T Strip<T>(this Validated<T> validated, string subject)
    {
        if (validated.IsSuccess) return validated.Value;

        var text = new StringBuilder().AppendLine($"Can't get {subject} value:");
        foreach (var error in validated.Errors) text.AppendLine($"- {error.PropertyName}: {error.ErrorMessage} ({error.Location})");

        throw new InvalidOperationException(text.ToString());
    }

    /// <summary>
    /// Uses the type's name as the subject, so a failed int reads "Can't get Int32 value:".
    /// </summary>
    public static T Strip<T>(this Validated<T> validated) => validated.Strip(typeof(T).Name);

    /// <summary>For a parser whose inputs had to be valid first.</summary>
    public static Validated<T> Flat<T>(this Validated<Validated<T>> validated) => validated.FlatMap(inner => inner);

    /// <summary>Reads each of them; what its reader throws is a mistake in the item.</summary>
    public static Validated<IReadOnlyList<T>> ReadItems<T>(this IEnumerable<ItemBlueprint> items, Func<ItemBlueprint, Validated<T>> read) =>
        items.ReadAll(item =>
        {
            try
            {
                return read(item);
            }
            catch (Exception error)
            {
                // An exception that Describe has no error for is reported with its own message
                // under "blueprint", so that one throwing item becomes a failure tied to that
                // item.
                return Validated.Fail<T>(
                    [AttributeErrors.Describe(error, item) ?? new ValidationError("blueprint", error.Message, item)]);
            }
        });

    /// <summary>
    /// Zero fails here, while NotNegative lets it pass.
    /// </summary>
    public static Validated<int> Positive(int value, string path, IErrorLocation location) =>
        value > 0 ? Validated<int>.Success(value) : Validated<int>.Fail(path, "Should greater then 0.", location);

    public static Validated<int> NotNegative(int value, string path, IErrorLocation location) =>
        value >= 0 ? Validated<int>.Success(value) : Validated<int>.Fail(path, "Should not be negative", location);

    /// <summary>
    /// Both bounds belong to the range: for 1..5, 5 passes and 6 fails. A failed read is returned
    /// before its value is compared, and msg goes only to that read, not to the range error.
    /// </summary>
    public static Validated<int> ShouldHasRangeIntAttr(ItemBlueprint blueprint, BundlePath path, int min, int max, string? msg = null)
    {
        var read = Validate.ShouldHasIntAttr(blueprint.Attributes, path, blueprint, msg);
        return read.IsFail || (read.Value >= min && read.Value <= max)
            ? read
            : Validated<int>.Fail(path.Value, $"'{path}' should be in range {min}..{max}", blueprint);
    }

    /// <summary>
    /// The default stands in for an absent attribute only; a failed read keeps its errors and isn't
    /// covered up by it.
    /// </summary>
    public static Validated<TimeSpan> ShouldHasTimeSpanAttr(
        IReadonlyBundle attributes, BundlePath path, IErrorLocation location, TimeSpan defaultValue)
    {
        var read = Validate.ShouldHasOptTimeSpanAttr(attributes, path, location);
        return read.IsFail ? Validated<TimeSpan>.Fail(read.Errors) : Validated<TimeSpan>.Success(read.Value.GetOrElse(defaultValue));
    }

    /// <summary>
    /// Without a default the attribute is required. Only the framework's own exception is turned
    /// into a failure here; others go on to the caller.
    /// </summary>
    public static Validated<TimeSpan> ShouldHasTimeSpanAttr(IReadonlyBundle attributes, BundlePath path, IErrorLocation location)
    {
        if (!attributes.GetOptional(path).TryGetValue(out var value))
            return Validated<TimeSpan>.Fail(path.Value, "Attribute not found", location);

        try
        {
            return Validated<TimeSpan>.Success(value.AsTimeSpanWithConversion());
        }
        catch (NexarchException)
        {
            return Validated<TimeSpan>.Fail(path.Value, "Value is not a time span.", location);
        }
    }

    /// <summary>Takes a date-time, or its text; texts are UTC.</summary>
    public static Validated<Option<DateTimeOffset>> ShouldHasDateTimeOptAttr(
        IReadonlyBundle attributes, BundlePath path, IErrorLocation location)
    {
        // Absence is a success with an empty option, so a failure means that something was there
        // and couldn't be read.
        if (!attributes.GetOptional(path).TryGetValue(out var value)) return Validated<Option<DateTimeOffset>>.Success(default);

        // The order of the text cases matters: the second takes only what fitted neither format. A
        // date without a time becomes midnight, and the zero offset makes it UTC whatever the
        // machine's time zone is.
        return value.AsObject() switch
        {
            DateTimeOffset time => Validated<Option<DateTimeOffset>>.Success(Option.Some(time)),
            string text when DateTime.TryParseExact(
                text, [DateTimeFormat, DateFormat], CultureInfo.InvariantCulture, DateTimeStyles.None, out var time) =>
                Validated<Option<DateTimeOffset>>.Success(Option.Some(new DateTimeOffset(time, TimeSpan.Zero))),
            string text => Validated<Option<DateTimeOffset>>.Fail(
                path.Value, $"Unexpected date time value format. Expected '{DateTimeFormat}' or '{DateFormat}', but '{text}' was found.",
                location),
            _ => Validated<Option<DateTimeOffset>>.Fail(path.Value, $"Expected date time value, but {value} was found.", location),
        };
    }

    public static Validated<Option<DateTimeOffset>> ShouldHasDateTimeOptAttr(ItemBlueprint blueprint, BundlePath path) =>
        ShouldHasDateTimeOptAttr(blueprint.Attributes, path, blueprint);

    /// <summary>
    /// Keeps a badly written date and a missing one apart: the first passes on the reader's errors,
    /// the second gets its own message.
    /// </summary>
    public static Validated<DateTimeOffset> ShouldHasDateTimeAttr(ItemBlueprint blueprint, BundlePath path)
    {
        var read = ShouldHasDateTimeOptAttr(blueprint, path);
        return read.IsFail ? Validated<DateTimeOffset>.Fail(read.Errors)
            : read.Value.TryGetValue(out var time) ? Validated<DateTimeOffset>.Success(time)
            : Validated<DateTimeOffset>.Fail(path.Value, $"{blueprint} should has attribute '{path}'.", blueprint);
    }

    /// <summary>
    /// Stops at the first date that fails, so a blueprint with two bad dates reports the start
    /// alone.
    /// </summary>
    public static Validated<DateRange> ShouldHasDateRangeAttrs(ItemBlueprint blueprint, BundlePath startAttr, BundlePath endAttr)
    {
        var start = ShouldHasDateTimeAttr(blueprint, startAttr);
        if (start.IsFail) return Validated<DateRange>.Fail(start.Errors);

        var end = ShouldHasDateTimeAttr(blueprint, endAttr);
        if (end.IsFail) return Validated<DateRange>.Fail(end.Errors);

        // Equal dates fail too, so a range always has some length. The error names both
        // attributes, since either may be the wrong one.
        return start.Value < end.Value
            ? Validated<DateRange>.Success(new DateRange(start.Value.UtcDateTime, end.Value.UtcDateTime))
            : Validated<DateRange>.Fail($"{startAttr}/{endAttr}", "The end date must be greater than the start date.", blueprint);
    }

    /// <summary>How often something may be looked at: never when absent, without a limit when negative.</summary>
    public static Validated<Option<int>> ShouldHasViewLimit(ItemBlueprint blueprint, string property)
    {
        // Absent becomes 0, 5 stays 5, and -1 is filtered out. An empty option therefore means no
        // limit, not a missing attribute.
        var read = Validate.ShouldHasOptIntAttr(blueprint, property);
        return read.IsFail ? read : Validated<Option<int>>.Success(Option.Some(read.Value.GetOrElse(0)).Filter(limit => limit >= 0));
    }

    /// <summary>Takes a text such as "1,2,3"; one number alone is written "5,".</summary>
    public static Validated<int[]> GetArrayOfInt(
        IReadonlyBundle bundle, BundlePath property, IErrorLocation errorLocation, int[] defaultValue)
    {
        // The default is handed back as the same array, so whoever changes the result changes the
        // default as well.
        if (!bundle.GetOptional(property).TryGetValue(out var value)) return Validated<int[]>.Success(defaultValue);

        if (value.AsObject() is not string text)
        {
            return Validated<int[]>.Fail(
                property.Value,
                $"Should be a string representation of array, but value of type '{value.UnderlyingType.Name}' were found. "
                + "For single value use ',' on the end of string.",
                errorLocation);
        }

        // An empty text counts as absent, but "," alone has no pieces and gives an empty array,
        // not the default.
        if (text.Length == 0) return Validated<int[]>.Success(defaultValue);

        var numbers = new List<int>();
        // Dropping empty pieces is what makes "5," one number; "1,,2" likewise gives 1 and 2.
        // Spaces around a number are accepted, and the first piece that isn't an int, or is too
        // large for one, fails the whole list.
        foreach (var piece in text.Split(ArrayValuesSeparator, StringSplitOptions.RemoveEmptyEntries))
        {
            if (!int.TryParse(piece, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number))
                return Validated<int[]>.Fail(property.Value, $"'{piece}' is not an integer value", errorLocation);

            numbers.Add(number);
        }

        return Validated<int[]>.Success([.. numbers]);
    }

    public static Validated<Option<T>> ShouldHasOptEnumAttr<T>(IReadonlyBundle bundle, BundlePath attr, IErrorLocation location)
        where T : struct, Enum
    {
        if (!bundle.GetStringOptional(attr).TryGetValue(out var text)) return Validated<Option<T>>.Success(default);

        // TryParse also takes a number such as "7" when no member has that value, so IsDefined has
        // to turn it away. A number that matches a member passes, and case is ignored.
        return Enum.TryParse<T>(text, ignoreCase: true, out var value) && Enum.IsDefined(value)
            ? Validated<Option<T>>.Success(Option.Some(value))
            : Validated<Option<T>>.Fail(attr.Value, $"Expected values: {string.Join(",", Enum.GetNames<T>())}", location);
    }
}
