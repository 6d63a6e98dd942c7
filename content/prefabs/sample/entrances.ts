// Event entrances beside a room: with few events, and with many.
import { type RoomId, type RoomSpot, roomSpots } from '#content/art/roomSpots';
import { SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { asset, NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { NodeHolder } from '#framework/views/NodeHolder';
import { FitScreen } from '#framework/widgets/FitScreen';
import view from '../gameassets/-views/main/main_view';
import type { Entrance } from '../kit/entrances';
import { type ExampleEntrances, entrancesLayer } from '../kit/entrancesLayer';
import { mainIcon } from '../kit/main';
import { bubble } from '../kit/marks';
import { icon, picture, sprite } from '../kit/picture';
import { text, type } from '../kit/text';
import { counters } from './store';

const SCREEN_SIZE = [750, 1334] as const;

/** A price above a piece of furniture, like in the game. */
const price = (x: number, y: number, stars: string): NodeDraft =>
  bubble('price', { width: 108, tail: 0, at: [x, y + 44] }, [
    icon('star', 52, { at: [-20, 3] }, 'res_0'),
    text('amount', stars, { ...type.number, at: [26, 4] }),
  ]);

function furnished(id: RoomId, prices: readonly NodeDraft[] = []): NodeDraft {
  const folder = `remote/-rooms/-room${id}`;
  const spots: { readonly [name: string]: RoomSpot } = roomSpots[id];
  const pivot = 265;
  const content = node(
    'content',
    { size: SCREEN_SIZE, at: [0, -pivot] },
    [],
    [
      node('walls', {}, [
        part(Sprite, {
          sizeMode: SpriteSize.Raw,
          spriteFrame: asset('spriteFrame', `${folder}/bg/walls${SPRITE_FRAME_SUFFIX}`),
        }),
      ]),
      ...Object.entries(spots).map(([name, { at, steps }]) =>
        node(name, { at }, [
          part(Skeleton, {
            data: asset('spine', `${folder}/-spines/${name}/${name}`),
            defaultAnimation: `NormalIdle${steps.length}`,
          }),
        ]),
      ),
      ...prices,
    ],
  );
  return node('scene', { size: SCREEN_SIZE, at: [0, pivot] }, [part(FitScreen, { limit: 1.04 })], [content]);
}

/** The main page without the button that records videos. */
const main = new NodeDraft(
  view.data,
  view.parts.filter(({ type }) => type !== NodeHolder),
  view.children.map((child) =>
    child.data.name === 'safe_area'
      ? new NodeDraft(
          child.data,
          child.parts,
          child.children.filter(({ data }) => data.name !== 'record_btn'),
        )
      : child,
  ),
);

/** The tab bar. The room's tab is selected. */
const tabs = node(
  'tabs',
  { size: [750, 128] },
  [part(Widget, { bottom: 0 })],
  [
    node('ground', { size: [2400, 138] }, [sprite('tabbar', { size: [2400, 138] }, { tiled: true })]),
    picture('here', 'card', { size: [210, 180], at: [-135, -2] }),
    ...(
      [
        ['杯赛', 'icon_cup', -307],
        ['小屋', 'icon_build', -135],
        ['合成', 'icon_board', 37],
        ['卡册', 'icon_card', 172],
        ['排行', 'icon_rank', 307],
      ] as const
    ).flatMap(([label, shown, x]) => {
      const here = label === '小屋';
      return [
        mainIcon('icon', here ? 84 : 70, shown, { at: [x, here ? 32 : 10] }),
        text('label', label, {
          ...type.name,
          size: here ? 30 : 24,
          color: here ? color.coral7 : color.ink9,
          at: [x, here ? -30 : -42],
        }),
      ];
    }),
  ],
);

function over(name: string, room: NodeDraft, filled: ExampleEntrances): NodeDraft {
  return node(
    name,
    { size: SCREEN_SIZE },
    [part(Widget, { left: 0, right: 0, top: 0, bottom: 0 })],
    [node('room', { size: SCREEN_SIZE }, [], [room]), main, entrancesLayer('entrances', filled), tabs, counters],
  );
}

const pig: Entrance = {
  spine: ['PiggyBankIcon', 'Idle2'],
  title: 'icon_client_btn_title_2011',
  time: ['3', 'd', '4', 'h'],
};
const shop: Entrance = {
  spine: ['littlestall', 'idle'],
  title: 'icon_activity_title_18_1004',
  time: ['2', 'd', '13', 'h'],
  dot: true,
};
const video: Entrance = {
  spine: ['ViewGifts', 'ViewGifts'],
  title: 'icon_client_btn_title_2031',
  time: ['45', 'm'],
};
const signIn: Entrance = {
  spine: ['milu', 'idle'],
  title: 'icon_activity_title_34_1022',
  time: ['6', 'd', '2', 'h'],
  dot: true,
};
const left: readonly Entrance[] = [
  pig,
  { spine: ['icon_three_26', 'idle'], title: 'icon_three_title_26', time: ['1', 'd', '6', 'h'] },
  shop,
  { spine: ['weekbike', 'idle'], title: 'icon_activity_title_44_1042', time: ['2', 'd', '13', 'h'] },
  { icon: 'icon_client_btn_2003', title: 'icon_client_btn_title_2003', time: ['23', 'h', '10', 'm'] },
  { icon: 'icon_ex', title: 'icon_client_btn_title_2005' },
];
const right: readonly Entrance[] = [
  signIn,
  { spine: ['Returning_icon', '7Days'], title: 'icon_client_btn_title_2030', dot: true },
  { icon: 'icon_client_btn_2023', title: 'icon_client_btn_title_2023' },
  { icon: 'icon_client_btn_2008', title: 'icon_client_btn_title_2008', dot: true },
  { icon: 'icon_client_btn_2027', title: 'icon_client_btn_title_2027' },
  { spine: ['ViewGifts', 'ViewGifts'], title: 'icon_client_btn_title_2031' },
];

export const quiet = over('quiet', furnished(1060002, [price(-250, 108, '12'), price(236, 150, '14')]), {
  left: [shop, video],
  right: [signIn],
});
export const busy = over('busy', furnished(1060004), { left, right, center: 30, cards: true });
/** On a tall phone, one more entrance is visible in each column. */
export const tall = over('tall', furnished(1060002, [price(-250, 108, '12'), price(236, 150, '14')]), {
  left,
  right,
  shown: 5,
  cards: true,
});
