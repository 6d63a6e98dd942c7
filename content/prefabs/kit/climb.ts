// The page of a pass whose levels are islands in the sky. Beside the islands, a character climbs from level to level.
import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { SafeArea } from '#engine/components/SafeArea';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { NodeHolder } from '#framework/views/NodeHolder';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { artOf } from './art';
import { prefabsOf } from './cardScreens';
import { type GiftCell, giftCell, levelPrice, threeTracks } from './passes';
import { type PassScreen, passParts, sky } from './passScreen';
import { sprite } from './picture';
import { text, type } from './text';
import { named, screen } from './view';

const trail = artOf('remote/-passCard/trail/textures/pass');
const art = artOf('remote/-passCard/climb/textures/climb');

/** Size of a level's row. `mark` is the distance from the upper edge of the row to the number of the level. */
export const CLIMB_ROW = { width: 726, height: 298, mark: 196 } as const;
/** Free height below the first level. */
const FOOT_HEIGHT = 210;
const PATH_X = -311;
const MARK_Y = -CLIMB_ROW.mark;
const REWARD_SCALE = 1.12;

export interface ClimbRow {
  readonly level?: number;
  readonly reached?: boolean;
  /**
   * Points that the player has in this level, and points that the level needs. Only set for the player's current level.
   */
  readonly current?: readonly [has: number, needs: number];
  readonly progress?: number;
  readonly unlockable?: boolean;
  readonly normal?: GiftCell;
  readonly middle?: GiftCell;
  readonly high?: GiftCell;
}

/** The row of one level. Its origin is the middle of its upper edge. */
export function climbRow(name: string, look: ClimbRow = {}, place: NodeProps = {}): NodeDraft {
  const { level = 1, reached = false, current, progress = 0, unlockable = false } = look;
  const way = { anchor: [0.5, 0], size: [26, CLIMB_ROW.height] } as const;
  const fill = trail.picture('bar', 'vine', way);
  const bg = node(
    'bg',
    {},
    [],
    [
      art.picture('isle', 'isle', { at: [48, -238] }),
      node(
        'progress',
        { at: [PATH_X, MARK_Y] },
        [part(ProgressBar, { barSprite: componentOf(fill, Sprite), vertical: true, progress })],
        [trail.picture('stem', 'stem', way), fill],
      ),
      trail.picture('leaf_1', 'leaf', { at: [PATH_X + 30, MARK_Y + 176], angle: 28 }),
      trail.picture('leaf_2', 'leaf', { at: [PATH_X - 30, MARK_Y + 126], angle: -28, scale: [-1, 1] }),
      trail.picture('doing', 'bud', { at: [PATH_X, MARK_Y], scale: 1.1, active: !reached }),
      trail.picture('done', 'bloom', { at: [PATH_X, MARK_Y], scale: 1.1, active: reached }),
      text('level_label', String(level), {
        ...type.number,
        size: 32,
        color: reached ? color.gold9 : color.ink5,
        at: [PATH_X, MARK_Y + 2],
      }),
      ...(['normal', 'middle', 'high'] as const).map((track, i) =>
        node(
          'place',
          { at: [threeTracks.at[i] ?? 0, -126], scale: REWARD_SCALE },
          [],
          [giftCell(track, {}, look[track])],
        ),
      ),
      node(
        'speed_tip',
        { at: [PATH_X, MARK_Y - 66], size: [104, 38], active: current !== undefined },
        [sprite('pill', { size: [104, 38] })],
        [text('speed_value', (current ?? [0, 1]).join('/'), { ...type.number, size: 24, at: [0, 1], width: 92 })],
      ),
      levelPrice({ at: [PATH_X, MARK_Y - 66], active: unlockable }),
    ],
  );
  const size = [CLIMB_ROW.width, CLIMB_ROW.height] as const;
  return node(name, { ...place, anchor: [0.5, 1], size }, [part(NodeHolder, { nodes: named([bg]) })], [bg]);
}

