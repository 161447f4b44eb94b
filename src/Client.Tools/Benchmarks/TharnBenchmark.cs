using System.Collections;
using System.Diagnostics;
using Client.Creatures;
using Client.Lobby;
using Client.Texts;
using Engine;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Tools;

/// <summary>A crowd of one kind of creature as it looks in battle, with its usual weapon.</summary>
public class TharnBenchmark : BenchmarkCore
{
    private readonly TharnResourcesBuilderFactory _tharnResourcesBuilderFactory = new();

    [Authored]
    protected GameDb _db = null!;

    /// <summary>What they do: names of <see cref="MoveLoop.Move"/>.</summary>
    [Authored]
    protected List<string> _animations = ["Idle", "Walk", "Run", "Death", "Fire"];

    [Authored]
    protected int _tharnCount = BenchmarkDefaults.TharnCount;

    [Authored]
    private bool _animate = true;

    /// <summary>The keys of their names.</summary>
    public override IEnumerable<string> ContentOptions => _db.Tharns.Select(tharn => tharn.UiSettings!.DisplayName);

    public override void SetDefaultSettings()
    {
        base.SetDefaultSettings();
        (_animate, _tharnCount) = (true, BenchmarkDefaults.TharnCount);
    }

    protected static string GetTharnName(string key) => key[(key.LastIndexOf('.') + 1)..];

    protected override string GetLabel(string option) => GetTharnName(option);

    protected override void AddControls(DElement column)
    {
        base.AddControls(column);
        column.Slider("Tharn Count", _tharnCount, 1, 100, value => _tharnCount = (int)value).SnapValue(10);
        AddAnimationControls(column);
    }

    protected virtual void AddAnimationControls(DElement column) => column.Toggle("Animate", _animate, isOn => _animate = isOn);

    protected override IEnumerator RunSingle(string key) =>
        RunCrowd(key, GetTharnName(key), () => _animate ? _animations[Runtime.Current.Random.Next(_animations.Count)] : null);

    /// <param name="pickAnimation">For each of them; null to leave it as it stands.</param>
    protected IEnumerator RunCrowd(string key, string label, Func<string?> pickAnimation)
    {
        if (_db.Tharns.Find(tharn => tharn.UiSettings!.DisplayName == key) is not { } settings)
        {
            Log.Error("Tharn db doesn't contain tharn with the name " + key);
            yield break;
        }

        if (BenchmarkService.Catalog.Tharns.FirstOrDefault(tharn => tharn.TharnDbId == settings.Id) is not { } blueprint) yield break;
        var group = new SceneObject("Tharns", Stage.Transform);
        var loads = Enumerable.Range(0, _tharnCount).Select(_ => Load(blueprint)).ToList();
        yield return Wait.Until(() => loads.TrueForAll(static load => load.AsyncResultType != AsyncResultType.InProgress));
        foreach (var load in loads) Show(load, group.Transform, pickAnimation());
        var watch = new Stopwatch();
        yield return Measure(watch, byWatch: false, null, frames =>
            BenchmarkService.PushResult(new BenchmarkResult(Name, label, frames / watch.Elapsed.TotalSeconds, frames)));
        group.DestroyNow();
    }

    private static void Show(TharnResourcesContainer resources, Transform parent, string? animation)
    {
        if (resources is not { AsyncResultType: AsyncResultType.Complete, Prefab.Result: { } template })
        {
            Log.Error("Async result error");
            return;
        }

        var shown = template.Instantiate(PickPlace(20), System.Numerics.Quaternion.Identity, parent);
        if (shown.GetComponent<TharnBody>() is { } body) resources.ApplyResources(body);
        if (animation is not null) shown.AddComponent<MoveLoop>().Shown = Enum.Parse<MoveLoop.Move>(animation);
    }

    private TharnResourcesContainer Load(TharnBlueprint blueprint)
    {
        var db = new ScriptableTharnDb(_db, new GemsDb());
        var (weapons, armors, id) = (blueprint.WeaponSlots, blueprint.ArmorSlots, blueprint.TharnDbId);
        return _tharnResourcesBuilderFactory.CreateTharnGameplayResourceBuilder(
            db.GetRender(id), db.FindArmorLook(armors.FindDefault((int)ArmorDetailType.Armor) ?? 0), db.GetWeaponSettings(id),
            db.FindDetailLook(weapons.FindDefault((int)WeaponDetailType.Scope) ?? 0),
            db.FindDetailLook(weapons.FindDefault((int)WeaponDetailType.Ammo) ?? 0),
            db.FindDetailLook(weapons.FindDefault((int)WeaponDetailType.Barrel) ?? 0)).GetResourcesAsync(Stage, BenchmarkService.Resources);
    }
}
