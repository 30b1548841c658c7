// What stands in shops, as flat pictures in metres with the floor at y = 0. Alpha is what a picture covers.

// As in the enum Trade.
const int BOOKS = 0, CLOTHES = 1, CAFE = 2, GALLERY = 3, FLOWERS = 4, GROCERIES = 5, LOBBY = 6;

const vec3 WOOD = vec3(.34, .20, .10), IRON = vec3(.035), CREAM = vec3(.78, .74, .66), LEAF = vec3(.07, .19, .05), BULB = vec3(4., 3., 1.7);

struct Shop {
    int trade;
    float seed;
    vec3 accent;
    vec2 blur;   // the size of a pixel; edges are that soft
    float turn;  // what is round doesn't get as thin from the side as a flat picture would
};

vec3 dye(float chance) {
    vec3 hue = .5 + .5 * cos(2. * PI * (chance * 3. + vec3(0, .24, .46)));
    return mix(vec3(.55, .5, .44), hue * hue, .62) * (.25 + .85 * fract(chance * 17.));
}

float box(Shop shop, vec2 p, float halfWidth, float low, float high) {
    vec2 inside = vec2(halfWidth - abs(p.x), min(p.y - low, high - p.y));
    vec2 cover = clamp(inside / shop.blur + .5, vec2(0), min(vec2(2. * halfWidth, high - low) / shop.blur, 1.));
    return cover.x * cover.y;
}

float oval(Shop shop, vec2 p, float height, vec2 radii) {
    vec2 soft = shop.blur / radii;
    return saturate((1. - length((p - vec2(0, height)) / radii)) / max(soft.x, soft.y) + .5) * min(2. / soft.x, 1.);
}

void paint(inout vec4 picture, vec3 colour, float cover) { picture = mix(picture, vec4(colour, 1.), cover); }

// Lets a flat thing of that width look round.
float rounded(float x, float halfWidth) { return 1.05 - .55 * squared(clamp(x / halfWidth + .25, -1., 1.)); }

// Repeats along x; p comes back measured from the middle of its place, with that place's own chance.
float repeat(Shop shop, inout vec2 p, float spacing) {
    float place = floor(p.x / spacing);
    p.x -= (place + .5) * spacing;
    return hash(vec2(place * 3.1 + spacing * 40., shop.seed));
}

// Rows of goods: thin books, or packets that stand in threes.
vec4 shelves(Shop shop, vec2 p, float height) {
    bool isBooks = shop.trade == BOOKS;
    float width = isBooks ? .06 : .14, row = floor(p.y / .4), up = fract(p.y / .4), item = floor(p.x / width);
    float chance = hash(vec2(isBooks ? item : floor(item / 3.), row * 7. + shop.seed));
    vec3 board = isBooks || shop.trade == CAFE ? WOOD : CREAM, shade = board * mix(.45, .12, up);
    float isGoods = step(up, .55 + .3 * fract(chance * 7.)) * step(.14, fract(p.x / width)) * step(.08, chance);
    vec3 goods = mix(shade, mix(dye(chance), CREAM, .6 * step(abs(up - .38), .06)) * (1.1 - .5 * up), isGoods);
    vec3 fromAfar = mix(shade, dye(hash(vec2(floor(p.x / .6), row + shop.seed))) * .5 + .1, .6);
    vec3 colour = mix(goods, fromAfar, smoothstep(.5, 1.5, shop.blur.x / width));
    repeat(shop, p, 1.2);
    colour = mix(board, colour, box(shop, vec2(p.x, up * .4), .56, .05, .45));
    return vec4(colour, 1.) * box(shop, vec2(0, p.y), 9., -1., height);
}

vec4 framedPictures(Shop shop, vec2 p, float spacing) {
    float chance = repeat(shop, p, spacing), wide = .28 + .2 * chance, low = 1.15 + .2 * fract(chance * 9.);
    float hills = low + .4 + .12 * sin(p.x * 7. + chance * 40.);
    vec4 picture = vec4(0);
    paint(picture, IRON, box(shop, p, wide + .04, low - .04, 2.24));
    paint(picture, CREAM, box(shop, p, wide, low, 2.2));
    paint(picture, p.y < hills ? dye(chance) * .6 : mix(dye(chance + .4), CREAM, 2.2 - p.y), box(shop, p, wide - .06, low + .06, 2.14));
    return picture;
}

