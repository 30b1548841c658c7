using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Menus.SettingsScreens;

/// <summary>The keys and the button of one thing that the driver does. It takes the focus so that the list scrolls without a mouse.</summary>
internal sealed class BindingRow : SettingRow
{
    public BindingRow(DrivingBinding binding, SettingInfo info, Strings strings)
        : base(binding.Title(strings), info, new Row { Caps(binding.KeyName, binding.OtherKeyName), Caps(binding.Pad.Name) })
    {
        Name = $"Key{binding.Action}";
        Height = 38;
    }

    public override bool Focusable => true;

    private static Row Caps(params string[] names) =>
        new Row(6).Holding([.. names.Where(name => name.Length > 0).Select(name => new KeyCap(name))]).Grows();
}
