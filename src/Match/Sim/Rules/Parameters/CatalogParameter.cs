using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Logger;
using Tharn.Common.RuleBook;

namespace Tharn.Settings.Common;

/// <summary>
/// One number, flag or name that designers tune: its key in a catalog bundle and what counts without it, in designers' units. The parts of
/// a weapon create their parameters; a content file may change each of the four fields.
/// </summary>
public abstract class CatalogParameterBase<TDesignValue>(string bundleKey, TDesignValue defaultValue, bool isOptional)
{
    /// <summary>A parameter that is off leaves its row field alone.</summary>
    public bool IsEnabled = true;
    public string BundleKey = bundleKey;
    public TDesignValue DefaultValue = defaultValue;

    /// <summary>May be missing without an error line.</summary>
    public bool IsOptional = isOptional;

    public TDesignValue ResolveDesignValue(IReadonlyBundle? bundle)
    {
        if (bundle is null) return DefaultValue;
        if (bundle.GetOptional(BundleKey).TryGetValue(out var value))
        {
            if (TryParse(value, out var designValue)) return designValue;
            Log.Error($"Failed to parse '{BundleKey}': can't interpret {value} as {typeof(TDesignValue).Name}. "
                + $"Falling back to default value '{DefaultValue}'...");
        }
        else if (!IsOptional)
        {
            Log.Error($"Non-optional parameter {BundleKey} was not found in catalog! Falling back to default value '{DefaultValue}'...");
        }

        return DefaultValue;
    }

    protected abstract bool TryParse(BundleValue bundleValue, out TDesignValue designValue);
}

/// <summary>A parameter that knows how a rule-book row states its value.</summary>
public abstract class CatalogParameter<TDesignValue, TEcsValue>(string bundleKey, TDesignValue defaultValue, bool isOptional)
    : CatalogParameterBase<TDesignValue>(bundleKey, defaultValue, isOptional)
{
    /// <summary>Reads, converts and stores; false when the parameter is off.</summary>
    public bool ResolveValue(TableSet ruleBook, IReadonlyBundle? bundle, ref TEcsValue result)
    {
        if (!IsEnabled) return false;
        result = Convert(ResolveDesignValue(bundle), ruleBook);
        return true;
    }

    protected abstract TEcsValue Convert(TDesignValue designValue, TableSet ruleBook);
}
