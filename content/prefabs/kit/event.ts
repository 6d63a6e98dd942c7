// The prefabs that live events share: a page, a cell for the order bar, and a window that introduces the event and
// shows its result.
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { Widget } from '#engine/components/Widget';
import { type ComponentDraft, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { FitHeight } from '#framework/widgets/FitHeight';
import { progressBar } from './bars';
import { button, helpButton, press, roundButton } from './buttons';
import { atBottom, atTop, inSafeArea } from './cardScreens';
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
  /** Background picture or colour of the whole screen, below the checked pattern. */
  readonly ground: ComponentDraft;
  /** Nodes in the middle of the page, in an area 960 units high. The area gets smaller on low screens. */
  readonly body: readonly NodeDraft[];
  /** Nodes at the lower edge of the safe area. Their origin is the middle of this edge. */
  readonly foot: readonly NodeDraft[];
  /**
   * Nodes around the title. Their origin is the middle of the safe area's upper edge, or 72 units lower if
   * `hasStatusBar` is true.
   */
  readonly head?: readonly NodeDraft[];
  /** Nodes between the background and everything else. */
  readonly behind?: readonly NodeDraft[];
  /** Nodes above everything else, positioned from the middle of the screen. */
  readonly over?: readonly NodeDraft[];
  /** Moves the title down to leave space for the status bar. The event's code must show the status bar there. */
  readonly hasStatusBar?: boolean;
  /** Adds the button that opens the help window. True by default. */
  readonly help?: boolean;
  /** Text of the clock after the end of the event. */
  readonly ended?: string;
  /** False to leave out the checked pattern above the background. */
  readonly cloth?: boolean;
}

const STATUS_BAR_HEIGHT = 72;
/** Height of the area in the middle of the page. */
const BODY_HEIGHT = 960;
/** Height that the title and the foot of the page need above and below this area. */
const MIN_MARGINS = 340;

/** The page of an event, with a clock and buttons around its title. */
export function eventPage(name: string, look: EventPage) {
  const {
    title,
    ground,
    body,
    foot,
    head = [],
    behind = [],
    over = [],
    hasStatusBar = false,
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
        // The closed page stays in memory for a minute, because players often switch between the event and the board.
        destroyWhenClose: true,
        destroyDelay: 60,
        ...settings.options,
      },
    },
    [
      cloth,
      ...behind,
      inSafeArea([
        node(
          'bg',
          { size: [750, BODY_HEIGHT], at: [0, -14] },
          [part(Widget, { horizontalCenter: 0, verticalCenter: -14 }), part(FitHeight, { margins: MIN_MARGINS })],
          body,
        ),
        atTop('top', [
          node(
            'head',
            { at: [0, hasStatusBar ? -STATUS_BAR_HEIGHT : 0] },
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
        atBottom('foot', foot),
      ]),
      ...over,
    ],
  );
}

const CARD_SIZE = [132, 96] as const;

export interface EventCell {
  /** Picture or character of the event. */
  readonly shows: NodeDraft;
  /**
   * A component with the pictures that move to the cell when the player earns something for the event, such as points.
   */
  readonly flying?: ComponentDraft;
  /** True to show the level and the progress of the event's pass (see `followPass`). */
  readonly pass?: boolean;
  /** Shows an amount ("value") instead of a progress bar. */
  readonly counter?: boolean;
}

/** The cell of an event in the order bar: its picture, its remaining time, and a progress bar or an amount. */
export function eventCell(name: string, { shows, flying, pass = false, counter = false }: EventCell): NodeDraft {
  const place = [0, -28] as const;
  const gauge = counter
    ? picture('count', 'pill', { size: [92, 38], at: place }, {}, [
        text('value', '4', { ...type.number, size: 28, at: [0, 1], width: 76 }),
      ])
    : progressBar('speed_bg', { width: 112, height: 26, at: place, label: '7/12', labelName: 'score' });
  const children = [
    // The area that a tutorial highlights. It includes the clock and the number on the corner.
    node('guid_huangguang', { size: [CARD_SIZE[0] + 26, 158], at: [0, 19] }),
    node('click_btn', { size: CARD_SIZE, touch: [CARD_SIZE[0], 150] }, [
      ...picture('', 'card', { size: CARD_SIZE }).parts,
      press(),
    ]),
    node('thing', { at: [0, 20] }, [], [shows]),
    ...(pass ? passGauge(112, place, 'before') : [gauge]),
    clock('clock', '已结束', { at: [0, 75], scale: 0.88 }),
    ...(counter
      ? []
      : [countDot('reddot', '5', { at: [CARD_SIZE[0] / 2 - 12, CARD_SIZE[1] / 2 - 12], active: false }, 'value')]),
  ];
  return node(name, { size: CARD_SIZE }, [lookUp(children), ...(flying ? [flying] : [])], children);
}

export interface EventWindow extends Omit<ViewSettings, 'options'> {
  readonly title: string;
  /** Nodes that show what the event is about, positioned from the middle of an area of 534 x 250. */
  readonly stage: readonly NodeDraft[];
  /** A short description of the event. */
  readonly words: string;
  /** Description that is shown until the event begins. */
  readonly soon?: string;
  readonly go: string;
  /** Nodes that replace the description after the end of the event. */
  readonly result?: readonly NodeDraft[];
  /** False to leave out the close button. */
  readonly closes?: boolean;
}

const HEIGHT = 660;

/** A window that can introduce an event, and show the result after its end. */
export function eventWindow(
  name: string,
  { title, stage, words, soon, go, result, ...settings }: EventWindow,
): NodeDraft {
  const at = within(630, HEIGHT);
  const description = (what: string, label = 'words') => [
    text(label, what, { ...type.body, size: 28, at: [0, 46], width: 520, wraps: true }),
  ];
  return dialog(name, { ...settings, title, height: HEIGHT, options: { destroyWhenClose: true } }, [
    hollow('stage', { at: at(315, 210), size: [534, 250] }, stage),
    node('open_layer', { at: at(315, 424) }, [], description(words, 'open_words')),
    ...(soon ? [node('soon_layer', { at: at(315, 424), active: false }, [], description(soon))] : []),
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
