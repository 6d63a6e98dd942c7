import { atlasFrame } from '#engine/assets/formats';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { FitWidth } from '#framework/widgets/FitWidth';

const COMMON = 'gameassets/common-5/common';
export type Frame = AtlasFrames[typeof COMMON];

/**
 * Refers to a picture of the common atlas. Use it as a field of a component: `part(Switch, { on: frame('switch-on')
 * })`.
 */
export const frame = (name: Frame) => asset('spriteFrame', atlasFrame(COMMON, name));
export const commonAtlas = asset('spriteAtlas', COMMON);

export interface SpriteLook {
  readonly tint?: number;
  readonly grey?: boolean;
  readonly tiled?: boolean;
  readonly additive?: boolean;
  /** Visible part of a ring, from 0 to 1. */
  readonly filled?: number;
  /** True if code replaces the picture by others of the common atlas. */
  readonly changes?: boolean;
}

/**
 * The Sprite component for a picture of the common atlas. The picture fills the node, or keeps its own size if the node
 * has none.
 */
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

/** A node with a picture of the common atlas. `children` are drawn above the picture. */
export const picture = (
  name: string,
  shown: Frame,
  place: NodeProps = {},
  look: SpriteLook = {},
  children: readonly NodeDraft[] = [],
): NodeDraft => node(name, place, [sprite(shown, place, look)], children);

/** A square picture. Code can replace it, and must set it if `shown` is left out. */
export const icon = (name: string, side: number, place: NodeProps = {}, shown?: Frame): NodeDraft => {
  const where: NodeProps = { ...place, size: [side, side] };
  return node(name, where, [shown ? sprite(shown, where) : part(Sprite)]);
};

/** Places children side by side. Hidden ones leave no gap. If `maxWidth` is set, a wider row shrinks to fit. */
export const inline = (
  name: string,
  gap: number,
  place: NodeProps,
  children: readonly NodeDraft[],
  maxWidth = 0,
): NodeDraft =>
  node(
    name,
    place,
    [
      part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: gap }),
      ...(maxWidth ? [part(FitWidth, { room: maxWidth })] : []),
    ],
    children,
  );

/** Replaces the common atlas by another one in a prefab. The other atlas must have pictures with the same names. */
export function replaceAtlas(atlas: string, root: NodeDraft): NodeDraft {
  const moved = (value: unknown): unknown => {
    const path = (value as AssetRef | undefined)?.$asset;
    return path?.startsWith(COMMON) ? { ...(value as AssetRef), $asset: atlas + path.slice(COMMON.length) } : value;
  };
  for (const { fields } of root.parts) {
    Object.assign(fields, Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, moved(value)])));
  }
  for (const child of root.children) replaceAtlas(atlas, child);
  return root;
}
