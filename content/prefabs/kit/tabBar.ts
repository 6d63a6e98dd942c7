// The tab bar at the lower edge of the screen. Its tabs open pages such as the room and the board.
import type { RedDotType } from '#common/redDots/RedDotType';
import { Label } from '#engine/components/Label';
import { SafeArea } from '#engine/components/SafeArea';
import { Widget } from '#engine/components/Widget';
import { componentOf, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { color, fontSize } from '#framework/constants/style';
import { QXButton } from '#framework/widgets/QXButton';
import { SpriteTimer } from '#framework/widgets/SpriteTimer';
import { TabBar } from '#shell/tabs/TabBar';
import { TabBarItem } from '#shell/tabs/TabBarItem';
import { press } from './buttons';
import { type MainPicture, mainFrame, mainIcon } from './main';
import { dotFor } from './marks';
import { picture, sprite } from './picture';
import { text, type } from './text';
import { screen } from './view';

const WIDTH = 750;
const HEIGHT = 128;
/** Height of a tab, including the space above the bar for the picture of the selected tab. */
const TAB_HEIGHT = 168;
/** Scale of a tab's picture, and of the distance by which the picture rises when the tab is selected. */
const PICTURE_SCALE = 0.62;
const TAB_WIDTH = WIDTH * 0.18;
const SELECTED_WIDTH = WIDTH * 0.28;

export interface Tab {
  readonly name: string;
  readonly label: string;
  readonly icon: MainPicture;
  readonly page?: string;
  /** Type of the red dot on the tab. */
  readonly news?: RedDotType;
  /** True if the tab can show a remaining time. */
  readonly counts?: boolean;
}

const placeOf = (index: number) => [TAB_WIDTH * (index + 0.5) - WIDTH / 2, (TAB_HEIGHT - HEIGHT) / 2] as const;

/**
 * Returns a background and a timer for the remaining time. The timer shows only the largest unit, such as "6天" (6
 * days).
 */
function timer(): readonly [bg: NodeDraft, timer: NodeDraft] {
  const at = [0, -20] as const;
  const unit = (name: string, sign: string) =>
    [
      text(`${name}_time`, '6', { ...type.number, size: 22, color: color.white, at: [-12, 0] }),
      text(name, sign, { ...type.name, size: fontSize.least, color: color.white, at: [14, 0] }),
    ] as const;
  const [day, hour, minute, second] = [
    unit('day', '天'),
    unit('hour', '时'),
    unit('minute', '分'),
    unit('second', '秒'),
  ];
  const shown = part(SpriteTimer, {
    short: true,
    dayTime: componentOf(day[0], Label),
    day: day[1],
    hourTime: componentOf(hour[0], Label),
    hour: hour[1],
    minuteTime: componentOf(minute[0], Label),
    minute: minute[1],
    seoncdTime: componentOf(second[0], Label),
    second: second[1],
  });
  return [
    picture('timer_bg', 'chip', { at, size: [84, 32] }),
    node('timer', { at }, [shown], [...day, ...hour, ...minute, ...second]),
  ];
}

function item({ name, label, icon, page = '', news, counts }: Tab, index: number): NodeDraft {
  const shown = mainIcon(name === 'room' ? 'icon' : 'picture', 84 / PICTURE_SCALE, icon);
  const container = node('container', { scale: 0.85 }, [], [shown]);
  const lift = node('lift', { at: [0, -7], scale: PICTURE_SCALE }, [], [container]);
  const title = text('text', label, { ...type.name, size: 30, color: color.coral7, at: [0, -37], active: false });
  const caption = text('caption', label, { ...type.name, size: 24, at: [0, -52] });
  const lock = node(
    'locked',
    { active: false },
    [],
    [mainIcon('shadow', 71, icon, { at: [0, -7] }), picture('lock', 'lock', { size: [40, 40], at: [30, -10] })],
  );
  // The red dot is hidden while the tab is selected or locked.
  const red = node('red', { at: [32, 16] }, [], news === undefined ? [] : [dotFor([news])]);
  const time = counts ? timer() : undefined;
  const parts = { container, icon: shown, text: title, caption, locked: lock, red, viewController: page };
  return node(
    `item_${name}`,
    { at: placeOf(index), size: [TAB_WIDTH, TAB_HEIGHT] },
    [
      part(QXButton, { scaleR: 1 }),
      part(TabBarItem, { ...parts, ...(time && { bg: time[0], timer: componentOf(time[1], SpriteTimer) }) }),
    ],
    [lift, title, caption, lock, ...(time ?? []), red],
  );
}

/** A button that leaves the pages of the tab bar. It has the position of the tab with the index `stage`. */
export const leaveButton = (name: string, label: string, stage: number): NodeDraft =>
  node(
    name,
    { at: placeOf(stage), size: [TAB_WIDTH, TAB_HEIGHT] },
    [press()],
    [
      picture('home', 'home', { at: [0, 3], size: [74, 74] }),
      text('out', label, { ...type.name, size: 24, at: [0, -52] }),
    ],
  );

/** The tab bar. `more` adds nodes in front of the tabs. */
export function tabScreen(name: string, tabs: readonly Tab[], more: readonly NodeDraft[] = []): NodeDraft {
  const items = tabs.map(item);
  const indicator = node('indicator', { size: [SELECTED_WIDTH, 180], at: [0, -2] }, [
    sprite('card', { size: [SELECTED_WIDTH, 180] }),
  ]);
  const bar = node(
    'tab_bar',
    { size: [WIDTH, HEIGHT], at: [0, HEIGHT / 2 - 667] },
    [
      part(Widget, { bottom: 0, horizontalCenter: 0 }),
      part(TabBar, { items: items.map((each) => componentOf(each, TabBarItem)), indicator }),
    ],
    [
      node('ground', { size: [2400, 138], at: [0, 0] }, [sprite('tabbar', { size: [2400, 138] }, { tiled: true })]),
      indicator,
      // Fills the area of the device's navigation bar.
      picture('foot', 'white', { size: [2400, 160], at: [0, -HEIGHT / 2 - 80] }, { tint: color.milk1 }),
      ...items,
      ...more,
    ],
  );
  return screen(
    name,
    {
      options: { showMask: false, viewLayer: ViewLayer.Content, viewAnimation: ViewAnimation.Default },
      assets: { sprites: [mainFrame('icon_build'), mainFrame('icon_build01')] },
    },
    [node('safe_area', { size: [750, 1334] }, [part(SafeArea)], [bar])],
  );
}
