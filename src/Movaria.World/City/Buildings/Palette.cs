using Movaria.Rendering.Materials;

namespace Movaria.City.Buildings;

/// <summary>Colours that belong together, per part of town.</summary>
internal static class Palette
{
    public static readonly Vector3[] OldTown = Of(0xE3C08E, 0xD9A679, 0xE8D6B4, 0xC98B6B, 0xDCCFBE, 0xB9C2B0, 0xE2B7A0, 0xCDB47F, 0xA9B6C0, 0xEAE2D2);
    public static readonly Vector3[] Rows = Of(
        0xE8B9A4,
        0xC98F7E,
        0xF2E3CC,
        0xA9BCC4,
        0xB9C6A8,
        0xEBCB8F,
        0xE5C4C6,
        0xB58A78,
        0xD8D4CC,
        0x93A7B5,
        0xF4EFE4
    );
    public static readonly Vector3[] Brick = Of(0xF4E6DA, 0xE0C4B4, 0xFFF2E4, 0xC9B2A4, 0xE9D2BE, 0xB99C90);
    public static readonly Vector3[] Concrete = Of(0xF2EEE6, 0xDAD4C8, 0xE8E4E0, 0xC7C9CA, 0xE5D9C6);
    public static readonly Vector3[] Stone = Of(0xFFF9EC, 0xF2E4CC, 0xE8E0D2, 0xD9CDB8, 0xEFD9BC);
    public static readonly Vector3[] Glass = Of(0xFFFFFF, 0xA9CBE6, 0xD6C6AE, 0xA4CCBC, 0x8E9AA6, 0xD6E2EA);
    public static readonly Vector3[] Steel = Of(0x5C5650, 0x4E545C, 0x6A5E52);
    public static readonly Vector3[] Suburb = Of(0xF4F0E6, 0xE6DFCE, 0xCBD4D6, 0xD9C9AE, 0xB7C2B2, 0xE9D2C0, 0xA8B4C0, 0xF0DDA8, 0xC9B4A4);
    public static readonly Vector3[] Industrial = Of(0xC4CBCF, 0x8FA3AE, 0xB9B4A6, 0x9AA79A, 0xB08E78, 0xD8D8D2);
    public static readonly Vector3[] Roof = Of(0xFFFFFF, 0xE6D2C4, 0xD0C0B8, 0xF6DCC8);
    public static readonly Vector3[] RoofDark = Of(0x8E8A8C, 0x7C8088, 0xA08A80, 0x9A9C9A, 0x6E767C);
    public static readonly Vector3[] Shop = Of(0x274B45, 0x7A2E2A, 0x2B3A55, 0xC9A24B, 0x3A3A3A, 0x8C5A34, 0xD9D3C6, 0x4E6B7A, 0xA23B3B);
    public static readonly Vector3[] Door = Of(0x8E2A24, 0x1F4A5E, 0x2F5A3A, 0x22262C, 0xD0A03A, 0x5A3A66, 0x7A4A28, 0xE6E0D4);
    public static readonly Vector3[] Container = Of(0xA33A2A, 0x2C5A86, 0x3F7A55, 0xC98A2E, 0x8A8F93, 0x6A3F6A, 0xD8D4CA);

    private static Vector3[] Of(params int[] colours) => [.. colours.Select(Colour.Hex)];
}
