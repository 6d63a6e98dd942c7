import { RedDotType } from '#common/redDots/RedDotType';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { button, press, roundButton, touch } from '../../../../../kit/buttons';
import { eventPage } from '../../../../../kit/event';
import { dotFor } from '../../../../../kit/marks';
import { panel, ribbon } from '../../../../../kit/panels';
import { icon, inline, sprite } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { scenery } from '../../../../../kit/scenery';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-bingo/main';
const art = artOf(`${FOLDER}/textures/texture`);
const at = within(750, 960);

const figure = (name: string, file: string, place: NodeProps = {}): NodeDraft =>
  node(name, place, [part(Skeleton, { data: asset('spine', `${FOLDER}/spine/${file}`) })]);

/** Position of the card that the player scratches. */
const CARD_POSITION = at(438, 222);
const SYMBOLS = [1, 2, 3, 4] as const;
const found = node(
  'result_icon',
  { at: [0, 22] },
  [],
  SYMBOLS.map((symbol) => art.picture(`symbol${symbol}`, `icon_${symbol}_1`, { active: false, scale: 1.3 })),
);
const card = node(
  'card',
  { at: CARD_POSITION },
  [],
  [art.picture('sheet', 'card'), found, figure('guaguale', 'guaguale')],
);
const scratched = node('card_one', { at: CARD_POSITION, active: false }, [art.sprite('card')]);

const ROW_SIZE = [664, 112] as const;
const rows = SYMBOLS.map((symbol, i) =>
  node(
    `row${symbol}`,
    { at: [0, 180 - i * 120], size: ROW_SIZE },
    [sprite('card', { size: ROW_SIZE })],
    [
      node('places', { at: [-316, 2], anchor: [0, 0.5] }, [], []),
      inline('prize', 2, { at: [218, 0] }, [
        ...[0, 1].map((k) =>
          node(
            `thing${k}`,
            { size: [98, 96] },
            [],
            [icon('reward', 80, { at: [0, 8] }), text('amount', '50', { ...type.amount, size: 30, at: [0, -30] })],
          ),
        ),
      ]),
      figure('animation', 'row', { at: [-60, 0], active: false }),
      text('count_value', '/2', {
        ...type.amount,
        size: 46,
        at: [92, 0],
        active: false,
        live: `${FOLDER}/fonts/times`,
      }),
    ],
  ),
);

const price = (name: string, label: string, coins: string, x: number, color: 'green' | 'blue'): NodeDraft => {
  const made = button(name, label, { size: 'L', width: 244, color, at: [x, 92] });
  return node(made.data.name, made.data, made.parts, [
    inline('content', 4, { at: [0, 7] }, [
      text('told', label, { ...type.name, size: 34, on: color }),
      art.picture('coin', 'coin', { size: [44, 44] }),
      text('price', coins, { ...type.number, size: 36, on: color }),
    ]),
  ]);
};

const coins = node(
  'coins',
  { at: [-270, 94], size: [164, 76] },
  [sprite('pill', { size: [164, 76] })],
  [
    art.picture('coin', 'coin', { at: [-52, 3], scale: 0.8 }),
    text('coin_value', '8', { ...type.number, size: 36, at: [26, 2], width: 84 }),
  ],
);

const sign = (
  name: string,
  shown: NodeDraft,
  x: number,
  y: number,
  color: 'blue' | 'gold' = 'blue',
  dots: readonly NodeDraft[] = [],
) =>
  node(
    name,
    { ...touch, at: [x, y], size: [80, 92] },
    [sprite(`round-${color}`, { size: [80, 92] }), press()],
    [shown, ...dots],
  );

export default eventPage('bingo_view', {
  title: '宾果小铺',
  ground: art.sprite('ground', { size: [1600, 2400] }),
  behind: scenery({ art: art, floor: 0xb9a3e8, edge: 0xe9dbff, hangs: false }),
  assets: { atlas: [art.atlas], prefabs: [asset('prefab', `${FOLDER}/prefab/bingo_res_items`)] },
  head: [
    sign('passcard_btn', art.picture('sign', 'coin', { at: [0, 5], scale: 0.62 }), -315, -156, 'blue', [
      dotFor([RedDotType.BingoPass], 'pass_dot', { at: [30, 34] }),
    ]),
    roundButton('add_btn', 'gift', { color: 'gold', side: 80, at: [315, -156], active: false }),
  ],
  body: [
    node('keeper', { at: at(126, 350), scale: 1.16 }, [
      part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC10'), defaultAnimation: 'NormalIdle1' }),
    ]),
    art.picture('awning', 'awning', { at: at(375, 40) }),
    art.picture('counter', 'counter', { at: at(375, 372) }),
    card,
    node('view', { at: CARD_POSITION, size: [430, 300] }),
    panel('panel', { at: at(375, 676), size: [722, 548] }),
    node('exchange_layout', { at: at(375, 676), size: ROW_SIZE }, [], rows),
    roundButton('reward_list', 'book', { at: at(704, 320) }),
    scratched,
    ribbon('bingo', '宾果！', { at: at(438, 88), width: 360, active: false }),
  ],
  foot: [
    coins,
    price('scratch_btn_1', '刮一张', '8', -54, 'green'),
    price('scratch_btn_10', '刮十张', '80', 206, 'blue'),
    button('go_btn', '去合成', { size: 'L', width: 244, at: [206, 92], active: false }),
  ],
  over: [
    node(
      'fly_animation',
      { active: false },
      [part(Opacity)],
      [figure('light', 'light'), node('icon', { size: [120, 120] }, [part(Sprite)])],
    ),
  ],
});