void addFigure(Shop shop, inout vec4 picture, vec2 p, float chance, vec3 skin) {
    float isDress = step(.5, fract(chance * 5.)), waist = .13 + .07 * smoothstep(1.05, 1.4, p.y) + .14 * isDress * fadeOut(.5, 1.1, p.y);
    paint(picture, mix(dye(chance + .3) * .35, skin, isDress), box(shop, vec2(abs(p.x) - .075, p.y), .035 + .035 * p.y, 0., 1.));
    paint(picture, dye(chance) * .6, box(shop, vec2(abs(p.x) - .29 + .07 * (p.y - .6), p.y), .04, .88, 1.44));
    paint(picture, dye(chance) * rounded(p.x, waist), box(shop, p, waist, mix(.9, .55, isDress), 1.48));
    paint(picture, skin * rounded(p.x, .1), max(oval(shop, p, 1.66, vec2(.085, .115)), box(shop, p, .035, 1.48, 1.6)));
}

void addPlant(Shop shop, inout vec4 picture, vec2 p, float height, vec3 blossom) {
    float speck = mix(hash(floor(p * 16.)), .5, smoothstep(.03, .09, shop.blur.x));
    vec2 crown = vec2(.3, .2 + height * .2) * (.85 + .3 * speck);
    paint(picture, IRON, box(shop, p, .015, 0., height));
    paint(picture, mix(LEAF * (.5 + speck), blossom, smoothstep(.4, .6, speck)) * rounded(p.x, .3), oval(shop, p, height, crown));
    paint(picture, CREAM * .7 * rounded(p.x, .2), box(shop, p, .12 + .1 * p.y, 0., .65));
}

void addHangingLamp(Shop shop, inout vec4 picture, vec2 p) {
    paint(picture, IRON, box(shop, p, .01, 2.3, 4.));
    paint(picture, BULB, oval(shop, p, 2.16, vec2(.08)));
    paint(picture, shop.accent * .5, box(shop, p, max(.04, (2.38 - p.y) * .9), 2.16, 2.36));
}

// A sofa, often with somebody on it, and a lamp beside it.
void addSofa(Shop shop, inout vec4 picture, vec2 p, float chance) {
    vec3 cover = mix(dye(chance), CREAM, .25) * .7;
    if (fract(chance * 23.) > .5) addFigure(shop, picture, p + vec2(.35, .3), chance * 5., vec3(.5, .3, .2));
    paint(picture, cover * .75, box(shop, p, .85, .12, .62));
    paint(picture, cover, max(box(shop, p, .8, .62, 1.02), box(shop, vec2(abs(p.x) - .9, p.y), .1, .08, .8)));
    paint(picture, IRON, box(shop, p - vec2(1.3, 0), .015, 0., 1.5));
    paint(picture, BULB * .35, box(shop, p - vec2(1.3, 0), .24 - .12 * (p.y - 1.4), 1.4, 1.72));
}

