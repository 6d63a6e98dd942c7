/*
 * Builds a node tree for a board screen out of the pictures and fonts that an `Art` supplies.
 * `boardScene` adds the ground first, then the layers for items, orders and status. Its local
 * helpers all go through `addNode`, which places a node under a parent and gives it a sprite if
 * there is a picture. The result holds the root, which the caller must add to the engine itself,
 * and the item nodes, so that a benchmark can move them.
 */
import type { BitmapFont, SpriteFrame } from '#engine/assets/assets';
import { DrawGroup } from '#engine/components/DrawGroup';
import { HorizontalAlign, Label } from '#engine/components/Label';
import { LabelOutline } from '#engine/components/LabelOutline';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { Node } from '#engine/Node';

/**
 * `boardScene` takes these functions out of the object and calls them alone, so an implementation
 * must not depend on `this`.
 */
export interface Art {
  frame(name: string): SpriteFrame;
  item(index: number): SpriteFrame;
  font(name: string): BitmapFont;
}

export interface BoardScene {
  readonly root: Node;
  readonly items: readonly Node[];
}

const COLUMNS = 7;
const ROWS = 9;
const ORDERS = 10;

/** Builds the board screen for benchmarks: 63 cells with items, ten orders and the status bar. */
export function boardScene({ frame, item, font }: Art): BoardScene {
  const root = new Node('board');
  const addNode = (parent: Node, name: string, x: number, y: number, picture?: SpriteFrame, width = 0, height = 0) => {
    const node = new Node(name);
    node.position = { x, y };
    parent.addChild(node);
    if (!picture) return node;
    const sprite = node.addComponent(Sprite);
    sprite.spriteFrame = picture;
    // A width of 0 counts as no size: the sprite then uses its raw size mode, and a height given
    // alone has no effect.
    if (width) node.size = { width, height };
    else sprite.sizeMode = SpriteSize.Raw;
    return node;
  };
  const text = (parent: Node, x: number, y: number, words: string, size: number, digits?: string) => {
    const label = addNode(parent, 'label', x, y).addComponent(Label);
    label.fontSize = size;
    label.text = words;
    label.horizontalAlign = HorizontalAlign.Center;
    if (digits) label.bitmapFont = font(digits);
    return label;
  };
  const layer = (name: string) => {
    const node = addNode(root, name, 0, 0);
    node.addComponent(DrawGroup);
    return node;
  };

  const background = addNode(root, 'ground', 0, 0);
  tile(addNode(background, 'cloth', 375, 667, frame('gingham'), 750, 1334));
  addNode(background, 'tray', 375, 562, frame('panel'), 700, 900);
  // Cells run row by row, 96 units apart. Index 0 lies at (87, 178); index 62 is column 6 of row 8
  // and lies at (663, 946).
  const cells = Array.from({ length: COLUMNS * ROWS }, (_, index) => ({
    x: 39 + 48 + (index % COLUMNS) * 96,
    y: 130 + 48 + Math.floor(index / COLUMNS) * 96,
  }));
  // Alternating by index gives a chequered board only because the number of columns is odd: index
  // 0 gets 'tile-b', and index 7, the first cell of the next row, gets 'tile-a'.
  for (const [index, { x, y }] of cells.entries())
    addNode(background, 'cell', x, y, frame(index % 2 ? 'tile-a' : 'tile-b'));
  addNode(background, 'bar', 375, 58, frame('pill'), 530, 84);

  const pieces = layer('items');
  const items = cells.map(({ x, y }, index) => addNode(pieces, 'item', x, y, item(index)));

  const orders = layer('orders');
  for (let index = 0; index < ORDERS; index++) {
    // The orders reach far past the ground, which is 750 wide: the last one has its centre at x =
    // 100 + 9 * 190 = 1810.
    const cell = addNode(orders, 'order', 100 + index * 190, 1100, frame(index ? 'card' : 'card-ready'), 180, 100);
    addNode(cell, 'head', 0, 80, frame('gift'), 90, 90);
    for (const side of [-1, 1]) {
      // Order 0 wants items 19 and 21, order 1 wants 20 and 22, and so on up to item 30 in the
      // last order.
      const itemSlot = addNode(cell, 'want', side * 36, 0, frame('want'), 66, 66);
      addNode(itemSlot, 'picture', 0, 0, item(index + side + 20), 56, 56);
    }
    addNode(cell, 'check', 50, -20, frame('check'));
    text(cell, 30, 62, String(index + 3), 24, 'digits');
  }

  const status = layer('status');
  tile(addNode(status, 'awning', 375, 1300, frame('awning'), 750, 68));
  for (const [index, picture] of ['bolt', 'icon_coins_6', 'icon_diamond_5'].entries()) {
    const pill = addNode(status, 'pill', 200 + index * 210, 1294, frame('pill'), 190, 56);
    addNode(pill, 'picture', -90, 0, frame(picture), 60, 60);
    addNode(pill, 'plus', 88, 0, frame('plus'));
    text(pill, 0, 0, String(86 * (index + 1)), 30, 'digits').color = 0x4a2a3c;
  }
  const button = addNode(status, 'button', 550, 58, frame('btn-blue-m'), 146, 84);
  const sell = text(button, 0, 4, '出售', 32);
  sell.font = 'title';
  sell.color = 0xffffff;
  sell.node.addComponent(LabelOutline).color = 0x1a5aa0;
  text(status, 300, 72, '牛角包', 28).font = 'title';
  text(status, 300, 40, '两个一样的，合成切片面包', 22);
  return { root, items };
}

function tile(node: Node): void {
  const sprite = node.getComponent(Sprite);
  if (sprite) sprite.tiled = true;
}
