// One level of the season pass: a star on the way, a free gift and a golden one.
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { type Draft, node, of, type Place, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { NodeHolder } from '#framework/views/NodeHolder';
import { type GiftCell, giftCell, ROW, rowGround, two } from '../../../../kit/passes';
import { picture, sprite } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { named } from '../../../../kit/view';

const WAY = -311;
const MIDDLE = -ROW.height / 2;

export interface PassRowLook {
  readonly level?: number;
  readonly reached?: boolean;
  readonly current?: boolean;
  /** Of the way to the next star. */
  readonly progress?: number;
  readonly last?: boolean;
  readonly normal?: GiftCell;
  readonly high?: GiftCell;
}

export function passRow(name: string, look: PassRowLook = {}, place: Place = {}): Draft {
  const { level = 1, reached = false, current = false, progress = 0, last = false } = look;
  const way = { anchor: [0.5, 1], size: [22, ROW.height] } as const;
  const fill = node('fill', way, [sprite('white', way, { tint: 0xffb128 })]);
  const star = { at: [WAY, 0], size: [96, 96] } as const;
  const bg = node(
    'bg',
    { at: [0, MIDDLE], size: [ROW.width, ROW.height] },
    [],
    [
      picture('light', 'round', { at: [48, 0], size: [622, 142], active: current }, { tint: 0xffe08a }),
      node(
        'progress',
        { at: [WAY, 0], active: !last },
        [part(ProgressBar, { barSprite: of(fill, Sprite), vertical: true, progress })],
        [node('track', way, [sprite('white', way, { tint: color.milk3 })]), fill],
      ),
      picture('doing', 'res_0', { ...star, active: !reached }, { grey: true }),
      picture('done', 'res_0', { ...star, active: reached, scale: current ? 1.14 : 1 }),
      text('level_label', String(level), {
        ...type.number,
        size: 34,
        color: reached ? color.gold9 : color.ink5,
        at: [WAY, -3],
      }),
      giftCell('normal', { at: [two.at[0] ?? 0, 0] }, look.normal, two),
      giftCell('high', { at: [two.at[1] ?? 0, 0] }, look.high, two),
    ],
  );
  const size = [ROW.width, ROW.height] as const;
  return node(name, { ...place, anchor: [0.5, 1], size }, [part(NodeHolder, { nodes: named([bg]) })], [bg]);
}

export default {
  item: passRow('item'),
  bgitem: rowGround('bgitem', 'even', two),
  bgitem2: rowGround('bgitem2', 'odd', two),
};
