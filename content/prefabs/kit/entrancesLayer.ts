// The layer above the room: two columns of entrances, the icons of two special cards, and the large entrance of one
// event.
import { GiftPackLayer } from '#activity/entrances/GiftPackLayer';
import { Label } from '#engine/components/Label';
import { SafeArea } from '#engine/components/SafeArea';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { asset, componentOf, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { MoveOutOfScreenAnimation } from '#framework/widgets/MoveOutOfScreenAnimation';
import { QXButton } from '#framework/widgets/QXButton';
import { press } from './buttons';
import { lookUp } from './cells';
import { ENTRANCES, type Entrance, entranceList, timeRow } from './entrances';
import { redDot } from './marks';
import { inline, sprite } from './picture';
import { sheetPicture } from './store';
import { text, type } from './text';

const SCREEN_SIZE = [750, 1334] as const;
const slideOut = part(MoveOutOfScreenAnimation);

/** Distances of the left column from the edges of the safe area. */
const LEFT_EDGES = { left: 4, top: 168 } as const;
const RIGHT_EDGES = { right: 4, top: 168 } as const;

export interface ExampleEntrances {
  readonly left?: readonly Entrance[];
  readonly right?: readonly Entrance[];
  /** Maximum number of visible entrances in each column. */
  readonly shown?: number;
  /** Number in the file name of the large entrance's animation, "EventIcon<number>". */
  readonly center?: 30 | 31 | 38 | 43 | 48 | 50;
  readonly cards?: boolean;
}

/**
 * Width of the touch area of a card's icon. The distance between the icons is the same, so that the areas don't
 * overlap.
 */
const TOUCH_SIZE = 88;

/** The icon of a special card. If `filled` is false, the icon is an empty disc until code sets the picture. */
const card = (
  name: string,
  shown: 'icon_vip_status' | 'icon_ad_status',
  x: number,
  filled: boolean,
  more: readonly NodeDraft[] = [],
): NodeDraft =>
  node(
    name,
    { at: [x, 0], size: [58, 58], touch: [TOUCH_SIZE, TOUCH_SIZE] },
    [sprite('disc', { size: [58, 58] }), press()],
    [
      filled
        ? sheetPicture('icon', ENTRANCES, shown, { size: [50, 50], at: [0, 1] })
        : node('icon', { size: [50, 50], at: [0, 1] }, [sprite('disc', { size: [50, 50] }, { tint: color.milk2 })]),
      ...more,
    ],
  );

const descendants = (draft: NodeDraft): readonly NodeDraft[] =>
  draft.children.flatMap((child) => [child, ...descendants(child)]);

/** The layer above the room. Code fills it; with `sample`, it shows example data. */
export function entrancesLayer(name: string, sample?: ExampleEntrances): NodeDraft {
  const { left = [], right = [], shown = 4, center, cards = false } = sample ?? {};
  const seen = (list: readonly Entrance[]) => Math.min(shown, list.length);
  const column = (which: string, list: readonly Entrance[], edge: object): NodeDraft =>
    entranceList(which, { active: list.length > 0 }, list, seen(list), edge);
  const time = timeRow(
    'timeContainer',
    cards ? ['24', 'd'] : undefined,
    { at: [62, 0], scale: 0.75, active: cards },
    84,
    ['time1', 'unit1', 'time2', 'unit2'],
  );
  const vip = card('vipButton', 'icon_vip_status', 12, cards, [
    redDot('red_dot', { at: [21, 21], scale: 0.8, active: false }),
  ]);
  const ad = card('adButton', 'icon_ad_status', 12 - TOUCH_SIZE, cards);
  const cardLayer = node(
    'cardLayer',
    { size: [210, 58], active: cards },
    // The icons of the cards are below the status bar.
    [slideOut, part(Widget, { left: 20, top: 100 })],
    [time, vip, ad],
  );
  const largeParts = [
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
  ];
  const large = node(
    'center_button',
    { size: [150, 136], anchor: [0.5, 0], active: center !== undefined },
    [press(), lookUp(largeParts), part(Widget, { right: 24, bottom: 146 })],
    largeParts,
  );
  const leftColumn = column('left_btn_list', left, LEFT_EDGES);
  const rightColumn = column('right_btn_list', right, RIGHT_EDGES);
  const area = node('safe_area', { size: SCREEN_SIZE }, [part(SafeArea)], [leftColumn, rightColumn, cardLayer, large]);
  const findInTime = (part: string): NodeDraft => {
    const found = descendants(time).find(({ data }) => data.name === part);
    if (!found) throw new Error(`The time of the cards has no "${part}".`);
    return found;
  };
  const code = part(GiftPackLayer, {
    left_btn_list: leftColumn,
    right_btn_list: rightColumn,
    center_button: large,
    cardLayer,
    vipButton: componentOf(vip, QXButton),
    adButton: componentOf(ad, QXButton),
    timeContainer: time,
    time1: componentOf(findInTime('time1'), Label),
    time2: componentOf(findInTime('time2'), Label),
    unit1: componentOf(findInTime('unit1'), Sprite),
    unit2: componentOf(findInTime('unit2'), Sprite),
  });
  return node(
    name,
    { size: SCREEN_SIZE },
    [part(Widget, { left: 0, right: 0, top: 0, bottom: 0 }), ...(sample ? [] : [code])],
    [area],
  );
}
