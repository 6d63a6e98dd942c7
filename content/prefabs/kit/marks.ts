import { RedDot } from '#common/redDots/RedDot';
import type { RedDotType } from '#common/redDots/RedDotType';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color, type Outline } from '#framework/constants/style';
import { type Frame, icon, picture, sprite } from './picture';
import { type TextStyle, text, type } from './text';

export interface ChipOptions extends Omit<NodeProps, 'size'> {
  readonly width?: number;
  readonly height?: number;
  /** Picture at the left end, such as a clock or a star. */
  readonly icon?: Frame;
  readonly labelName?: string;
  /** True to use the font for normal texts instead of the font for digits. */
  readonly words?: boolean;
}

/** Space beside the text of a chip. With it, a chip with a clock has enough space for "12天23时" in the fonts of phones. */
const PADDING = 8;

/** A short text on a dark, rounded background, such as a remaining time. Readable above any picture. */
export function chip(name: string, label: string, options: ChipOptions = {}): NodeDraft {
  const { width = 148, height = 40, icon: shown, labelName = 'label', words, ...place } = options;
  const where: NodeProps = { ...place, size: [width, height] };
  const style: TextStyle = { ...(words ? type.body : type.number), size: 24, color: color.white };
  const left = shown ? 48 : 0;
  return node(
    name,
    where,
    [sprite('chip', where)],
    [
      ...(shown ? [icon('icon', height + 6, { at: [26 - width / 2, 2] }, shown)] : []),
      text(labelName, label, { ...style, at: [left / 2 - (shown ? 2 : 0), 0], width: width - left - PADDING }),
    ],
  );
}

/** A hint about where to tap, such as "tap to continue", on a dark background. */
export const tapHint = (words: string, at: NodeProps['at'], name = 'hint'): NodeDraft =>
  chip(name, words, { words: true, width: 256, height: 56, at });

/** A red dot. Code shows and hides it. */
export const redDot = (name = 'red_dot', place: NodeProps = {}): NodeDraft => picture(name, 'dot', place);

/** A red dot that is visible while at least one of the reasons in `types` applies. */
export function dotFor(types: readonly RedDotType[], name?: string, place?: NodeProps): NodeDraft {
  const dot = redDot(name, place);
  return node(dot.data.name, dot.data, [...dot.parts, part(RedDot, { types })], dot.children);
}

/** A red dot with a number. It is as wide as the number needs. */
export const countDot = (name: string, count: string, place: NodeProps = {}, labelName = 'label'): NodeDraft =>
  node(
    name,
    { ...place, size: [44, 40] },
    [
      sprite('dot-n', { size: [44, 40] }),
      part(Layout, {
        type: LayoutType.Horizontal,
        resizeMode: ResizeMode.Container,
        padding: { left: 16, right: 16 },
      }),
    ],
    [text(labelName, count, { ...type.number, size: 22, color: color.white })],
  );

/** Position of a red dot on the upper right corner of a node of this size. */
export const onCorner = (width: number, height: number): NodeProps => ({ at: [width / 2 - 8, height / 2 - 8] });

export interface BubbleOptions extends Omit<NodeProps, 'size'> {
  readonly width: number;
  readonly height?: number;
  /** x position of the bubble's tail. If it is undefined, the bubble has no tail. */
  readonly tail?: number;
}

/** A white speech bubble. It can hold any nodes. */
export function bubble(name: string, options: BubbleOptions, children: readonly NodeDraft[] = []): NodeDraft {
  const { width, height = 76, tail, ...place } = options;
  const where: NodeProps = { ...place, size: [width, height] };
  const hanging = tail === undefined ? [] : [picture('tail', 'tail', { at: [tail, -height / 2 + 2] })];
  return node(name, where, [sprite('bubble', where)], [...hanging, ...children]);
}

/** A speech bubble with one line of text. */
export const speech = (name: string, words: string, options: BubbleOptions): NodeDraft =>
  bubble(name, options, [
    text('label', words, { ...type.body, color: color.ink9, size: 26, at: [0, 3], width: options.width - 32 }),
  ]);

export type TagColor = 'coral' | 'mint' | 'grey';
const tags = { coral: 'tag', mint: 'tag-mint', grey: 'tag-grey' } as const;

/** A small coloured label, such as the name of a speaker or the number of a room. */
export function tag(
  name: string,
  label: string,
  options: Omit<NodeProps, 'size'> & { width?: number; color?: TagColor } = {},
) {
  const { width = 112, color: shade = 'coral', ...place } = options;
  const where: NodeProps = { ...place, size: [width, 52] };
  const on: Outline = shade;
  return node(
    name,
    where,
    [sprite(tags[shade], where)],
    [text('label', label, { ...type.name, size: 24, color: color.white, on, at: [0, 4], width: width - 24 })],
  );
}

/** A short message on a dark, rounded background, which grows with the text. */
export const toast = (name: string, words: string, place: NodeProps = {}, labelName = 'label'): NodeDraft =>
  node(
    name,
    { ...place, size: [440, 84] },
    [
      sprite('toast', { size: [440, 84] }),
      part(Layout, {
        type: LayoutType.Horizontal,
        resizeMode: ResizeMode.Container,
        padding: { left: 66, right: 66 },
      }),
    ],
    [text(labelName, words, { ...type.body, size: 28, color: color.white })],
  );
