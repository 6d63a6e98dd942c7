import {
  AtlasAttachmentLoader,
  type SkeletonData,
  SkeletonJson,
  SpineTexture,
  TextureAtlas,
} from '@esotericsoftware/spine-pixi-v8';
import type { TextureSource } from 'pixi.js';
import type { SkeletonFiles } from '#engine/Host';

const pagesBySkeleton = new WeakMap<SkeletonData, readonly TextureSource[]>();

/** Returns the textures of a skeleton that `skeletonOf` has created, or an empty list for any other. */
export const pagesOf = (skeleton: SkeletonData): readonly TextureSource[] => pagesBySkeleton.get(skeleton) ?? [];

/** Creates the skeleton data of the Spine library from the files of a skeleton. */
export function skeletonOf({ json, atlas, pages }: SkeletonFiles): unknown {
  const names = new TextureAtlas(atlas);
  const pictures = names.pages.map((page, index) => {
    const picture = pages[index]?.image as TextureSource | undefined;
    if (!picture) throw new Error(`The skeleton names the picture "${page.name}", but only ${pages.length} came.`);
    page.setTexture(SpineTexture.from(picture));
    return picture;
  });
  const skeleton = new SkeletonJson(new AtlasAttachmentLoader(names)).readSkeletonData(json as string);
  pagesBySkeleton.set(skeleton, pictures);
  return skeleton;
}
