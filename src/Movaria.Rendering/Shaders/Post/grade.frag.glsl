// From light to the colours of the screen. Alpha is the brightness, for the smoothing of edges.
//include frame.glsl
in vec2 vUv;
out vec4 colour;
uniform sampler2D uScene, uBloom, uOcclusion, uAdaptation;
uniform float uBloomShare, uContrast, uSaturation;
uniform vec3 uTint;

// A fit to the ACES curve: a soft shoulder, on which colours bleach towards white.
vec3 filmic(vec3 x) {
    x = mat3(.59719, .076, .0284, .35458, .90834, .13383, .04823, .01566, .83777) * x;
    x = (x * (x + .0245786) - .000090537) / (x * (.983729 * x + .432951) + .238081);
    return clamp(mat3(1.60475, -.10208, -.00327, -.53108, 1.10813, -.07276, -.07367, -.00605, 1.07602) * x, 0., 1.);
}

// Its noise repeats every four texels; their mean is smooth.
float occlusion() {
    float sum = 0.;
    for (int y = 0; y < 4; y++)
        for (int x = 0; x < 4; x++)
            sum += texture(uOcclusion, vUv + (vec2(x, y) - 1.5) * 2. * frame.pixelSize).r;
    return sum / 16.;
}

void main() {
    vec4 scene = texture(uScene, vUv);
    vec3 light = mix(scene.rgb * mix(1., occlusion(), saturate(scene.a)), texture(uBloom, vUv).rgb, uBloomShare);
    vec3 shown = pow(filmic(light * 1.5 * frame.exposure * uTint * texelFetch(uAdaptation, ivec2(0), 0).r), vec3(1. / 2.2));
    shown = mix(vec3(dot(shown, vec3(.2126, .7152, .0722))), shown, uSaturation);
    shown = mix(shown, shown * shown * (3. - 2. * shown), uContrast);
    shown *= 1. - dot(vUv - .5, vUv - .5) * .42;
    shown += (hash(gl_FragCoord.xy) - .5) / 255.;   // against bands in the sky
    colour = vec4(shown, dot(shown, vec3(.299, .587, .114)));
}
