import { BlockInput } from '#engine/components/BlockInput';
import { type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { PopIn } from '#framework/widgets/PopIn';
import { type Frame, picture, sprite } from './picture';
import { text, type } from './text';

export interface Sized extends NodeProps {
  readonly size: readonly [width: number, height: number];
}

/** Returns a function that creates nodes with the background `shown`. */
const background =
  (shown: Frame) =>
  (name: string, place: Sized, children: readonly NodeDraft[] = []): NodeDraft =>
    node(name, place, [sprite(shown, place)], children);

/** The background of windows and sheets. It blocks touches on nodes behind it. */
export const panel = (name: string, place: Sized, children: readonly NodeDraft[] = []): NodeDraft =>
  node(name, place, [sprite('panel', place), part(BlockInput)], children);

/** A background that looks raised, such as for list rows, orders and the information bar. */
export const card = background('card');
/** A raised background with a green border, such as for the player's own row in a ranking. */
export const readyCard = background('card-ready');
/** A background that looks sunken, such as for lists and settings. */
export const hollow = background('inset');
/** A small background that looks sunken, such as for an item that an order needs. */
export const cell = background('want');
/** The background of a needed item that the player has. */
export const doneCell = background('want-ok');
/** The wooden frame of the board or of a picture. */
export const tray = background('frame');
/** A purple background, such as for goods that are for sale. */
export const offer = background('offer');

export const line = (name: string, width: number, place: NodeProps = {}): NodeDraft =>
  picture(name, 'line', { ...place, size: [width, 3] }, { tint: color.milk3 });

export interface RibbonOptions extends Omit<NodeProps, 'size'> {
  readonly width?: number;
  readonly labelName?: string;
  /** Additional components for the title. */
  readonly labelParts?: readonly ComponentDraft[];
}

/** y position of the title: the middle of the ribbon's band, measured from the middle of the picture. */
const BAND_Y = 12;
const STITCH_WIDTH = 18;

/** The title of a window on a ribbon. A long title gets a smaller font. */
export function ribbon(name: string, title: string, options: RibbonOptions = {}): NodeDraft {
  const { width = title.length < 4 ? 420 : 480, labelName = 'title_label', labelParts, ...place } = options;
  const where: Sized = { ...place, size: [width, 118] };
  const seam = Math.floor((width - 130) / STITCH_WIDTH) * STITCH_WIDTH;
  const stitches = [BAND_Y + 27, BAND_Y - 29].map((y, i) =>
    picture(i ? 'lower_seam' : 'upper_seam', 'stitch', { at: [0, y], size: [seam, 6] }, { tiled: true }),
  );
  const room = width - 124;
  const size = Math.min(type.ribbon.size, Math.floor(room / title.length) - type.ribbon.spacing);
  const label = text(labelName, title, { ...type.ribbon, size, at: [0, BAND_Y], width: room }, labelParts);
  return node(name, where, [sprite('ribbon', where), part(PopIn, { delay: 0.12 })], [...stitches, label]);
}
