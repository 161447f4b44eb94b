/*
 * Stores a new language in the profile. The factory refuses blank text; the handler builds a
 * Locale and checks its length before it replaces the old one.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Takes another language.</summary>
public sealed record ChangeLocaleCommand(string Locale) : ICommand;

public static partial class Command
{
    public static ICommand ChangeLocale(string locale) =>
        new ChangeLocaleCommand(Ensure.NotBlank(locale, nameof(locale), "Locale can't be null or empty."));
}

internal sealed class ChangeLocaleCommandHandler : TharnCommandHandler<ChangeLocaleCommand>
{
    protected override void Execute(ChangeLocaleCommand command)
    {
        var locale = new Locale(command.Locale);
        // Measures the value that Locale holds, not the text in the command.
        Ensure.That(locale.Value.Length <= Locale.MaxLength, nameof(command), "Unknown language");
        Profile.Locale = Option.Some(locale);
    }
}
