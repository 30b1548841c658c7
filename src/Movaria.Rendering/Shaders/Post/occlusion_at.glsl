uniform sampler2D uOcclusion;

// Its noise repeats every four texels; their mean is smooth.
float occlusionAt(vec2 uv) {
    float sum = 0.;
    for (int y = 0; y < 4; y++)
        for (int x = 0; x < 4; x++)
            sum += texture(uOcclusion, uv + (vec2(x, y) - 1.5) * 2. * frame.pixelSize).r;
    return sum / 16.;
}
