// A window with six gift boxes. Above the boxes is the total of their rewards.

import { atlasFrame } from '#engine/assets/formats';
import { BlockInput } from '#engine/components/BlockInput';
import { Skeleton } from '#engine/components/Skeleton';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { button, closeButton, press } from './buttons';
import { lookUp } from './cells';
import { card, hollow, panel } from './panels';
import { type Frame, icon, inline, picture } from './picture';
import { within } from './place';
import { sheetPicture } from './store';
import { text, type } from './text';
import { viewParts } from './view';

const ATLAS = 'remote/adgift/textures/adgift';
const WIDTH = 702;
const HEIGHT = 950;
const at = within(WIDTH, HEIGHT);
const CELL_SIZE = [196, 268] as const;

export const boxReward = (shown: Frame | undefined, amount: string): NodeDraft => {
  const children = [
    picture('guang', 'glow', { size: [150, 150] }, { tint: color.gold3 }),
    icon('icon', 92, { at: [0, 4] }, shown),
    text('value', amount, { ...type.amount, size: 30, at: [0, -40], active: Boolean(amount) }),
  ];
  return node('reward', { size: [96, 100] }, [lookUp(children)], children);
};

function box(index: number, opened?: NodeDraft): NodeDraft {
  const spine = node('spine', { at: [0, -26] }, [
    part(Skeleton, {
      data: asset('spine', 'remote/adgift/spine/GiftBox'),
      defaultAnimation: opened ? 'Idle' : 'Close',
    }),
  ]);
  const open = button('get_btn', '打开', { width: 164, at: [0, 0] });
  const children = [
    card('card', { size: CELL_SIZE }),
    spine,
    node('icon_box', { at: [0, -26], active: !opened }),
    node('icon_open', { at: [0, 66], scale: opened ? 0.7 : 1 }, [], opened ? [opened] : []),
    node(
      'btn',
      { at: [0, -84], active: !opened },
      [],
      [
        node(open.data.name, open.data, open.parts, [
          inline('content', 6, { at: [0, 6] }, [
            sheetPicture('button_img', ATLAS, 'button01', { size: [46, 46] }),
            text('label', '打开', { ...type.name, size: 30, on: 'green' }),
          ]),
        ]),
      ],
    ),
  ];
  return node(
    `gift_box0${index + 1}`,
    { size: CELL_SIZE, at: at(144 + 207 * (index % 3), 450 + 286 * Math.floor(index / 3)) },
    [lookUp(children)],
    children,
  );
}

/** Lamps at the left and right edges of the panel. */
const lamps = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11].map((i) => {
  const side = i < 6 ? -1 : 1;
  return sheetPicture(`light0${i + 1}`, ATLAS, i % 2 ? 'bg_lamp01' : 'bg_lamp02', {
    at: [side * (WIDTH / 2 - 12), HEIGHT / 2 - 130 - 138 * (i % 6)],
    size: [40, 40],
  });
});

export function giftBoxes(
  name: string,
  opened: readonly (NodeDraft | undefined)[] = [],
  sum: readonly NodeDraft[] = [],
): NodeDraft {
  const children = [
    picture('light', 'glow', { size: [1000, 700], at: [0, HEIGHT / 2] }, { tint: color.gold3 }),
    panel('panel', { size: [WIDTH, HEIGHT] }),
    node('lights', {}, [], lamps),
    hollow('sum', { at: at(351, 190), size: [606, 150] }, [
      text('sum_label', '六个盒子里有', { ...type.name, at: [-186, 0], width: 200 }),
      inline('reward_layout', 14, { at: [112, 0] }, sum),
    ]),
    node(
      'items',
      {},
      [],
      [0, 1, 2, 3, 4, 5].map((i) => box(i, opened[i])),
    ),
    node('GoodGifts', { at: at(351, 4) }, [
      part(Skeleton, { data: asset('spine', 'remote/adgift/spine/GoodGifts'), defaultAnimation: 'GoodGifts' }),
    ]),
    picture('time', 'chip', { at: at(351, 906), size: [210, 46] }),
    icon('clock', 52, { at: at(270, 904) }, 'clock'),
    text('time_label', '45分', { ...type.name, size: 24, color: color.white, at: at(366, 906) }),
    text('over_label', '已结束', { ...type.name, size: 24, color: color.white, at: at(366, 906), active: false }),
    closeButton({ at: at(WIDTH - 26, 23) }),
    node('click_mask', { size: [1100, 1700], active: false }, [part(BlockInput)]),
    node('click_hide_mask', { size: [1100, 300], at: [0, -HEIGHT / 2 - 190], active: false }, [press()]),
  ];
  return node(
    name,
    { size: [WIDTH, HEIGHT] },
    [
      ...viewParts(children, {
        options: { showMask: true, viewAnimation: ViewAnimation.Pop },
        assets: {
          prefabs: [asset('prefab', 'remote/adgift/reward')],
          sprites: (['bg_lamp01', 'bg_lamp02', 'button01', 'button02', 'button03'] as const).map((each) =>
            asset('spriteFrame', atlasFrame(ATLAS, each)),
          ),
        },
      }),
      part(Widget, { horizontalCenter: 0, verticalCenter: -30 }),
    ],
    children,
  );
}
