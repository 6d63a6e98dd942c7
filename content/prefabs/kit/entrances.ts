// The event entrances beside the room: two columns of round buttons that can be folded. Each entrance consists of four
// nodes in four layers, so that pictures of one atlas are drawn together.
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Opacity } from '#engine/components/Opacity';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { AssetHolder } from '#framework/views/AssetHolder';
import { MoveOutOfScreenAnimation } from '#framework/widgets/MoveOutOfScreenAnimation';
import { RemoteSprite } from '#framework/widgets/RemoteSprite';
import { press } from './buttons';
import { lookUp } from './cells';
import { dotFor, redDot } from './marks';
import { type Frame, icon, inline, picture, sprite } from './picture';
import { sheetPicture } from './store';
import { text, type } from './text';

export const ENTRANCES = 'remote/-activity/entrybuttons-j/icon/button_icon';
const FOLDER = 'remote/-activity/entrybuttons-j/prefab/';
type Picture = AtlasFrames[typeof ENTRANCES];

/** Size of an entrance before `SCALE` is applied. */
const CELL_SIZE = [124, 120] as const;
const GAP = 18;
const SCALE = 0.75;
/** Height of the area for the button that folds the column. */
const FOOT_HEIGHT = 48;
/** Position of the round background ("medal"), from the middle of the entrance. */
const MEDAL_POSITION = [0, 7] as const;
const NAME_POSITION = [0, -29] as const;
const TIME_POSITION = [0, -61] as const;

/** Example data for one entrance. In the game, code fills the entrances. */
export interface Entrance {
  readonly icon?: Picture;
  readonly spine?: readonly [file: string, animation: string];
  readonly title?: Picture;
  readonly time?: readonly [number: string, unit: 'd' | 'h' | 'm' | 's', number?: string, unit?: 'd' | 'h' | 'm' | 's'];
  readonly over?: 'open_soon' | 'activity_over';
  readonly dot?: boolean;
}

const view = (name: string, children: readonly NodeDraft[], button = false): NodeDraft =>
  node(name, { size: CELL_SIZE }, [lookUp(children), ...(button ? [press()] : [])], children);

/** A picture of the entrances' atlas. Without `shown`, code sets the picture. */
const sheet = (name: string, shown: Picture | undefined, place: NodeProps = {}): NodeDraft =>
  shown
    ? sheetPicture(name, ENTRANCES, shown, place)
    : node(name, place, [part(Sprite, { sizeMode: place.size ? SpriteSize.Custom : SpriteSize.Raw })]);

const DOT_PLACE = { at: [42, 30], size: [34, 34] } as const;

const medal: Frame = 'medal-mint';

export const ground = (shown: Frame = medal): NodeDraft =>
  view('activity_btn_bg', [
    picture('medal', shown, { at: MEDAL_POSITION, size: [98, 98] }),
    sheet('icon_bg', undefined, { at: MEDAL_POSITION, size: [98, 98], active: false }),
  ]);

export const figure = ({ spine }: Entrance = {}): NodeDraft =>
  view('activity_other_content', [
    node('spine', { at: MEDAL_POSITION, scale: 0.8, active: Boolean(spine) }, [
      part(
        Skeleton,
        spine
          ? { data: asset('spine', `remote/-activity/entrybuttons-j/spine/${spine[0]}`), defaultAnimation: spine[1] }
          : {},
      ),
    ]),
    node('remote_image', { at: MEDAL_POSITION, size: [82, 82], active: false }, [part(RemoteSprite)]),
  ]);

export const content = ({ icon: shown, title, dot }: Entrance = {}): NodeDraft =>
  view(
    'activity_btn',
    [
      sheet('image', shown, { at: MEDAL_POSITION, size: [86, 86] }),
      sheet('tittle', title, { at: NAME_POSITION, active: Boolean(title) }),
      dot ? redDot('red_dot', DOT_PLACE) : dotFor([], 'red_dot', { ...DOT_PLACE, active: false }),
    ],
    true,
  );

const digits = { ...type.number, size: 28, color: color.white } as const;

/** The remaining time on a dark ground: one or two numbers with their units. */
export function timeRow(
  name: string,
  time: Entrance['time'],
  place: NodeProps = {},
  width = 116,
  [number1, unit1, number2, unit2]: readonly [string, string, string, string] = [
    'time_1',
    'unit_1',
    'time_2',
    'unit_2',
  ],
): NodeDraft {
  const [first = '', firstUnit, second = '', secondUnit] = time ?? [];
  const size = [width, 34] as const;
  return node(
    name,
    { ...place, size },
    [sprite('chip', { size })],
    [
      inline('row', -4, { at: [2, 0] }, [
        text(number1, first, digits),
        sheet(unit1, firstUnit),
        text(number2, second, digits),
        sheet(unit2, secondUnit),
      ]),
    ],
  );
}

