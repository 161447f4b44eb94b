using System.Collections;
using System.Diagnostics;
using System.Globalization;
using Engine;
using Tharn.Content;

namespace Client.Tools;

/// <summary>Many of one armour's model, without anybody in it. Loading it counts too.</summary>
public sealed class ArmorBenchmark : BenchmarkCore
{
    [Authored]
    private ArmorDb _armorSettings = new();

    [Authored]
    private int _tharnCount = BenchmarkDefaults.TharnCount;

    public override IEnumerable<string> ContentOptions => _armorSettings.Armors.Select(armor => $"{armor.Id:00}:{armor.DbName}");

    public override void SetDefaultSettings()
    {
        base.SetDefaultSettings();
        _tharnCount = BenchmarkDefaults.TharnCount;
    }

    protected override void AddControls(DElement column)
    {
        base.AddControls(column);
        column.Slider("Tharn Count", _tharnCount, 1, 100, 10, value => _tharnCount = (int)value).SnapValue(10);
    }

    protected override IEnumerator RunSingle(string label)
    {
        var watch = Stopwatch.StartNew();
        var id = int.Parse(label.Split(':')[0], CultureInfo.InvariantCulture);
        var look = _armorSettings.Armors.Find(armor => armor.Id == id)?.RenderSettings
            ?? throw new InvalidDataException($"There is no armour {label}.");
        var group = new SceneObject("Armors", Stage.Transform);
        for (var count = 0; count < _tharnCount; count++)
        {
            var model = BenchmarkService.Resources.GetAsset<Model>(look.CommonFbx, Stage)
                ?? throw new InvalidDataException($"{label} has no model.");
            var shown = ModelInstance.Create(model, label, group.Transform);
            shown.Transform.Position = PickPlace(20);
            if (look.CommonMaterial.Length > 0 && BenchmarkService.Resources.GetAsset<Material>(look.CommonMaterial, Stage) is { } material)
                shown.Renderers[0].SharedMaterial = material;
        }

        yield return Measure(watch, byWatch: false, null, frames =>
            BenchmarkService.PushResult(new BenchmarkResult(Name, label, frames / watch.Elapsed.TotalSeconds, frames)));
        group.DestroyNow();
    }
}
