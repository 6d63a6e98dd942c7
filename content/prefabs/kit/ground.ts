import { SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { picture } from './picture';

const FULL_SIZE = { size: [1536, 2304] } as const;

/**
 * The background consists of repeated tiles. With this anchor, a row of tiles begins directly below the counter, so
 * that no tile is cut off there.
 */
const BOARD_PLACE = { ...FULL_SIZE, anchor: [0.5, (7 * 288 + 4) / 2304] } as const;

/** The background of the board in a theme: a picture that is repeated. */
export const ground = (theme: string): NodeDraft =>
  node('theme', BOARD_PLACE, [
    part(Sprite, {
      sizeMode: SpriteSize.Custom,
      tiled: true,
      spriteFrame: asset('spriteFrame', `remote/-theme/-boardbg/${theme}-5/ground${SPRITE_FRAME_SUFFIX}`),
    }),
  ]);

/** A background of checked cloth in one colour. */
export const cloth = (tint: number): NodeDraft =>
  node(
    'theme',
    FULL_SIZE,
    [],
    [picture('colour', 'white', FULL_SIZE, { tint }), picture('squares', 'gingham-white', FULL_SIZE, { tiled: true })],
  );
