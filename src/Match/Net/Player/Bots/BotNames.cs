namespace Tharn.Net.Bots;

/// <summary>Names for bots that should look like people.</summary>
public static class BotNames
{
    public static readonly IReadOnlyList<string> All = (
        "Basalt,Bramble,Cinder,Clover,Cobble,Copper,Dapple,Drift,Ember,Fennel,Flint,Gravel,Hazel,Heather,Juniper,Kestrel,Larch,Lichen,"
        + "Marl,Moss,Nettle,Ochre,Pebble,Pine,Quartz,Ripple,Rowan,Rust,Saffron,Sedge,Shale,Slate,Sorrel,Spruce,Tansy,Thistle,Timber,"
        + "Tundra,Umber,Yarrow")
        .Split(',');

    public static string Get(int number) => All[(int)((uint)number % All.Count)];
}
