import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { ViewLayer } from '../constants/FrameworkDefine';
import { Entry } from '../Entry';
import { Mask } from './Mask';

const LAYERS = [
  ViewLayer.Supreme,
  ViewLayer.Top,
  ViewLayer.Guide,
  ViewLayer.Animation,
  ViewLayer.Popup,
  ViewLayer.Content,
];
const CLOSE_BUTTON_NAMES = /^(btn_close|(\w+_)?close(_btn|_button)?)$/;
/** Id of the simulated touch. No finger has this id. */
const ESCAPE_TOUCH_ID = -1;

/**
 * Closes the front window, like a tap on its close button or beside the window. Called when the player presses the
 * Escape key.
 */
export function closeFront(): void {
  for (const layer of LAYERS) {
    for (const node of [...(Entry.instance?.viewContainerForLayer(layer).children ?? [])].reverse()) {
      if (!node.activeInHierarchy) continue;
      if (tapCloseButton(node)) return;
      const mask = node.getComponent(Mask);
      if (!mask) continue;
      mask.mask?.emit('click');
      return;
    }
  }
}

/** Taps the close button, but only if it is visible and not covered. Returns true if it was tapped. */
function tapCloseButton(window: Node): boolean {
  let isTapped = false;
  window.walk((node) => {
    if (isTapped || !CLOSE_BUTTON_NAMES.test(node.name) || !node.activeInHierarchy) return;
    const location = node.toWorld({ x: 0, y: 0 });
    if (engine.touches.topNodeAt(location) !== node) return;
    const finger = { id: ESCAPE_TOUCH_ID, location, screen: location };
    engine.touches.start(finger);
    engine.touches.end(finger);
    isTapped = true;
  });
  return isTapped;
}
