/*
 * Checks that `paintButton` exchanges the picture of a button and the outline of the label inside
 * it, using a small atlas with three pictures.
 */
import { expect, test } from 'vitest';
import { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { LabelOutline } from '#engine/components/LabelOutline';
import { Sprite } from '#engine/components/Sprite';
import { Node } from '#engine/Node';
import { outline } from '../constants/style';
import { paintButton } from './paintButton';

const whole = { x: 0, y: 0, width: 72, height: 84, trimX: 0, trimY: 0, fullWidth: 72, fullHeight: 84, resolution: 1 };
/**
 * There is no "btn-ink-l", so painting the large button with ink has to fall back to "btn-ink-m".
 */
const frames = ['btn-green-l', 'btn-grey-l', 'btn-ink-m'].map(
  (name) => [name, new SpriteFrame(name, { width: 72, height: 84, image: undefined }, whole)] as const,
);

test('changes picture and outline of a button, in its own size if there is one', () => {
  const button = new Node('claim_btn');
  const sprite = button.addComponent(Sprite);
  sprite.atlas = new SpriteAtlas('common', new Map(frames));
  sprite.setFrameByName('btn-green-l');
  const label = new Node('label');
  button.addChild(label);
  const line = label.addComponent(LabelOutline);
  // Ink must come last. Afterwards the picture's name ends in "-m", and this atlas has no grey or
  // green picture of that size.
  const seen = (['grey', 'green', 'ink'] as const).map((color) => {
    paintButton(button, color);
    return [sprite.spriteFrame?.name, line.color];
  });
  expect(seen).toEqual([
    ['btn-grey-l', outline.grey],
    ['btn-green-l', outline.green],
    ['btn-ink-m', outline.ink],
  ]);
});
