import { SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { picture } from './picture';

/** As large as the largest screen. */
const SIZE = { size: [1536, 2304] } as const;

/** Eight tiles; one lies behind the counter, and right below its edge no thing looks out in part. */
const HUNG = { ...SIZE, anchor: [0.5, (7 * 288 + 4) / 2304] } as const;

/** What lies under the board in one of its themes: a tile that repeats. */
export const ground = (theme: string): NodeDraft =>
  node('theme', HUNG, [
    part(Sprite, {
      sizeMode: SpriteSize.Custom,
      tiled: true,
      spriteFrame: asset('spriteFrame', `remote/-theme/-boardbg/${theme}-5/ground${SPRITE_FRAME_SUFFIX}`),
    }),
  ]);

/** A picnic cloth of one colour. */
export const cloth = (tint: number): NodeDraft =>
  node(
    'theme',
    SIZE,
    [],
    [picture('colour', 'white', SIZE, { tint }), picture('squares', 'gingham-white', SIZE, { tiled: true })],
  );
