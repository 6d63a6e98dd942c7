/*
 * Shows a card with a title and a hint in the middle of the engine's root, and lets it shrink and
 * spring back when touched. The card is built from stacked slabs and two labels, all children of
 * one node, so a single tween on that node scales everything. The engine must already be running
 * with a root size, because the card is centred from it once.
 */
import { DrawGroup } from '#engine/components/DrawGroup';
import { Drawing } from '#engine/components/Drawing';
import { Label } from '#engine/components/Label';
import { LabelOutline } from '#engine/components/LabelOutline';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { TouchEvent } from '#engine/Touches';
import { tween } from '#engine/Tween';

/** Something to see and touch until the game itself is there. */
export function openDemo(): void {
  const { width, height } = engine.root.size;
  const card = new Node('card');
  card.position = { x: width / 2, y: height / 2 };
  card.size = { width: 520, height: 260 };
  card.addComponent(DrawGroup);
  const rect = (w: number, h: number, y = 0, radius = 56) =>
    ({ kind: 'rect', x: -w / 2, y: -h / 2 + y, width: w, height: h, radius }) as const;
  // Same size as the next slab but moved by 12: it spans y from -142 to 118 instead of -130 to
  // 130, so a strip of it stays visible as the card's edge.
  slab(card, 0xdb9150, rect(520, 260, -12));
  slab(card, 0xf8daae, rect(520, 260));
  // Five units smaller on each side, with the radius also reduced by five, from 56 to 51, so that
  // the border keeps an even width around the corners.
  slab(card, 0xfff7e8, rect(510, 250, 0, 51));
  const title = new Node('title');
  const label = title.addComponent(Label);
  label.font = 'title';
  label.fontSize = 48;
  label.color = 0xffffff;
  label.text = '野餐小铺';
  const outline = title.addComponent(LabelOutline);
  outline.color = 0x96283a;
  outline.width = 4.5;
  title.y = 30;
  card.addChild(title);
  const hint = new Node('hint');
  hint.addComponent(Label).text = '轻轻点一下';
  hint.y = -50;
  card.addChild(hint);
  engine.root.addChild(card);
  card.on(TouchEvent.Start, () => {
    tween(card).to(0.08, { scale: 0.94 }, { easing: 'quadOut' }).to(0.16, { scale: 1 }, { easing: 'backOut' }).start();
  });
}

function slab(parent: Node, color: number, shape: Drawing['shapes'][number]): void {
  const node = new Node('slab');
  const drawing = node.addComponent(Drawing);
  drawing.color = color;
  drawing.shapes = [shape];
  parent.addChild(node);
}
