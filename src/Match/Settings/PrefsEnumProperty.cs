/*
 * Keeps an enum as text under one preferences key and caches nothing, so each read parses the
 * stored text anew.
 */
using Engine;
using Tharn.Common.Logger;

namespace Tharn.Startup;

/// <summary>A choice that is kept by name in the stored preferences.</summary>
public sealed class PrefsEnumProperty<T>(string prefKey, T defaultValue)
    where T : struct, Enum
{
    public T Value
    {
        get
        {
            var preferences = Runtime.Current.Preferences;
            var text = preferences.GetString(prefKey, defaultValue.ToString());
            if (Enum.TryParse<T>(text, out var value)) return value;
            // The default replaces the text that did not parse, so the next read succeeds and does
            // not log the error again.
            preferences.SetString(prefKey, defaultValue.ToString());
            Log.Error($"in prefs was wrong value on key {prefKey}\"{text}\" is no {typeof(T).Name}.");
            return defaultValue;
        }

        set
        {
            Runtime.Current.Preferences.SetString(prefKey, value.ToString());
            Runtime.Current.Preferences.Flush();
        }
    }
}
