/*
 * Opens the runtime's keyboard for one field at a time and passes the typed text to the caller. A
 * new field first closes the one before it. Completion, a node that is gone or hidden, and the
 * function returned to the caller all lead to the same `close`, which removes the listeners and
 * reports the end once.
 */
import { engine } from '#engine/Engine';
import type { TextField } from '#engine/Host';
import type { Machine } from './Machine';

type Options = Parameters<TextField['open']>[0];

/** Text input with the runtime's keyboard, which shows its own input line. */
export class MiniTextField implements TextField {
  private closeCurrent: (() => void) | undefined;

  constructor(private readonly machine: Machine) {}

  open({ node, text, maxLength, onChange, onClose }: Options): () => void {
    this.closeCurrent?.();
    const { machine } = this;
    const onInput = ({ value }: { readonly value: string }) => onChange(value);
    let isOpen = true;
    // Douyin removes forbidden words only from this last value.
    const onComplete = ({ value }: { readonly value?: string } = {}) => {
      if (isOpen && value !== undefined) onChange(value);
      close();
    };
    const close = () => {
      if (!isOpen) return;
      // Set before the calls below, so that a completion event during `hideKeyboard`, or a second
      // `close`, changes no text and does not run `onClose` again.
      isOpen = false;
      this.closeCurrent = undefined;
      stopWatchingNode();
      machine.offKeyboardInput?.(onInput);
      machine.offKeyboardComplete?.(onComplete);
      machine.hideKeyboard?.({});
      onClose();
    };
    const stopWatchingNode = engine.onStep(() => {
      if (!node.isValid || !node.activeInHierarchy) close();
    });
    machine.onKeyboardInput?.(onInput);
    machine.onKeyboardComplete?.(onComplete);
    machine.showKeyboard?.({
      defaultValue: text,
      // With 0, the player could not type anything.
      maxLength: maxLength > 0 ? maxLength : 140,
      multiple: false,
      confirmHold: false,
      confirmType: 'done',
    });
    this.closeCurrent = close;
    return close;
  }
}
