import {
  colorBitGl,
  compileHighShaderGlProgram,
  DefaultBatcher,
  generateTextureBatchBitGl,
  roundPixelsBitGl,
  Texture,
  type WebGLRenderer,
} from 'pixi.js';

/** A picture that is looked up so many pages beside its own is drawn from there, without its colours. */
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

/** Beside the coloured picture, it takes no memory and draws together with all others. */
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

/** All that is drawn in heaps shares one shader; this one also knows grey pictures. */
export function addGreyShader({ limits }: WebGLRenderer): void {
  const { maxBatchableTextures: maxTextures } = limits;
  const batcher = new DefaultBatcher({ maxTextures });
  batcher.shader.glProgram = compileHighShaderGlProgram({
    name: 'batch',
    bits: [colorBitGl, generateTextureBatchBitGl(maxTextures), roundPixelsBitGl, greyBit],
  });
  batcher.destroy();
}
