import { AtlasAttachmentLoader, SkeletonJson, SpineTexture, TextureAtlas } from '@esotericsoftware/spine-pixi-v8';
import type { TextureSource } from 'pixi.js';
import type { SkeletonFiles } from '#engine/Host';

/** The files of a skeleton as the player of skeletons wants them. */
export function skeletonOf({ json, atlas, pages }: SkeletonFiles): unknown {
  const names = new TextureAtlas(atlas);
  for (const [index, page] of names.pages.entries()) {
    const picture = pages[index]?.image as TextureSource | undefined;
    if (!picture) throw new Error(`The skeleton names the picture "${page.name}", but only ${pages.length} came.`);
    page.setTexture(SpineTexture.from(picture));
  }
  return new SkeletonJson(new AtlasAttachmentLoader(names)).readSkeletonData(json as string);
}
