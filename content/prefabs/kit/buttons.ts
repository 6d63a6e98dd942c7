import { type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { type ButtonColor, color, space } from '#framework/constants/style';
import { PriceButton } from '#framework/widgets/PriceButton';
import { QXButton } from '#framework/widgets/QXButton';
import { type Frame, icon, inline, picture, sprite } from './picture';
import { type TextOptions, type TextStyle, text, type } from './text';

export type { ButtonColor };
export type ButtonSize = 'L' | 'M' | 'S';

const sizes = {
  L: { height: 108, width: 250, font: 40, icon: 64, rise: 7, part: 'l' },
  M: { height: 84, width: 196, font: 32, icon: 56, rise: 6, part: 'm' },
  S: { height: 64, width: 140, font: 24, icon: 40, rise: 5, part: 's' },
} as const;

/** The component for a button that shrinks a little while it is pressed. */
export const press = (): ComponentDraft => part(QXButton, { scaleR: 0.94 });

/** The component for a button with a price. The button ignores taps until the price has been visible for a moment. */
export const pay = (): ComponentDraft => part(PriceButton, { scaleR: 0.94 });

/** Enlarges the touch area of small nodes to the minimum size for a finger. */
export const touch = { touch: [space.touch, space.touch] } as const;

export interface ButtonOptions extends Omit<NodeProps, 'size'> {
  readonly color?: ButtonColor;
  readonly size?: ButtonSize;
  readonly width?: number;
  /** Picture to the left of the label. */
  readonly icon?: Frame;
  readonly labelName?: string;
  readonly iconName?: string;
}

/** A button with a text: `button('ok_btn', '领取', { size: 'L', width: 360 })`. It is green and of size M by default. */
export function button(name: string, label: string, options: ButtonOptions = {}): NodeDraft {
  return buildButton(name, label, type.name, options, press());
}

const DIGITS = /^[\d.￥ ]*$/;

/**
 * A button with a price: `priceButton('buy_btn', '120', { icon: 'res_2', color: 'blue' })`. The label can also contain
 * words.
 */
export function priceButton(name: string, price: string, options: ButtonOptions = {}): NodeDraft {
  return DIGITS.test(price)
    ? buildButton(name, price, type.number, options, pay(), 1.18)
    : buildButton(name, price, type.name, options, pay());
}

/** `fontScale` enlarges the font, because digits look smaller than words of the same font size. */
function buildButton(
  name: string,
  label: string,
  style: TextStyle,
  options: ButtonOptions,
  pressed: ComponentDraft,
  fontScale = 1,
): NodeDraft {
  const {
    color: face = 'green',
    size = 'M',
    width,
    icon: shown,
    labelName = 'label',
    iconName = 'icon',
    ...place
  } = options;
  const { height, font, rise, part: suffix, ...usual } = sizes[size];
  const full = width ?? usual.width;
  const where: NodeProps = { ...touch, ...place, size: [full, height] };
  const shape = face === 'ink' ? 'btn-ink-m' : (`btn-${face}-${suffix}` as const);
  const look: TextStyle = { ...style, size: Math.round(font * fontScale), on: face };
  const content = shown
    ? inline('content', 6, { at: [0, rise] }, [icon(iconName, usual.icon, {}, shown), text(labelName, label, look)])
    : text(labelName, label, { ...look, at: [0, rise], width: full - font });
  return node(name, where, [sprite(shape, where, { changes: true }), pressed], [content]);
}

export interface RoundOptions extends Omit<NodeProps, 'size'> {
  readonly color?: Exclude<ButtonColor, 'ink'>;
  readonly side?: number;
}

/** A round button with a white icon, or with a coloured picture. */
export function roundButton(name: string, sign: Frame, options: RoundOptions = {}): NodeDraft {
  const { color: face = 'blue', side = 72, ...place } = options;
  const size = [side, (side * 82) / 72] as const;
  const where: NodeProps = { ...touch, ...place, size };
  const middle = [0, (side * 5) / 72] as const;
  const inner = sign.startsWith('sign-') ? (side * 48) / 72 : side * 0.7;
  return node(
    name,
    where,
    [sprite(`round-${face}`, where, { changes: true }), press()],
    [icon('sign', inner, { at: middle }, sign)],
  );
}

/** The red button that closes a window, for the upper right corner of the panel. */
export const closeButton = (place: Omit<NodeProps, 'size'> = {}, name = 'close_btn'): NodeDraft =>
  roundButton(name, 'sign-close', { color: 'red', side: 80, ...place });

/** A round button with a question mark, which opens an explanation. */
export function helpButton(name: string, options: RoundOptions = {}): NodeDraft {
  const { color: face = 'blue', side = 72, ...place } = options;
  const where: NodeProps = { ...touch, ...place, size: [side, (side * 82) / 72] };
  const sign = text('sign', '?', { ...type.name, size: side * 0.55, on: face, at: [0, (side * 5) / 72] });
  return node(name, where, [sprite(`round-${face}`, where, { changes: true }), press()], [sign]);
}

/** A text that can be tapped, in the colour of links. */
export const link = (name: string, words: string, options: TextOptions = {}): NodeDraft =>
  text(name, words, { ...touch, ...type.body, color: color.link, ...options }, [press()]);

/** The small green plus on a value of the status bar. It is only a picture: the whole value is the button. */
export const plus = (place: NodeProps = {}): NodeDraft => picture('plus', 'plus', place);
