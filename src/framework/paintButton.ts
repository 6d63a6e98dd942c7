import { LabelOutline } from '#engine/components/LabelOutline';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { type ButtonColor, outline } from './style';

/** Changes the colour of a button from the prefab kit, for example to grey while its action is not available. */
export function paintButton(button: Node | undefined, color: ButtonColor): void {
  const sprite = button?.getComponent(Sprite);
  const shape = sprite?.spriteFrame?.name;
  if (!button || !sprite || !shape) return;
  const wanted = shape.replace(/^(btn|round)-[a-z]+/, `$1-${color}`);
  // Ink has a picture in one size only. Buttons of other sizes use it, too.
  const frame = sprite.atlas?.getSpriteFrame(wanted) ?? sprite.atlas?.getSpriteFrame(`btn-${color}-m`);
  if (frame) sprite.spriteFrame = frame;
  for (const each of button.getComponentsInChildren(LabelOutline)) each.color = outline[color];
}
