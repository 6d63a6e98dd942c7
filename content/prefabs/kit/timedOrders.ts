// For events with timed orders: the cells in the order bar, and a picture of the hall in which the orders are prepared.
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { orderWidth } from '#tasks/cells/cellSize';
import { artOf } from './art';
import { press } from './buttons';
import { lookUp } from './cells';
import { tag } from './marks';
import { orderWith } from './orders';
import { picture } from './picture';
import { text, type } from './text';

const LEFT_EDGE = -orderWidth(2) / 2;
const CARD_SIZE = [132, 96] as const;

const art = artOf('remote/-activity/-workShop/settle/hall');
const makerPicture = (frame: 'hall_maker' | 'bench_maker') =>
  part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: art.frame(frame), atlas: art.atlas });

/** The hall in which timed orders are prepared, with a helper and a bench. */
export const timedPlace = (): readonly NodeDraft[] => [
  node('hall', {}, [makerPicture('hall_maker')]),
  node('helper', { at: [-154, -138], scale: 1.16 }, [
    part(Skeleton, {
      data: asset('spine', 'remote/-activity/-workShop/npc-2/JLGF-npc'),
      defaultAnimation: 'idle',
      mix: 0.1,
    }),
  ]),
  node('bench', { at: [0, -86] }, [makerPicture('bench_maker')]),
];

/** The cell of a timed order, with the remaining time and the number of finished orders. */
export const timedOrder = (name: string, behind: readonly NodeDraft[] = []): NodeDraft =>
  orderWith(
    name,
    [
      picture('clock_chip', 'chip', { at: [0, -64], size: [104, 36] }, {}, [
        text('countdown', '15:00', { ...type.number, size: 24, on: 'amount', color: 0xffffff }),
      ]),
      node('countdown_spine', { at: [LEFT_EDGE + 8, -34], scale: 0.72, active: false }, [
        part(Skeleton, {
          data: asset('spine', 'gameassets/-views/task-3/spine/JLGF-dingdandaojishi'),
          defaultAnimation: 'idle',
        }),
      ]),
      picture('count_badge', 'round-gold', { at: [LEFT_EDGE + 8, 40], size: [46, 52] }, {}, [
        text('count', '0', { ...type.number, size: 26, on: 'gold', color: 0xffffff, at: [0, 4], width: 40 }),
      ]),
    ],
    behind,
  );

/** The cell in the order bar before a round of timed orders: a bell and a countdown. */
export function waitCell(name: string, { early, soon }: { readonly early: string; readonly soon: string }): NodeDraft {
  const children = [
    node('click_btn', { size: CARD_SIZE, touch: [CARD_SIZE[0], 150] }, [
      ...picture('', 'card', { size: CARD_SIZE }).parts,
      press(),
    ]),
    node('bell', { at: [0, 28], scale: 1.06 }, [
      part(Skeleton, { data: asset('spine', 'remote/-activity/-workShop/wait/bell_spine'), defaultAnimation: 'idle' }),
    ]),
    picture('tag', 'chip', { at: [0, -26], size: [104, 34] }, {}, [
      text('countdown$Label', '02:00', { ...type.number, size: 24, on: 'amount', color: 0xffffff }),
    ]),
    tag('tip_click_open', early, { at: [0, 82], width: 128 }),
    tag('tip_open_soon', soon, { color: 'mint', at: [0, 82], width: 128, active: false }),
  ];
  return node(name, { size: CARD_SIZE }, [lookUp(children)], children);
}
