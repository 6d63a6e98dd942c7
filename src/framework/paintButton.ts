import { LabelOutline } from '#engine/components/LabelOutline';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { type ButtonColor, outline } from './style';

/** Gives a button of the kit another colour: grey while something is not available, green when it is. */
export function paintButton(button: Node | undefined, color: ButtonColor): void {
  const sprite = button?.getComponent(Sprite);
  const shape = sprite?.spriteFrame?.name;
  if (!button || !sprite || !shape) return;
  const wanted = shape.replace(/^(btn|round)-[a-z]+/, `$1-${color}`);
  // Ink comes in one size only, which others take over while they wear it.
  const frame = sprite.atlas?.getSpriteFrame(wanted) ?? sprite.atlas?.getSpriteFrame(`btn-${color}-m`);
  if (frame) sprite.spriteFrame = frame;
  for (const each of button.getComponentsInChildren(LabelOutline)) each.color = outline[color];
}
