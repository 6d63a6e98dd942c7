// Parts of the store page. Each of the goods consists of five parts in different layers of the page.

import { type NodeDraft, type NodeProps, node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { press, priceButton, touch } from './buttons';
import { lookUp } from './cells';
import { chip, dotFor } from './marks';
import { card } from './panels';
import { type Frame, inline, picture, sprite } from './picture';
import { sheetPicture, TITLES } from './store';
import { text, type } from './text';

/** Distances between the centres of goods in the store, horizontally and vertically. */
export const CELL_DISTANCE = { across: 213, down: 255 } as const;
const CELL_SIZE = [202, 236] as const;

const piece = (name: string, place: NodeProps, children: readonly NodeDraft[]): NodeDraft =>
  node(name, place, [lookUp(children)], children);

/** The background of one of the goods. If `explains` is true, a button on it shows the item line. */
export const ground = (place: NodeProps = {}, explains = true): NodeDraft =>
  piece('store_item_bg', { ...place, size: CELL_SIZE }, [
    card('bg', { size: CELL_SIZE }),
    node(
      'det_btn',
      { ...touch, at: [76, 94], size: [40, 46], active: explains },
      [press(), sprite('round-blue', { size: [40, 46] })],
      [text('sign', '?', { ...type.name, size: 22, on: 'blue', at: [0, 3] })],
    ),
  ]);

export const shown = (thing: NodeDraft, place: NodeProps = {}): NodeDraft => piece('store_item_img', place, [thing]);

/** Two labels: the amount, such as "×60", and above it a text such as "剩余:2" (2 left). */
export const label = (amount: string, left: string, place: NodeProps = {}): NodeDraft =>
  piece('store_item_label', place, [
    text('number', amount, { ...type.amount, size: 34, at: [0, -34] }),
    text('count_label', left, { ...type.least, color: color.ink5, align: 'left', at: [-84, 92], width: 116 }),
  ]);

export interface Price {
  readonly words: string;
  readonly icon?: Frame;
  readonly face: 'green' | 'blue' | 'gold' | 'grey';
}

/** The button that buys the goods. `face` is its colour. */
export const buy = (
  face: Price['face'],
  shownIcon: Frame | undefined,
  place: Omit<NodeProps, 'size'> = {},
): NodeDraft => {
  const made = priceButton('store_item_btn', '', { size: 'S', width: 164, color: face, ...place });
  const where = { at: [-36, 5], size: [42, 42], active: shownIcon !== undefined } as const;
  const children = [
    picture('price_icon', shownIcon ?? 'res_3', where, { changes: true }),
    // Code sets the type of this red dot.
    dotFor([], 'red_dot', { at: [76, 26] }),
  ];
  return node(made.data.name, made.data, [...made.parts, lookUp(children)], children);
};

/** The text on the button. One of three labels is visible: the price or remaining time, "free", or "sold out". */
export const buyLabel = ({ words, icon: shownIcon, face }: Price, place: NodeProps = {}): NodeDraft => {
  const at = [shownIcon ? 22 : 0, 5] as const;
  const isPrice = /^[￥\d.,:]+$/.test(words);
  const name = (label: string, shown: string) =>
    text(label, shown, { ...type.name, size: 25, on: face, at, width: 110, active: words === shown });
  return piece('store_item_btn_label', place, [
    text('price_label', isPrice ? words : '', { ...type.number, size: 30, on: face, at, width: 130, active: isPrice }),
    name('free_label', '免费'),
    name('sold_out_label', '售罄'),
  ]);
};

/** The background of a shelf. Code sets its height. */
export const shelf = (height: number, place: NodeProps = {}): NodeDraft =>
  node('store_section_bg', { ...place, size: [726, height] }, [sprite('inset', { size: [726, height] })]);

export const heading = (name: Extract<AtlasFrames[typeof TITLES], `UI_${string}`>, place: NodeProps = {}): NodeDraft =>
  piece('store_tags_bg', { ...place, size: [750, 64] }, [
    sheetPicture('title', TITLES, name, { at: [-324, 2], anchor: [0, 0.5] }),
  ]);

export const clock = (time: string, place: NodeProps = {}): NodeDraft =>
  piece('store_tags_label', { ...place, size: [420, 44] }, [
    inline('countTimeNode', 10, {}, [
      text('title', '离上新还有', { ...type.least, color: color.ink5 }),
      chip('ground', time, { width: 150, height: 38, icon: 'clock', labelName: 'countTime' }),
    ]),
  ]);

/** The button that refreshes the goods of a shelf immediately, for diamonds. */
export const renew = (cost: string, place: Omit<NodeProps, 'size'> = {}): NodeDraft => {
  const { data, parts, children } = priceButton('store_tags_btn', cost, {
    size: 'S',
    color: 'blue',
    icon: 'res_2',
    labelName: 'diamondCount',
    width: 132,
    ...place,
  });
  return node(data.name, data, [...parts, lookUp(children)], children);
};
