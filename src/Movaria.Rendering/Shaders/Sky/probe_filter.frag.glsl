// One face of a cube, blurred as a surface of some roughness sees it.
//include frame.glsl
in vec2 vUv;
out vec4 colour;
uniform samplerCube uSource;
uniform mat4 uFace;
uniform float uRoughness;   // below 0: as a matt surface sees it
uniform float uFiner;       // by how many levels the source is larger than 64 texels

const int RAYS = 48;

void main() {
    vec3 normal = normalize((uFace * vec4(vUv * 2. - 1., 1., 0.)).xyz);
    if (uRoughness == 0.) {
        colour = vec4(textureLod(uSource, normal, 0.).rgb, 1.);
        return;
    }

    bool isMatt = uRoughness < 0.;
    vec3 right = normalize(cross(abs(normal.y) > .9 ? vec3(1, 0, 0) : UP, normal)), up = cross(normal, right);
    vec4 sum = vec4(0);
    for (int i = 0; i < RAYS; i++) {
        float share = (float(i) + .5) / float(RAYS), turn = fract(float(i) * .61803399) * 2. * PI;
        float cosine = sqrt((1. - share) / (isMatt ? 1. : 1. + (squared(squared(uRoughness)) - 1.) * share));
        vec3 facet = (right * cos(turn) + up * sin(turn)) * sqrt(max(1. - cosine * cosine, 0.)) + normal * cosine;
        vec3 ray = isMatt ? facet : reflect(-normal, facet);
        float blur = (isMatt ? 4. : 1. + uRoughness * 3.) + uFiner;
        sum += vec4(textureLod(uSource, ray, blur).rgb, 1.) * (isMatt ? 1. : max(dot(normal, ray), 0.));
    }
    colour = vec4(sum.rgb / max(sum.a, .001), 1.);
}
