// What every live event shows: its page, its cell among the orders, and the window that opens and closes it.
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { Widget } from '#engine/components/Widget';
import { type ComponentDraft, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/FrameworkDefine';
import { progressBar } from './bars';
import { button, helpButton, press, roundButton } from './buttons';
import { atFoot, atTop, safely } from './cardScreens';
import { lookUp } from './cells';
import { countDot } from './marks';
import { hollow, ribbon } from './panels';
import { passGauge } from './passEntrance';
import { clock } from './people';
import { picture } from './picture';
import { within } from './place';
import { text, type } from './text';
import { dialog, screen, type ViewSettings } from './view';

export interface EventPage extends ViewSettings {
  readonly title: string;
  /** A gradient as large as the screen, under the cloth. */
  readonly ground: ComponentDraft;
  /** In the middle, 960 high: the rest of the screen belongs to title and foot. */
  readonly body: readonly NodeDraft[];
  /** Their origin is the middle of the lower edge. */
  readonly foot: readonly NodeDraft[];
  /** Beside the title, below the help; their origin is the middle of the upper edge. */
  readonly head?: readonly NodeDraft[];
  /** Between the ground and all the rest. */
  readonly behind?: readonly NodeDraft[];
  /** Over everything, as large as the screen. */
  readonly over?: readonly NodeDraft[];
  /** The status row stays above the title, for events that pay into it; their code moves it there. */
  readonly counters?: boolean;
  /** Without it nothing explains the rules. */
  readonly help?: boolean;
  /** What the clock says in the end. */
  readonly ended?: string;
  /** False where the page is a land of its own: no cloth lies over the ground. */
  readonly cloth?: boolean;
}

/** What the status row takes of the screen. */
const COUNTERS = 72;

/** The page of an event: "clock", "rule_btn" and "close_btn2" stand around its title. */
export function eventPage(name: string, look: EventPage) {
  const {
    title,
    ground,
    body,
    foot,
    head = [],
    behind = [],
    over = [],
    counters = false,
    help = true,
    ended = '已结束',
    cloth: hasCloth = true,
    ...settings
  } = look;
  const squares = node('squares', { size: [1536, 2304] }, [
    ...picture('', 'gingham-white', { size: [1536, 2304] }, { tiled: true }).parts,
    part(Opacity, { opacity: 110 }),
  ]);
  const cloth = node('cloth', { size: [1600, 2400] }, [ground, part(BlockInput)], hasCloth ? [squares] : []);
  return screen(
    name,
    {
      ...settings,
      options: {
        viewAnimation: ViewAnimation.Scale,
        hideWhenClickMask: false,
        // Players go back and forth between an event and the board.
        destroyWhenClose: true,
        destroyDelay: 60,
        ...settings.options,
      },
    },
    [
      cloth,
      ...behind,
      safely([
        node(
          'bg',
          { size: [750, 960], at: [0, -14] },
          [part(Widget, { horizontalCenter: 0, verticalCenter: -14 })],
          body,
        ),
        atTop('top', [
          node(
            'head',
            { at: [0, counters ? -COUNTERS : 0] },
            [],
            [
              ribbon('title', title, { at: [0, -74], width: 440 }),
              clock('clock', ended, { at: [0, -156] }),
              roundButton('close_btn2', 'sign-back', { at: [-315, -60] }),
              ...(help ? [helpButton('rule_btn', { at: [315, -60] })] : []),
              ...head,
            ],
          ),
        ]),
        atFoot('foot', foot),
      ]),
      ...over,
    ],
  );
}

const CARD = [132, 96] as const;

export interface EventCell {
  /** What it is about, 80 high: a picture or a figure. */
  readonly shows: NodeDraft;
  /** What flies in when it was earned: templates that code asks for. */
  readonly flying?: ComponentDraft;
  /** It also drives a pass: the bar is that of its level, which `followPass` fills. */
  readonly pass?: boolean;
  /** Nothing fills: "value" stands below the thing, where things that fly in are counted. */
  readonly counter?: boolean;
}

/** An event among the orders: "score" and "speed_bg" tell how far the next thing is, "value" how many one has. */
export function eventCell(name: string, { shows, flying, pass = false, counter = false }: EventCell): NodeDraft {
  const place = [0, -28] as const;
  const gauge = counter
    ? picture('count', 'pill', { size: [92, 38], at: place }, {}, [
        text('value', '4', { ...type.number, size: 28, at: [0, 1], width: 76 }),
      ])
    : progressBar('speed_bg', { width: 112, height: 26, at: place, label: '7/12', labelName: 'score' });
  const children = [
    // With the clock and two digits on the corner.
    node('guid_huangguang', { size: [CARD[0] + 26, 158], at: [0, 19] }),
    node('click_btn', { size: CARD, touch: [CARD[0], 150] }, [...picture('', 'card', { size: CARD }).parts, press()]),
    node('thing', { at: [0, 20] }, [], [shows]),
    ...(pass ? passGauge(112, place, 'before') : [gauge]),
    clock('clock', '已结束', { at: [0, 75], scale: 0.84 }),
    ...(counter ? [] : [countDot('reddot', '5', { at: [CARD[0] / 2 - 12, CARD[1] / 2 - 12], active: false }, 'value')]),
  ];
  return node(name, { size: CARD }, [lookUp(children), ...(flying ? [flying] : [])], children);
}

export interface EventWindow extends Omit<ViewSettings, 'options'> {
  readonly title: string;
  /** What the event is about, in the middle of a stage of 534 x 250. */
  readonly stage: readonly NodeDraft[];
  /** Two short lines. */
  readonly words: string;
  /** The same before the event begins, while the window counts down to it. */
  readonly soon?: string;
  readonly go: string;
  /** What shows in place of the words when the event is over, 534 x 190. */
  readonly result?: readonly NodeDraft[];
  /** Without a cross it is left by its buttons. */
  readonly closes?: boolean;
}

const HEIGHT = 660;

/** An event introduces itself, also before it begins; after its end the same window tells what came of it. */
export function eventWindow(
  name: string,
  { title, stage, words, soon, go, result, ...settings }: EventWindow,
): NodeDraft {
  const at = within(630, HEIGHT);
  const told = (what: string, label = 'words') => [
    text(label, what, { ...type.body, size: 28, at: [0, 46], width: 520, wraps: true }),
  ];
  return dialog(name, { ...settings, title, height: HEIGHT, options: { destroyWhenClose: true } }, [
    hollow('stage', { at: at(315, 210), size: [534, 250] }, stage),
    node('open_layer', { at: at(315, 424) }, [], told(words, 'open_words')),
    ...(soon ? [node('soon_layer', { at: at(315, 424), active: false }, [], told(soon))] : []),
    node(
      'off_line_layer',
      { at: at(315, 440), active: false },
      [],
      [...(result ?? []), button('over_btn', '好的', { size: 'L', width: 360, at: [0, 440 - HEIGHT + 88] })],
    ),
    clock('clock', '已结束', { at: at(315, 350) }),
    button('goto_btn', go, { size: 'L', width: 360, at: at(315, HEIGHT - 88) }),
  ]);
}
