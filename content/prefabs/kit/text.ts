import { type FontFace, HorizontalAlign, Label, Overflow, VerticalAlign } from '#engine/components/Label';
import { LabelOutline } from '#engine/components/LabelOutline';
import { asset, type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color, fontSize, type Outline, outline, outlineWidth } from '#framework/constants/style';

export interface TextStyle {
  readonly font: FontFace;
  readonly size: number;
  readonly color: number;
  /** Name of the colour for an outline. A text with an outline is white. */
  readonly on?: Outline;
  readonly spacing?: number;
}

/** The text styles of the game. Change single values like this: `{ ...type.body, color: color.mint7 }`. */
export const type = {
  ribbon: { font: 'title', size: fontSize.ribbon, color: color.white, on: 'coral', spacing: 3 },
  heading: { font: 'title', size: fontSize.heading, color: color.ink9 },
  name: { font: 'title', size: fontSize.name, color: color.ink9 },
  body: { font: 'body', size: fontSize.body, color: color.ink7 },
  hint: { font: 'body', size: fontSize.hint, color: color.ink5 },
  least: { font: 'body', size: fontSize.least, color: color.ink7 },
  /** For numbers, such as amounts and remaining times. */
  number: { font: 'digits', size: fontSize.name, color: color.ink9 },
  /** Digits in front of a picture. */
  amount: { font: 'digits', size: fontSize.heading, color: color.white, on: 'amount' },
  /** Text on the dark layer behind a window. */
  dim: { font: 'body', size: fontSize.body, color: color.white },
  /** For names that players have entered, which can contain any character. */
  player: { font: 'system', size: fontSize.name, color: color.ink9 },
} as const satisfies { readonly [name: string]: TextStyle };

export type Align = 'left' | 'center' | 'right';

export interface TextOptions extends Partial<TextStyle>, Omit<NodeProps, 'size'> {
  /** Which point of the text is at `at`: its left end, its middle (by default) or its right end. */
  readonly align?: Align;
  /** Maximum width. Without `wraps`, a longer text becomes smaller, and is cut off if that is not enough. */
  readonly width?: number;
  /** True to break the text into lines at `width`. `at` is then the upper edge of the first line. */
  readonly wraps?: boolean;
  /**
   * For numbers that change often: the path of a bitmap font, or true for the usual digits. The usual digits exist only
   * without an outline and with the outline 'amount'.
   */
  readonly live?: boolean | string;
}

const DIGITS = 'gameassets/common-5/digits';
const digitsOn = (on: TextOptions['on']) => (on ? `${DIGITS}-${on === 'amount' ? 'ink' : on}` : DIGITS);
const sides = { left: 0, center: 0.5, right: 1 } as const;
const aligns = { left: HorizontalAlign.Left, center: HorizontalAlign.Center, right: HorizontalAlign.Right } as const;

/** A text in one of the styles: `text('title', '恭喜获得', { ...type.heading, at: [0, 80] })`. */
export function text(
  name: string,
  words: string,
  options: TextOptions = {},
  more: readonly ComponentDraft[] = [],
): NodeDraft {
  const {
    font,
    size,
    color: ink,
    on,
    spacing,
    align = 'center',
    width,
    wraps,
    live,
    ...place
  } = { ...type.body, ...options };
  const lineHeight = Math.round(size * 1.4);
  const label = part(Label, {
    font,
    fontSize: size,
    color: on ? color.white : ink,
    horizontalAlign: aligns[align],
    verticalAlign: wraps ? VerticalAlign.Top : VerticalAlign.Center,
    overflow: wraps ? Overflow.Grow : width ? Overflow.Shrink : Overflow.None,
    text: words,
    ...(spacing && { letterSpacing: spacing }),
    ...(live && { bitmapFont: asset('font', live === true ? digitsOn(on) : live) }),
  });
  return node(
    name,
    { anchor: [sides[align], wraps ? 1 : 0.5], ...place, ...(width && { size: [width, lineHeight] }) },
    [label, ...(on && !live ? [part(LabelOutline, { color: outline[on], width: outlineWidth(size) })] : []), ...more],
  );
}
