import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { Entry } from '../Entry';
import { ViewLayer } from '../FrameworkDefine';
import { Mask } from './Mask';

const LAYERS = [
  ViewLayer.Supreme,
  ViewLayer.Top,
  ViewLayer.Guide,
  ViewLayer.Animation,
  ViewLayer.Popup,
  ViewLayer.Content,
];
const CROSS = /^(btn_close|(\w+_)?close(_btn|_button)?)$/;
/** No finger of a hand has this number. */
const KEY = -1;

/** The key "Escape": closes the window in front as a tap on its cross does, or one beside it. */
export function closeFront(): void {
  for (const layer of LAYERS) {
    for (const node of [...(Entry.instance?.viewContainerForLayer(layer).children ?? [])].reverse()) {
      if (!node.activeInHierarchy) continue;
      if (tapCross(node)) return;
      const mask = node.getComponent(Mask);
      if (!mask) continue;
      mask.mask?.emit('click');
      return;
    }
  }
}

/** Only where a finger could do it, too. */
function tapCross(window: Node): boolean {
  let isTapped = false;
  window.walk((node) => {
    if (isTapped || !CROSS.test(node.name) || !node.activeInHierarchy) return;
    const location = node.toWorld({ x: 0, y: 0 });
    if (engine.touches.top(location) !== node) return;
    const finger = { id: KEY, location, screen: location };
    engine.touches.start(finger);
    engine.touches.end(finger);
    isTapped = true;
  });
  return isTapped;
}
