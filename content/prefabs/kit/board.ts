import { type NodeDraft, type NodeProps, node } from '#engine/prefab/builder';
import { color, fontSize } from '#framework/constants/style';
import { orderWidth } from '#tasks/cells/cellSize';
import { button } from './buttons';
import { chip } from './marks';
import { type Frame, icon, picture } from './picture';
import { spread } from './place';
import { text, type } from './text';

/** Position of an item picture, from the middle of its board cell. */
const ITEM_POSITION = [0, 2] as const;

/** A board cell with a picture node "item" on it. Even and odd cells have different colours, like a chessboard. */
export const tile = (name: string, even: boolean, place: NodeProps = {}): NodeDraft =>
  picture(name, even ? 'tile-a' : 'tile-b', place, {}, [icon('item', 96, { at: ITEM_POSITION })]);

/** A board cell for a producer, with the level at the upper left and the energy symbol at the lower right. */
export const producerTile = (name: string, level = '1', place: NodeProps = {}): NodeDraft =>
  picture(name, 'tile-make', place, {}, [
    icon('item', 96, { at: ITEM_POSITION }),
    picture('level', 'lv', { at: [-34, 34] }, {}, [
      text('level_label', level, { ...type.number, size: fontSize.least, color: color.white, at: [0, 1] }),
    ]),
    picture('energy_mark', 'mark-bolt', { at: [29, -26] }),
  ]);

/** The cell of one item that an order asks for. The check mark "done" is visible if the player has the item. */
export const neededItem = (name: string, ready = false, place: Omit<NodeProps, 'size'> = {}): NodeDraft =>
  picture(name, ready ? 'want-ok' : 'want', place, { changes: true }, [
    icon('content', 66, {}),
    picture('done', 'check', { at: [22, -17], active: ready }),
  ]);

export interface OrderOptions extends Omit<NodeProps, 'size'> {
  /** Number of items that the order asks for, 1 to 3. */
  readonly itemCount?: number;
  readonly ready?: boolean;
  readonly head?: Frame;
  readonly reward?: Frame;
  readonly amount?: string;
}

/**
 * An order: the customer's head and the reward above a card with the needed items. If the order is ready, the card has
 * a green border, and a button appears.
 */
export function orderCard(name: string, options: OrderOptions = {}): NodeDraft {
  const { itemCount = 2, ready = false, head = 'head/rabbit', reward = 'res_0', amount = '3', ...place } = options;
  const width = orderWidth(itemCount);
  const size = [width, 96] as const;
  const cells = spread(itemCount, 64, 6).map((x, i) => neededItem(`want_${i + 1}`, ready, { at: [x, 3] }));
  return node(
    name,
    { ...place, size },
    [],
    [
      icon('head', 108, { at: [60 - width / 2, 92] }, head),
      picture('card', ready ? 'card-ready' : 'card', { size }),
      ...cells,
      chip('reward', amount, { icon: reward, width: 74, height: 36, at: [width / 2 - 42, 61] }),
      ...(ready ? [button('done_btn', '完成', { size: 'S', width: width - 24, at: [0, -56] })] : []),
    ],
  );
}
