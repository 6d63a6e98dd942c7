import {
  colorBitGl,
  compileHighShaderGlProgram,
  DefaultBatcher,
  generateTextureBatchBitGl,
  roundPixelsBitGl,
  Texture,
  type WebGLRenderer,
} from 'pixi.js';

/** Added to the horizontal texture coordinates of grey pictures, so that the shader recognises them. */
const GREY_OFFSET = 2;

const greyBit = {
  name: 'grey-bit',
  vertex: {
    header: 'out float vGrey;',
    main: `
      vGrey = step(${GREY_OFFSET - 0.5}, uv.x);
      uv.x -= vGrey * ${GREY_OFFSET}.0;
    `,
  },
  fragment: {
    header: 'in float vGrey;',
    main: 'outColor.rgb = mix(outColor.rgb, vec3(dot(outColor.rgb, vec3(0.299, 0.587, 0.114))), vGrey);',
  },
};

/** A grey picture. It uses the texture of the coloured one, and both can be drawn in the same call. */
export class GreyTexture extends Texture {
  override updateUvs(): void {
    super.updateUvs();
    const { uvs } = this;
    uvs.x0 += GREY_OFFSET;
    uvs.x1 += GREY_OFFSET;
    uvs.x2 += GREY_OFFSET;
    uvs.x3 += GREY_OFFSET;
  }
}

/** Replaces the shader that PixiJS uses for most pictures by one that can also draw them in grey. */
export function addGreyShader({ limits }: WebGLRenderer): void {
  const { maxBatchableTextures: maxTextures } = limits;
  const batcher = new DefaultBatcher({ maxTextures });
  batcher.shader.glProgram = compileHighShaderGlProgram({
    name: 'batch',
    bits: [colorBitGl, generateTextureBatchBitGl(maxTextures), roundPixelsBitGl, greyBit],
  });
  batcher.destroy();
}
