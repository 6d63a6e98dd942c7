// The panel over a room, in which the player builds furniture.
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { dimOpacity } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { closeButton } from '../../../kit/buttons';
import { scroll } from '../../../kit/lists';
import { panel, ribbon } from '../../../kit/panels';
import { roomProgress } from '../../../kit/roomProgress';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

/**
 * Distance from the lower edge of `view_node` up to the upper edge of the panel. `ORIGIN_Y` is the distance from the
 * same lower edge up to the origin of the `container` node.
 */
const HEIGHT = 632;
const ORIGIN_Y = 97;
/** Converts a distance from the panel's upper edge to a y position. */
const below = (top: number): number => HEIGHT - ORIGIN_Y - top;
const HIDDEN_HEIGHT = 140;

const placed = (
  draft: NodeDraft,
  fields: Partial<Record<'left' | 'right', number>>,
  children = draft.children,
): NodeDraft => node(draft.data.name, draft.data, [...draft.parts, part(Widget, fields)], children);
/** Makes a node as wide as its parent, plus `beyond` on both sides. */
const across = (draft: NodeDraft, beyond = 0, children = draft.children): NodeDraft =>
  placed(draft, { left: -beyond, right: -beyond }, children);

const paper = panel('panel', { size: [878, HEIGHT + HIDDEN_HEIGHT], at: [0, below((HEIGHT + HIDDEN_HEIGHT) / 2)] });

const pieces = scroll('scroll_view', {
  size: [833, 326],
  sideways: true,
  gap: 14,
  padding: 60,
  at: [0, below(455)],
});
const window = pieces.children.map((view) => across(view));

const sheet = node(
  'container',
  { size: [833, 0], at: [0, -570] },
  [part(Widget, { left: 0, right: 0 })],
  [
    across(paper, 22),
    ribbon('title', '布置小屋', { at: [0, below(4)] }),
    roomProgress(560, { at: [0, below(172)] }),
    // Visible if the last room of the main game is finished.
    text('house_complete', '', { ...type.name, at: [0, below(114)], active: false }, [
      part(i18nLabel, { i18nKey: 'house_complete' }),
    ]),
    across(pieces, 0, window),
    placed(closeButton({ at: [372, below(18)] }), { right: 4 }),
  ],
);

export default screen(
  'build_room_view',
  {
    options: { maskOpacity: dimOpacity.room },
    assets: { prefabs: [asset('prefab', 'gameassets/-views/buildroom/build_room_item')] },
  },
  [node('view_node', { size: [833, 1334], scale: 0.9 }, [], [sheet])],
);
