import { atlasFrame } from '#engine/assets/formats';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { FitWidth } from '#framework/widgets/FitWidth';

const COMMON = 'gameassets/common-5/common';
export type Frame = AtlasFrames[typeof COMMON];

/** A picture of the shared atlas, for the fields of components. */
export const frame = (name: Frame) => asset('spriteFrame', atlasFrame(COMMON, name));
export const commonAtlas = asset('spriteAtlas', COMMON);

export interface SpriteLook {
  readonly tint?: number;
  readonly grey?: boolean;
  readonly tiled?: boolean;
  readonly additive?: boolean;
  /** The share of a ring that shows. */
  readonly filled?: number;
  /** Code may show other pictures of the shared atlas by name. */
  readonly changes?: boolean;
}

/** The sprite of a shared picture: stretched by its borders when the node has a size, else as large as it was drawn. */
export const sprite = (
  name: Frame,
  place: NodeProps = {},
  { tint, filled, changes, ...look }: SpriteLook = {},
): ComponentDraft =>
  part(Sprite, {
    sizeMode: place.size ? SpriteSize.Custom : SpriteSize.Raw,
    spriteFrame: frame(name),
    ...(tint !== undefined && { color: tint }),
    ...(changes && { atlas: commonAtlas }),
    ...(filled !== undefined && { fillRound: filled }),
    ...look,
  });

/** One shared picture on a node of its own, with things on it. */
export const picture = (
  name: string,
  shown: Frame,
  place: NodeProps = {},
  look: SpriteLook = {},
  children: readonly NodeDraft[] = [],
): NodeDraft => node(name, place, [sprite(shown, place, look)], children);

/** A picture that code sets, `side` wide and high; `shown` is what the prefab itself shows. */
export const icon = (name: string, side: number, place: NodeProps = {}, shown?: Frame): NodeDraft => {
  const where: NodeProps = { ...place, size: [side, side] };
  return node(name, where, [shown ? sprite(shown, where) : part(Sprite)]);
};

/** Things side by side around the middle; hidden ones leave no gap, and texts may grow until they fill the `room`. */
export const inline = (
  name: string,
  gap: number,
  place: NodeProps,
  children: readonly NodeDraft[],
  room = 0,
): NodeDraft =>
  node(
    name,
    place,
    [
      part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: gap }),
      ...(room ? [part(FitWidth, { room })] : []),
    ],
    children,
  );

/** Takes all shared pictures of a prefab from another atlas, which has them under the same names. */
export function fromAtlas(atlas: string, root: NodeDraft): NodeDraft {
  const moved = (value: unknown): unknown => {
    const path = (value as AssetRef | undefined)?.$asset;
    return path?.startsWith(COMMON) ? { ...(value as AssetRef), $asset: atlas + path.slice(COMMON.length) } : value;
  };
  for (const { fields } of root.parts) {
    Object.assign(fields, Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, moved(value)])));
  }
  for (const child of root.children) fromAtlas(atlas, child);
  return root;
}
