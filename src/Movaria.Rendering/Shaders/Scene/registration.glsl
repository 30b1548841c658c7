// The number of a car that has no picture of one: a blue band, three letters and three digits. A glyph is one stroke through eight of 3 x 5 points, a hexadecimal digit each.
vec3 registration(vec2 uv, float seed) {
    const uint glyphs[20] = uint[](0xC315E866u, 0x20676CEEu, 0x0C682EEEu, 0x0C626EEEu, 0x0CEEEEEEu, 0xC072EEEEu, 0xC0E22222u,
                                   0xC0286EEEu, 0x021DDDDDu, 0x0D222222u, 0x02EC0000u, 0x31DDDDDDu, 0x0259CEEEu, 0x0278ECCCu,
                                   0x19B8EEEEu, 0x2068ECCCu, 0x16CE8666u, 0x02DDDDDDu, 0x602EC688u, 0xD8206888u);
    vec2 at = uv * vec2(30., 7.) - vec2(4.4, 1.5);
    float pixel = max(fwidth(at.x), fwidth(at.y)), toStroke = 9.;
    at.x -= clamp(at.x - 11., 0., 1.4);   // the gap before the digits
    float place = clamp(floor(at.x / 3.9 + .25), 0., 5.);
    at.x -= place * 3.9;
    uint glyph = glyphs[int(hash(vec2(place * 7.3, seed * 613.)) * 9.99) + (place > 2.5 ? 10 : 0)];
    for (int i = 0; i < 7; i++, glyph >>= 4) {
        uvec2 ends = uvec2(glyph, glyph >> 4) & 15u;
        vec2 from = vec2(ends.x % 3u, ends.x / 3u), along = vec2(ends.y % 3u, ends.y / 3u) - from;
        toStroke = min(toStroke, length(at - from - along * clamp(dot(at - from, along) / max(dot(along, along), .01), 0., 1.)));
    }
    float ink = mix(clamp((.36 - toStroke) / max(pixel, .01) + .5, 0., 1.), .3, smoothstep(1.2, 3., pixel));
    return uv.x < .075 ? vec3(.02, .08, .55) : vec3(1. - .96 * ink);
}
