// The machines of the chef event: on the board, and in the bar below it.
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from './art';
import { progressBar } from './bars';
import { pay, press, touch } from './buttons';
import { boardPicture, lookUp } from './cells';
import { icon, inline, picture, sprite } from './picture';
import { text, type } from './text';
import { viewParts } from './view';

const kitchen = artOf('remote/-activity/-chef/board/textures/kitchen');
/** Width and height of a machine, which covers 2 x 2 board cells. */
const MACHINE_SIDE = 192;
const SLOT_SIDE = 74;

const slot = (name: string, x: number): NodeDraft => {
  const children = [
    picture('icon_plus', 'plus', { at: [0, 5], size: [32, 35] }),
    node('item', { at: [0, 5], size: [SLOT_SIDE, SLOT_SIDE], active: false }, [
      part(Sprite),
      part(Opacity, { opacity: 255 }),
    ]),
    picture('icon_remove', 'round-red', { at: [27, 31], size: [28, 31], active: false }, {}, [
      picture('minus', 'line', { at: [0, 2], size: [12, 4] }),
    ]),
  ];
  return node(
    name,
    { at: [x, 0], size: [SLOT_SIDE, SLOT_SIDE] },
    [kitchen.sprite('place'), lookUp(children)],
    children,
  );
};

/** A machine: its animation, two slots for ingredients, and the remaining time. */
export function machine(name: string): NodeDraft {
  const figure = part(Skeleton, { data: asset('spine', `remote/-activity/-chef/board/spine/${name}`) });
  const places = [slot('chef_machine_item', -42), slot('chef_machine_item_2', 42)];
  const children = [
    node(
      'content',
      { size: [MACHINE_SIDE, MACHINE_SIDE] },
      [],
      [
        kitchen.picture('stand', 'stand'),
        node('spine', { at: [0, -4] }, [figure]),
        node('item_container', { at: [0, -51] }, [], places),
        progressBar('countdown', { width: 124, height: 26, at: [0, 82], active: false }),
      ],
    ),
  ];
  return node(name, { size: [MACHINE_SIDE, MACHINE_SIDE] }, [...viewParts(children)], children);
}

const thing = (name: string, x: number, side = 62) => icon(name, side, { at: [x, 2] });
const sign = (name: string, words: string, x: number) =>
  text(name, words, { ...type.number, size: 34, color: color.ink5, at: [x, 2] });
const BUTTON_SIZE = [144, 66] as const;

const idlePanel = node(
  'free_container',
  { active: false },
  [],
  [
    thing('item_icon1', -128),
    sign('plus_sign', '+', -86),
    thing('item_icon2', -44),
    sign('wenhao1', '?', -44),
    sign('equals_sign', '=', -2),
    thing('item_icon3', 42),
    sign('wenhao2', '?', 42),
    node(
      'icon_remove',
      { ...touch, at: [182, 1], size: BUTTON_SIZE },
      [sprite('btn-blue-s', { size: BUTTON_SIZE }), press()],
      [text('remove_label', '取出', { ...type.name, size: 24, on: 'blue', at: [0, 4] })],
    ),
  ],
);

const workingPanel = node(
  'work_container',
  { active: false },
  [],
  [
    thing('target_item', -124, 70),
    text('dish_ready', '做好了，空一格就端上来', { ...type.body, size: 22, align: 'left', at: [-76, 2], width: 320 }),
    progressBar('clock', { width: 164, height: 34, at: [8, 0] }),
    text('machine_countdown', '02:05', { ...type.number, size: 24, on: 'gold', at: [8, 2] }),
    node(
      'machine_speedup',
      { ...touch, at: [182, 1], size: BUTTON_SIZE },
      [sprite('btn-blue-s', { size: BUTTON_SIZE }), pay()],
      [
        inline('content', 4, { at: [0, 4] }, [
          text('speed_label', '加速', { ...type.name, size: 24, on: 'blue' }),
          picture('diamond', 'res_2', { size: [32, 32] }),
          text('speedup_cost_label', '1', { ...type.number, size: 25, on: 'blue' }),
        ]),
      ],
    ),
  ],
);

/** The part of the bar below the board that describes the selected machine. */
export function machinePanel(): NodeDraft {
  const children = [
    boardPicture('machine_icon', 'machine/icon_oven', { at: [-218, 2], size: [74, 74] }),
    idlePanel,
    workingPanel,
  ];
  return node('machine_container', { active: false }, [...viewParts(children)], children);
}
