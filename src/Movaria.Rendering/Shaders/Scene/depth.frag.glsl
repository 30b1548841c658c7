// Depth alone: for shadow maps, and ahead of the lit pass.
//include frame.glsl
//include material.glsl

void main() {
#if defined(CUTOUT) || defined(BARS)
    if (texture(uAlbedo, vec3(vUv, readMaterial().pattern)).a < .5) discard;
#endif
#if defined(DISSOLVING)
    if (isLeftOut()) discard;
#endif
}
