// One face of a cube of the sky.
//include frame.glsl
//include atmosphere.glsl
//include clouds.glsl
in vec2 vUv;
out vec4 colour;
uniform mat4 uFace;
uniform float uWithClouds;

void main() {
    vec3 ray = normalize((uFace * vec4(vUv * 2. - 1., 1., 0.)).xyz);
    vec3 sky = atDusk(scattered(ray), ray) + nightSky(ray) * frame.night;
    sky = mix(sky, dot(sky, vec3(.3, .4, .3)) * vec3(.80, .95, 1.16), smoothstep(.35, .95, frame.cloudCover));
    vec4 cloud = clouds(ray, sky);
    sky = mix(sky, cloud.rgb, cloud.a * uWithClouds);
    sky *= mix(vec3(1), vec3(.30, .29, .27), smoothstep(0., .25, -ray.y));   // what the ground gives back
    colour = vec4(min(sky, 24.), 1.);
}
