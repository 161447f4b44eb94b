using System.Collections;
using System.Globalization;
using System.Text;

namespace VX.NativeServices;

/// <summary>Writes properties as the service reads them: in plain ASCII, and by its text whatever is no plain value.</summary>
public static class TallyoJson
{
    private const string Escaped = "\"\\\b\f\n\r\t";
    private const string Escapes = "\"\\bfnrt";

    public static string Write(IReadOnlyDictionary<string, object?> properties)
    {
        var text = new StringBuilder();
        AppendObject(text, properties.Select(one => (one.Key, one.Value)));
        return text.ToString();
    }

    private static void Append(StringBuilder text, object? value)
    {
        switch (value)
        {
            case null:
                text.Append("null");
                break;
            case bool flag:
                text.Append(flag ? "true" : "false");
                break;
            case sbyte or byte or short or ushort or int or uint or long or ulong:
                text.Append(CultureInfo.InvariantCulture, $"{value}");
                break;
            case float number:
                // There is no word for what is no number.
                text.Append(float.IsFinite(number) ? number.ToString("R", CultureInfo.InvariantCulture) : "null");
                break;
            case double or decimal:
                var exact = Convert.ToDouble(value, CultureInfo.InvariantCulture);
                text.Append(double.IsFinite(exact) ? exact.ToString("R", CultureInfo.InvariantCulture) : "null");
                break;
            case IDictionary inner:
                AppendObject(text, inner.Keys.Cast<object>().Select(key => (key.ToString() ?? "", inner[key])));
                break;
            case IEnumerable many and not string:
                AppendList(text, '[', many.Cast<object?>(), one => Append(text, one), ']');
                break;
            default:
                AppendQuoted(text, Convert.ToString(value, CultureInfo.InvariantCulture) ?? "");
                break;
        }
    }

    private static void AppendObject(StringBuilder text, IEnumerable<(string Key, object? Value)> members) =>
        AppendList(text, '{', members, one =>
        {
            AppendQuoted(text, one.Key);
            text.Append(':');
            Append(text, one.Value);
        }, '}');

    private static void AppendList<T>(StringBuilder text, char first, IEnumerable<T> members, Action<T> append, char last)
    {
        text.Append(first);
        foreach (var (index, one) in members.Index())
        {
            if (index > 0) text.Append(',');
            append(one);
        }

        text.Append(last);
    }

    private static void AppendQuoted(StringBuilder text, string words)
    {
        text.Append('"');
        foreach (var letter in words)
        {
            if (Escaped.IndexOf(letter) is >= 0 and var place) text.Append('\\').Append(Escapes[place]);
            else if (letter is >= ' ' and <= '~') text.Append(letter);
            else text.Append(CultureInfo.InvariantCulture, $"\\u{(int)letter:x4}");
        }

        text.Append('"');
    }
}
