import { atlasFrame } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import type { SpriteLook } from './picture';

type Look = Omit<SpriteLook, 'changes' | 'filled'>;

/**
 * Returns functions for pictures of one atlas: `const art = artOf('remote/…/textures/pass')`. The atlas is loaded
 * together with the prefab that uses it.
 */
export function artOf<A extends keyof AtlasFrames>(atlas: A) {
  type Name = AtlasFrames[A];
  const frame = (name: Name) => asset('spriteFrame', atlasFrame(atlas, name));
  const sprite = (name: Name, place: NodeProps = {}, { tint, ...look }: Look = {}): ComponentDraft =>
    part(Sprite, {
      sizeMode: place.size ? SpriteSize.Custom : SpriteSize.Raw,
      spriteFrame: frame(name),
      ...(tint !== undefined && { color: tint }),
      ...look,
    });
  const picture = (
    name: string,
    shown: Name,
    place: NodeProps = {},
    children: readonly NodeDraft[] = [],
    look: Look = {},
  ): NodeDraft => node(name, place, [sprite(shown, place, look)], children);
  return { atlas: asset('spriteAtlas', atlas), frame, sprite, picture };
}