/** A row of clouds behind the levels. */
const clouds = (name: string, puffs: readonly (readonly [x: number, y: number, scale: number])[]): NodeDraft =>
  node(
    name,
    { size: [CLIMB_ROW.width, CLIMB_ROW.height] },
    [],
    puffs.map(([x, y, scale], i) =>
      node(`puff_${i}`, { at: [x, y], scale }, [art.sprite('puff'), part(Opacity, { opacity: 120 })]),
    ),
  );

/** The prefabs of a level and of the clouds behind the levels. `climbScreen` loads them from its `folder`. */
export const climbRows = () => ({
  item: climbRow('item'),
  bgitem: clouds('bgitem', [
    [-250, 90, 0.7],
    [250, 40, 0.9],
  ]),
  bgitem2: clouds('bgitem2', [
    [60, 104, 0.8],
    [-285, -30, 0.6],
  ]),
});

export interface ClimbScreen extends PassScreen {
  /** Folder of the page and of its rows (`climbRows`). */
  readonly folder: string;
  /** Path of the character's spine animation. */
  readonly marker: string;
  readonly markerScale?: number;
  /** Path and animation of the effect that is played after the character has climbed. */
  readonly flourish?: readonly [spine: string, animation: string];
}

const SKY_COLORS = [0x63c2ff, 0xe4faff] as const;
const LIST_HEIGHT = 1334 - 500;
/** As wide as the hill at the bottom of the list. The rows are narrower. */
const LIST_WIDTH = 1000;
const fillParent = part(Widget, { left: 0, right: 0, top: 0, bottom: 0, mode: AlignMode.Always });

/** The page of a pass whose view extends `ClimbingPassView`. */
export function climbScreen(name: string, look: ClimbScreen): NodeDraft {
  const { folder, marker, markerScale = 0.62, colours = SKY_COLORS, shown = {} } = look;
  const [burst, bursts] = look.flourish ?? ['gameassets/roomshared-2/spine/complete', 'Big'];
  const { header, progress, heads, foot } = passParts({ ...look, colours }, false);
  const { rows = [] } = shown;
  const height = Math.max(LIST_HEIGHT, rows.length * CLIMB_ROW.height + FOOT_HEIGHT);
  const size = [LIST_WIDTH, LIST_HEIGHT] as const;
  const meadow = art.picture('meadow', 'hill', { anchor: [0.5, 0] });
  const content = node(
    'content',
    { anchor: [0.5, 1], at: [0, height - LIST_HEIGHT / 2], size: [CLIMB_ROW.width, height] },
    [],
    [
      node(
        'ground',
        { anchor: [0.5, 0], at: [0, -height], size: [0, 0] },
        [part(Widget, { bottom: 0, mode: AlignMode.Always })],
        [meadow],
      ),
      ...rows,
    ],
  );
  const list = node(
    'scroll_view',
    { at: [0, -250], size },
    [
      part(ScrollView, { content, horizontal: false, vertical: true }),
      part(QXTableView, { fillDirection: TableViewFillDirection.DownUp }),
      part(Widget, { top: 500, bottom: 0, horizontalCenter: 0 }),
    ],
    [node('view', { size }, [part(StencilMask), fillParent], [content])],
  );
  const figure = node(
    'marker',
    {
      at: [PATH_X, shown.level ? FOOT_HEIGHT - 667 + CLIMB_ROW.height * shown.level + MARK_Y + 48 : 0],
      scale: markerScale,
    },
    [part(Skeleton, { data: asset('spine', marker) })],
    [
      node('flourish', { at: [0, 90], scale: 1 / markerScale, active: false }, [
        part(Skeleton, { data: asset('spine', burst), defaultAnimation: bursts, loop: false }),
      ]),
    ],
  );
  return screen(
    name,
    {
      ...look,
      options: { showSnapshot: true, destroyWhenClose: true },
      assets: { prefabs: prefabsOf(folder, ['item', 'bgitem', 'bgitem2']), ...look.assets },
    },
    [
      sky(colours),
      node('safe_area', { size: [750, 1334] }, [part(SafeArea)], [header, list, heads, progress, foot, figure]),
    ],
  );
}
