import { LabelOutline } from '#engine/components/LabelOutline';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { type ButtonColor, outline } from '../constants/style';

/**
 * Changes the colour of a button, for example to grey while its action is not available. The button's picture must have
 * a name like "btn-green-l" or "round-grey".
 */
export function paintButton(button: Node | undefined, color: ButtonColor): void {
  const sprite = button?.getComponent(Sprite);
  const shape = sprite?.spriteFrame?.name;
  if (!button || !sprite || !shape) return;
  const wanted = shape.replace(/^(btn|round)-[a-z]+/, `$1-${color}`);
  // The colour "ink" has only one picture, "btn-ink-m". Buttons of all sizes use it.
  const frame = sprite.atlas?.getSpriteFrame(wanted) ?? sprite.atlas?.getSpriteFrame(`btn-${color}-m`);
  if (frame) sprite.spriteFrame = frame;
  for (const each of button.getComponentsInChildren(LabelOutline)) each.color = outline[color];
}
