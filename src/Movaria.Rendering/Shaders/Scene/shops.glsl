// A whole shop behind its row of panes. ShopFront.cs tells which: u counts its bays, and the whole part of v is trade + 8 * bays.
//include shop_fittings.glsl

const vec2 SHOP_BAY = vec2(4., 4.);
const float SHOP_HEIGHT = 3.3, DISPLAY_DEPTH = .55, FURNITURE_DEPTH = 2.4;

vec3 shopCeiling(Shop shop, vec2 p) {
    vec2 fromLamp = abs(fract(p / vec2(2., 1.5)) - .5) * vec2(2., 1.5);
    return CREAM * .42 + BULB * .6 * box(shop, fromLamp, shop.trade == GROCERIES ? .6 : .12, -.12, .12);
}

vec3 shopFloor(Shop shop, vec2 p) {
    float isDark = mod(floor(p.x * 1.6) + floor(p.y * 1.6), 2.);
    return shop.trade == CAFE || shop.trade == BOOKS ? WOOD * .8 : CREAM * mix(.5, .36, isDark);
}

vec3 shopInside(Shop shop, vec2 uv, float width, vec3 ray) {
    float depth = shop.trade == LOBBY ? 3.6 + 4. * fract(shop.seed * .29) : 4.6;
    vec3 from = vec3(vec2(uv.x, fract(uv.y)) * SHOP_BAY, 0.), steps = stepsToWalls(from, ray, vec3(width, SHOP_HEIGHT, depth));
    float nearest = min(min(steps.x, steps.y), steps.z);
    vec3 hit = from + ray * nearest, colour;
    if (nearest == steps.y) {
        colour = ray.y > 0. ? shopCeiling(shop, hit.xz) : shopFloor(shop, hit.xz);
    } else {
        colour = shopWall(shop, nearest == steps.z ? hit.xy : hit.zy + vec2(30., 0));
        colour *= .6 + .4 * smoothstep(0., .9, nearest == steps.z ? min(hit.x, width - hit.x) : depth - hit.z);   // corners are darker
    }

    float toFurniture = FURNITURE_DEPTH / ray.z, toDisplay = DISPLAY_DEPTH / ray.z;
    vec4 picture = toFurniture < nearest ? furniture(shop, (from + ray * toFurniture).xy) : vec4(0);
    colour = colour * (1. - picture.a) + picture.rgb * .75;
    picture = toDisplay < nearest ? windowDisplay(shop, (from + ray * toDisplay).xy) : vec4(0);
    return colour * (1. - picture.a) + picture.rgb * 1.15;
}

// What is seen through the pane; a pixel measures that much in UVs.
vec3 lookIntoShop(vec2 uv, vec2 uvPixel, vec3 ray) {
    int code = int(uv.y), bays = code / 8 % 16;
    float chance = hash(vec2(code / 128, code % 128));
    Shop shop = Shop(code % 8, floor(chance * 200.), dye(chance), max(uvPixel * SHOP_BAY * 1.2, .004), max(normalize(ray.xz).y, .5));
    vec3 inside = mix(CREAM, shop.accent, .5) * .45;
    float detail = fadeOut(.5, 1.2, shop.blur.x);
    if (detail > 0.) inside = mix(inside, shopInside(shop, uv, float(bays) * SHOP_BAY.x, ray), detail);
    bool isWhite = shop.trade == GROCERIES || shop.trade == GALLERY || shop.trade == LOBBY && fract(shop.seed * .41) > .6;
    return inside * (isWhite ? vec3(1., .97, .9) : vec3(1., .84, .62));
}
