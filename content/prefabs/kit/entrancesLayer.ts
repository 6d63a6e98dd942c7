// What lies over the room for events and offers: two columns, the two cards that one owns or not, and the large entrance.
import { SafeArea } from '#engine/components/SafeArea';
import { Skeleton } from '#engine/components/Skeleton';
import { Widget } from '#engine/components/Widget';
import { asset, type Draft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { MoveOutOfScreenAnimation } from '#framework/widgets/MoveOutOfScreenAnimation';
import { press } from './buttons';
import { lookUp } from './cells';
import { ENTRANCES, type Entrance, entranceList, timeRow } from './entrances';
import { inline, sprite } from './picture';
import { sheetPicture } from './store';
import { text, type } from './text';

const SCREEN = [750, 1334] as const;
const leaves = part(MoveOutOfScreenAnimation);

/** Both columns begin below the counters; the right one also below the menu. */
const LEFT = { left: 4, top: 130 } as const;
const RIGHT = { right: 4, top: 168 } as const;

export interface Filled {
  readonly left?: readonly Entrance[];
  readonly right?: readonly Entrance[];
  /** How many of a column are to be seen. */
  readonly shown?: number;
  /** The number of the large event. */
  readonly center?: 30 | 31 | 38 | 43 | 48 | 50;
  readonly cards?: boolean;
}

/** Grey while the card is not owned. */
const card = (name: string, shown: 'icon_vip_status' | 'icon_ad_status', x: number, filled: boolean): Draft =>
  node(
    name,
    { at: [x, 0], size: [48, 48], touch: [88, 88] },
    [sprite('disc', { size: [48, 48] }), press()],
    [
      filled
        ? sheetPicture('icon', ENTRANCES, shown, { size: [42, 42], at: [0, 1] })
        : node('icon', { size: [42, 42], at: [0, 1] }, [sprite('disc', { size: [42, 42] }, { tint: color.milk2 })]),
    ],
  );

export function entrancesLayer(name: string, filled: Filled = {}): Draft {
  const { left = [], right = [], shown = 4, center, cards = false } = filled;
  const seen = (list: readonly Entrance[]) => Math.min(shown, list.length);
  const column = (which: string, list: readonly Entrance[], edge: object): Draft => {
    const made = entranceList(which, { active: list.length > 0 }, list, seen(list), edge);
    return made;
  };
  const cardLayer = node(
    'cardLayer',
    { size: [184, 48], active: cards },
    [leaves, part(Widget, { left: 12, top: 80 })],
    [
      timeRow('timeContainer', cards ? ['24', 'd'] : undefined, { at: [-20, 0], scale: 0.75, active: cards }, 100),
      card('vipButton', 'icon_vip_status', -68, cards),
      card('adButton', 'icon_ad_status', 50, cards),
    ],
  );
  const large = node(
    'center_button',
    { size: [150, 136], anchor: [0.5, 0], active: center !== undefined },
    [press(), part(Widget, { right: 24, bottom: 146 })],
    [
      node('spine', { at: [0, 60] }, [
        part(
          Skeleton,
          center
            ? {
                data: asset('spine', `remote/-activity/entrybuttons-j/center/EventIcon${center}`),
                defaultAnimation: 'EventIcon',
              }
            : {},
        ),
      ]),
      node(
        'layout',
        { at: [0, 8], size: [130, 34] },
        [sprite('chip', { size: [130, 34] })],
        [
          inline('time', 4, {}, [
            text('timeLabel', '2天13时', { ...type.name, size: 22, color: color.white }),
            text('online_but_close', '活动结束', { ...type.name, size: 22, color: color.white, active: false }),
          ]),
        ],
      ),
      node(
        'open_soon',
        { at: [0, 38], active: false },
        [],
        [text('open_soon_label', '即将开始', { ...type.name, size: 24, on: 'gold' })],
      ),
    ],
  );
  const children = [column('left_btn_list', left, LEFT), column('right_btn_list', right, RIGHT), cardLayer, large];
  const area = node('safe_area', { size: SCREEN }, [part(SafeArea)], children);
  return node(name, { size: SCREEN }, [lookUp([area]), part(Widget, { left: 0, right: 0, top: 0, bottom: 0 })], [area]);
}
