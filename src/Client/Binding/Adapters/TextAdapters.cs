using System.Globalization;
using Engine;

namespace ReactiveBindings;

public sealed class ToStringAdapter : PropertyAdapter<string>
{
    [Authored]
    private ValueBinding _binding = new();

    protected override string Evaluate() => _binding.Text;
}

/// <summary>Puts values into the places of a text: "{0} / {1}".</summary>
public sealed class StringFormatAdapter : PropertyAdapter<string>
{
    [Authored]
    private string _format = "";

    [Authored]
    private ValueBinding[] _arguments = [];

    protected override string Evaluate() =>
        string.Format(CultureInfo.CurrentCulture, _format, Array.ConvertAll(_arguments, static argument => argument.BoxedValue));
}
