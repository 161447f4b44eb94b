using ReactiveBindings;

namespace Client.Lobby;

/// <summary>What the player's own screen shows and tells.</summary>
[PropertiesOf("playerprofile.prefab")]
public sealed class PlayerProfileProperties(IViewModel screen)
{
    public readonly IMutableProperty<string> Name = screen.GetString("player/name");
    public readonly IMutableProperty<string> SystemId = screen.GetString("player/system_id");
    public readonly IMutableProperty<string> RegTime = screen.GetString("player/reg_time");
    public readonly IEvent OpenRenamePopup = screen.GetEvent("event/open_rename_popup");
    public readonly IEvent HintShow = screen.GetEvent("event/hint_show");

    /// <summary>The way through the present level, from 0 to 1.</summary>
    public readonly IMutableProperty<float> Exp = screen.GetFloat("player/exp");
    public readonly IMutableProperty<int> CurrentLevelExp = screen.GetInteger("player/current_level_exp");
    public readonly IMutableProperty<int> NextLevelExp = screen.GetInteger("player/next_level_exp");
    public readonly IMutableProperty<int> Level = screen.GetInteger("player/level");
    public readonly IMutableProperty<int> MaxLevel = screen.GetInteger("player/max_level");

    public readonly IMutableProperty<int> LeagueNumber = screen.GetInteger("league/number");
    public readonly IMutableProperty<string> LeagueName = screen.GetString("league/name");
    public readonly IMutableProperty<int> LeagueRating = screen.GetInteger("league/rating");
    public readonly IEvent ToLeagues = screen.GetEvent("event/to_leagues");

    public readonly IMutableCollection Stats = screen.GetMutableCollection("stats");
    public readonly IMutableCollection Medals = screen.GetMutableCollection("medals");
    public readonly IMutableCollection TharnSlots = screen.GetMutableCollection("tharn_slots");
    public readonly IMutableCollection LevelRewards = screen.GetMutableCollection("level_rewards");

    public readonly IMutableProperty<bool> MessageOn = screen.GetBoolean("message/on");
    public readonly IMutableProperty<int> MessageStyle = screen.GetInteger("message/style");
    public readonly IEvent InDevelopmentMessage = screen.GetEvent("event/in_development_message_show");
    public readonly IEvent CurrentLevelMessage = screen.GetEvent("event/current_level_message");
    public readonly IEvent NextLevelMessage = screen.GetEvent("event/next_level_message");
}

[PropertiesOf("playerprofile.prefab", "stats")]
public sealed class PlayerStatProperties(IViewModel item)
{
    public readonly IMutableProperty<int> Value = item.GetInteger("value");
    public readonly IMutableProperty<bool> TooltipOn = item.GetBoolean("tooltip/on");
    public readonly IEvent ShowTooltip = item.GetEvent("event/show_tooltip");
}

[PropertiesOf("playerprofile.prefab", "medals")]
public sealed class PlayerMedalProperties(IViewModel item)
{
    public readonly IMutableProperty<int> Icon = item.GetInteger("medal/icon");
    public readonly IMutableProperty<string> Name = item.GetString("medal/name");
    public readonly IMutableProperty<int> Count = item.GetInteger("medal/count");
}

[PropertiesOf("playerprofile.prefab", "tharn_slots")]
public sealed class PlayerTharnSlotProperties(IViewModel item)
{
    public readonly IMutableProperty<string> Number = item.GetString("slot/number");
    public readonly IMutableProperty<bool> IsEmpty = item.GetBoolean("slot/is_empty");
    public readonly IMutableProperty<string> TharnName = item.GetString("slot/tharn_name");
    public readonly IMutableProperty<int> TharnLevel = item.GetInteger("slot/tharn_level");
    public readonly IMutableProperty<int> TharnPower = item.GetInteger("slot/tharn_power");
    public readonly IMutableProperty<int> TharnRank = item.GetInteger("slot/tharn_rank");
}

[PropertiesOf("playerprofile.prefab", "level_rewards")]
public sealed class LevelRewardProperties(IViewModel item)
{
    public readonly IMutableProperty<int> Level = item.GetInteger("reward/level");
}

[PropertiesOf("renamepopup.prefab")]
public sealed class RenamePopupProperties(IViewModel popup)
{
    /// <summary>As it is being typed.</summary>
    public readonly IMutableProperty<string> Name = popup.GetString("player/name");
    public readonly IMutableProperty<bool> NameIsValid = popup.GetBoolean("player/name_is_valid");
    public readonly IEvent Cancel = popup.GetEvent("event/rename_cancel");
    public readonly IEvent Accept = popup.GetEvent("event/rename_accept");
}

[PropertiesOf("playerprofilehintpopup.prefab")]
public sealed class ProfileHintPopupProperties(IViewModel popup)
{
    public readonly IEvent Close = popup.GetEvent("event/hint_close");
}
