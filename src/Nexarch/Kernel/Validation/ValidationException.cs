using System.Text;

namespace Nexarch.Common.Validation;

/// <summary>Somebody read the value of a failed result; the text lists every error.</summary>
public class ValidationException(string message, IEnumerable<ValidationError> errors) : NexarchException(message)
{
    public IReadOnlyCollection<ValidationError> Errors { get; } = errors.ToList();

    public override string ToString()
    {
        var text = new StringBuilder().AppendLine(Message);
        foreach (var error in Errors) text.Append("- ").Append(error).AppendLine();

        return text.ToString();
    }
}
