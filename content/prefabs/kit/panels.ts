import { BlockInput } from '#engine/components/BlockInput';
import { type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { PopIn } from '#framework/widgets/PopIn';
import { type Frame, picture, sprite } from './picture';
import { text, type } from './text';

export interface Sized extends NodeProps {
  readonly size: readonly [width: number, height: number];
}

/** A slab of the kit with things on it, placed from its middle. */
const slab =
  (shown: Frame) =>
  (name: string, place: Sized, children: readonly NodeDraft[] = []): NodeDraft =>
    node(name, place, [sprite(shown, place)], children);

/** The paper of pop-ups and sheets; touches end on it. */
export const panel = (name: string, place: Sized, children: readonly NodeDraft[] = []): NodeDraft =>
  node(name, place, [sprite('panel', place), part(BlockInput)], children);

/** A raised sheet: list rows, orders, the information bar. */
export const card = slab('card');
/** A card that is ready, or the player's own among others. */
export const readyCard = slab('card-ready');
/** A hollow in a panel: rows of settings, the ground of lists. */
export const hollow = slab('inset');
/** A small hollow for one wanted thing. */
export const cell = slab('want');
/** The same when the thing is there. */
export const doneCell = slab('want-ok');
/** The wooden tray of the board, or the frame of a picture. */
export const tray = slab('frame');
/** The ground of what is for sale, under a white cloth; one in a window. */
export const offer = slab('offer');

/** A thin line between rows. */
export const line = (name: string, width: number, place: NodeProps = {}): NodeDraft =>
  picture(name, 'line', { ...place, size: [width, 3] }, { tint: color.milk3 });

export interface RibbonOptions extends Omit<NodeProps, 'size'> {
  readonly width?: number;
  readonly labelName?: string;
  /** More components for the title. */
  readonly labelParts?: readonly ComponentDraft[];
}

/** How far the ribbon's band lies above the middle of its picture. */
const BAND = 12;
const STITCH = 18;

/** The title of a pop-up on its ribbon, at most 9 letters; it leaves the corner to the close button. */
export function ribbon(name: string, title: string, options: RibbonOptions = {}): NodeDraft {
  const { width = title.length < 4 ? 420 : 480, labelName = 'title_label', labelParts, ...place } = options;
  const where: Sized = { ...place, size: [width, 118] };
  const seam = Math.floor((width - 130) / STITCH) * STITCH;
  const stitches = [BAND + 27, BAND - 29].map((y, i) =>
    picture(i ? 'lower_seam' : 'upper_seam', 'stitch', { at: [0, y], size: [seam, 6] }, { tiled: true }),
  );
  const room = width - 124;
  const size = Math.min(type.ribbon.size, Math.floor(room / title.length) - type.ribbon.spacing);
  const label = text(labelName, title, { ...type.ribbon, size, at: [0, BAND], width: room }, labelParts);
  return node(name, where, [sprite('ribbon', where), part(PopIn, { delay: 0.12 })], [...stitches, label]);
}
