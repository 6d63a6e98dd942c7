import { engine } from '#engine/Engine';
import type { TextField } from '#engine/Host';
import { cssFont } from './fonts';

type Options = Parameters<TextField['open']>[0];

/** Shows a text field of the browser above a node while the player types. */
export class WebTextField implements TextField {
  private closeCurrent: (() => void) | undefined;

  constructor(private readonly frame: HTMLElement) {}

  open({ node, text, maxLength, onChange, onClose, onEnter }: Options): () => void {
    this.closeCurrent?.();
    const input = document.createElement('input');
    input.value = text;
    if (maxLength > 0) input.maxLength = maxLength;
    input.autocomplete = 'off';
    const place = () => {
      const { x, top, width, height } = node.worldBounds;
      const { scale } = engine.screen;
      const corner = engine.screen.toWindow({ x, y: top });
      input.style.cssText = `position:absolute;box-sizing:border-box;border:0;outline:0;margin:0;background:none;
        color:#4a2a3c;border-radius:${12 * scale}px;padding:0 ${16 * scale}px;user-select:text;-webkit-user-select:text;
        font:${cssFont('body', 28 * scale)};left:${corner.x}px;top:${corner.y}px;
        width:${width * scale}px;height:${height * scale}px`;
    };
    place();
    let open = true;
    const close = () => {
      if (!open) return;
      open = false;
      this.closeCurrent = undefined;
      stopFollowing();
      input.remove();
      // Phones move the page up for their keyboard, and may not move it back.
      window.scrollTo(0, 0);
      onClose();
    };
    // Moves the field together with its node, and closes it when the node is hidden or destroyed.
    const stopFollowing = engine.onStep(() => {
      if (node.isValid && node.activeInHierarchy) place();
      else close();
    });
    input.addEventListener('input', () => onChange(input.value));
    input.addEventListener('keydown', (event) => {
      if (event.isComposing || (event.key !== 'Enter' && event.key !== 'Escape')) return;
      // Otherwise, Escape would also close the window that contains the field.
      event.stopPropagation();
      close();
      if (event.key === 'Enter') onEnter?.();
    });
    input.addEventListener('blur', close);
    this.frame.append(input);
    input.focus();
    this.closeCurrent = close;
    return close;
  }
}