// Right behind the glass.
vec4 windowDisplay(Shop shop, vec2 p) {
    vec4 picture = vec4(0);
    float chance = repeat(shop, p, shop.trade == LOBBY ? 4. : shop.trade == CAFE ? 2. : 1.33);
    if (shop.trade != CAFE) p.x *= shop.turn;
    if (shop.trade == CLOTHES) {
        addFigure(shop, picture, p - vec2(0, .45), chance, CREAM);
        paint(picture, CREAM, box(shop, p, .4, 0., .45));
    } else if (shop.trade == CAFE) {
        vec2 seat = vec2(abs(p.x) - .58, p.y);
        if (fract(chance * 3. + step(0., p.x) * .4) > .45) addFigure(shop, picture, seat + vec2(0, .3), chance + step(0., p.x), vec3(.5, .3, .2));
        paint(picture, WOOD * .5, max(box(shop, seat - vec2(.2, 0), .025, 0., 1.05), box(shop, seat, .22, .48, .55)));
        paint(picture, CREAM, box(shop, p, .38, .72, .86));
        paint(picture, IRON, box(shop, p, .03, 0., .72));
        addHangingLamp(shop, picture, p);
    } else if (shop.trade == FLOWERS) {
        addPlant(shop, picture, p, .85 + .5 * chance, dye(chance) * 1.5);
    } else if (shop.trade == LOBBY) {
        if (chance < .35) addPlant(shop, picture, p, 1. + 1.6 * chance, LEAF);
        else if (chance < .75) addSofa(shop, picture, p, chance);
    } else if (shop.trade == GALLERY) {
        paint(picture, dye(chance) * rounded(p.x, .16), box(shop, p, .1 + .06 * sin(p.y * 11. + chance * 6.), 1.05, 1.45 + .2 * chance));
        paint(picture, CREAM * (p.x > .1 ? .6 : 1.), box(shop, p, .2, 0., 1.05));
    } else {
        vec2 pile = p;
        float each = fract(repeat(shop, pile, .3) + chance);
        paint(picture, dye(each) * 1.2, box(shop, pile, .11, .8, 1. + .2 * each) * box(shop, p, .45, 0., 2.));
        paint(picture, WOOD * (.4 + p.y), box(shop, p, .52, 0., .8));
        paint(picture, mix(shop.accent, CREAM, oval(shop, p, 2.15, vec2(.15))), box(shop, p, .25, 1.8, 2.45) * step(.6, chance));
    }
    return picture;
}

// Half way to the back wall.
vec4 furniture(Shop shop, vec2 p) {
    vec4 picture = vec4(0);
    vec2 along = p;
    float chance = repeat(shop, p, 3.1);
    if (chance > .55) addFigure(shop, picture, (p - vec2(1.05, 0)) * vec2(max(shop.turn, .65), 1.), chance * 7., vec3(.5, .3, .2));
    if (shop.trade == CLOTHES) {
        float each = repeat(shop, along, .16);
        paint(picture, dye(each) * rounded(along.x, .08), box(shop, p, .8, .55 + .3 * each, 1.5));
        paint(picture, IRON, max(box(shop, p, .88, 1.53, 1.57), box(shop, vec2(abs(p.x) - .86, p.y), .02, 0., 1.55)));
    } else if (shop.trade == BOOKS || shop.trade == GROCERIES) {
        picture = mix(picture, shelves(shop, along + vec2(12., 0), 9.), box(shop, p, .85, 0., 1.25));
    } else if (shop.trade != GALLERY && (shop.trade != LOBBY || fract(chance * 7.) > .5)) {
        paint(picture, mix(WOOD, shop.accent, .4) * (.35 + .6 * p.y), box(shop, p, .95, 0., 1.));
        paint(picture, CREAM, box(shop, p, 1., 1., 1.07));
        addHangingLamp(shop, picture, p);
    }
    return picture;
}

vec3 shopWall(Shop shop, vec2 p) {
    vec3 wall = shop.trade == GALLERY ? CREAM : mix(CREAM, shop.accent, .7);
    vec4 fitting;
    if (shop.trade == LOBBY) {   // panels of wood, of stone, or painted
        float look = fract(shop.seed * .37), wide = look < .4 ? .8 : 1.6;
        wall = look < .4 ? mix(WOOD, CREAM, look) : look < .7 ? CREAM * vec3(.8, .82, .85) : mix(CREAM, shop.accent, .8) * .8;
        wall *= mix(look < .4 ? .6 : .8, look < .4 ? 1.5 : 1., box(shop, vec2(mod(p.x, wide) - .5 * wide, 0), .5 * wide - .03, -9., 9.));
    }
    if (shop.trade == BOOKS || shop.trade == GROCERIES) {
        fitting = shelves(shop, p, 2.45);
    } else {
        fitting = framedPictures(shop, p, shop.trade == GALLERY ? 1.3 : shop.trade == LOBBY ? 5. : 2.5);
        wall = mix(wall, WOOD * .8, box(shop, vec2(0, p.y), 9., -1., shop.trade == GALLERY ? .12 : .95));
    }
    // Spots in the ceiling throw their arcs on it.
    repeat(shop, p, 1.25);
    float spot = fadeOut(0., .35, abs(p.x) - .45 * sqrt(max(3.1 - p.y, 0.)) + .2) * smoothstep(.5, 3., p.y);
    return (wall * (1. - fitting.a) + fitting.rgb) * (.5 + .6 * spot);
}