export const words = ({ time, over }: Entrance = {}): NodeDraft =>
  view('activity_text', [
    timeRow('time_container', time, { at: TIME_POSITION, active: Boolean(time) }),
    sheet('open_soon', over === 'open_soon' ? over : undefined, { at: [0, 4], active: over === 'open_soon' }),
    sheet('activity_over', over === 'activity_over' ? over : undefined, {
      at: TIME_POSITION,
      active: over === 'activity_over',
    }),
  ]);

const layer = (name: string, size: readonly [number, number], gap: number, children: readonly NodeDraft[]): NodeDraft =>
  node(
    name,
    { size, anchor: [0.5, 1] },
    [part(Layout, { type: LayoutType.Vertical, resizeMode: ResizeMode.Container, spacingY: gap })],
    children,
  );

/**
 * A column of entrances that the player can fold. In the game, code adds the entrances. In example data, `entrances`
 * lists them, and `shown` is the number of visible ones.
 */
export function entranceList(
  name: string,
  place: NodeProps = {},
  entrances: readonly Entrance[] = [],
  shown = entrances.length,
  edge: object = {},
  gap = GAP,
): NodeDraft {
  const height = Math.max(1, shown) * (CELL_SIZE[1] + gap) + (entrances.length > shown ? 60 : 0);
  const size = [CELL_SIZE[0], height] as const;
  const long = [CELL_SIZE[0], Math.max(1, entrances.length) * (CELL_SIZE[1] + gap)] as const;
  const inside = node(
    'content',
    { size: long, anchor: [0.5, 1] },
    [],
    [
      layer(
        'btn_icon_bg',
        long,
        gap,
        entrances.map(() => ground()),
      ),
      layer('btn_other', long, gap, entrances.map(figure)),
      layer('btn_content', long, gap, entrances.map(content)),
      layer('btn_text', long, gap, entrances.map(words)),
    ],
  );
  const scroll = node(
    'scroll',
    { size, anchor: [0.5, 1] },
    [
      part(ScrollView, { content: inside, vertical: true, horizontal: false }),
      part(StencilMask),
      part(Widget, { top: 0, bottom: FOOT_HEIGHT, mode: AlignMode.Always }),
    ],
    [inside],
  );
  // Code flips this node vertically when the column is opened or folded, so its disc must be symmetrical.
  const direction = node(
    'list_direction',
    { scale: [1, -1], size: [44, 44] },
    [],
    [
      picture('lip', 'disc', { size: [46, 46] }, { tint: color.milk4 }),
      picture('face', 'disc', { size: [40, 40] }),
      picture('arrow', 'sign-next', { size: [30, 30], angle: -90 }, { tint: color.ink5 }),
    ],
  );
  // Code sets the x position of the red dot to 47 or -47. The parent's scale of 0.45 turns this into 21, which is about
  // the edge of the disc.
  const red = dotFor([], 'red', { at: [47, 36], size: [62, 62], active: false });
  const shoulder = node('shoulder', { scale: 0.45 }, [], [red]);
  const fold = node(
    'click_btn',
    { size: [84, 46], touch: [120, 88], at: [0, 23 - height - FOOT_HEIGHT], active: entrances.length > 3 },
    [press(), part(Widget, { bottom: 0, mode: AlignMode.Always })],
    [direction, shoulder],
  );
  const children = [scroll, fold];
  return node(
    name,
    { ...place, size: [CELL_SIZE[0], height + FOOT_HEIGHT], anchor: [0.5, 1], scale: SCALE },
    [
      part(Sprite),
      lookUp(children),
      part(AssetHolder, {
        prefabs: ['activity_btn_bg', 'activity_other_content', 'activity_btn', 'activity_text'].map((each) =>
          asset('prefab', FOLDER + each),
        ),
      }),
      part(MoveOutOfScreenAnimation),
      part(Widget, edge),
    ],
    children,
  );
}

/** A picture of what the player has earned for an event, such as points. Code moves the picture to its target. */
export const earnedPoints = (name: string, thing: NodeDraft | Frame): NodeDraft => {
  const shown = typeof thing === 'string' ? icon('sprite', 96, {}, thing) : thing;
  const children = [
    picture('light', 'glow', { size: [220, 220] }, { tint: color.gold3, additive: true }),
    node('icon', { size: [96, 96] }, [], [shown]),
  ];
  return node(name, { size: [96, 96] }, [part(Opacity), lookUp(children)], children);
};
