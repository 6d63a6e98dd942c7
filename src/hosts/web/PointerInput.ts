import { scrollListAt } from '#engine/components/scrollListAt';
import { engine } from '#engine/Engine';
import type { Finger } from '#engine/Touches';

/** Bit of the right mouse button in `event.buttons`. */
const RIGHT_BUTTON = 2;
/** How far a list scrolls for one line, in design units. Some mouse wheels report lines instead of pixels. */
const LINE_HEIGHT = 40;

/** Sends touches and mouse events of the canvas to the engine. */
export class PointerInput {
  private readonly activePointers = new Set<number>();

  constructor(private readonly canvas: HTMLCanvasElement) {
    canvas.addEventListener('pointerdown', (event) => this.start(event));
    canvas.addEventListener('pointermove', (event) => this.onMoveOrEnd(event, 'move'));
    canvas.addEventListener('pointerup', (event) => this.onMoveOrEnd(event, 'end'));
    canvas.addEventListener('pointercancel', (event) => this.cancel(event.pointerId));
    // Browsers may interrupt a touch without sending `pointercancel`.
    canvas.addEventListener('lostpointercapture', (event) => this.cancel(event.pointerId));
    window.addEventListener('blur', () => this.cancelAll());
    canvas.addEventListener('wheel', (event) => this.onWheel(event), { passive: false });
    // Turns off the browser's own actions for long presses, pinches and double taps.
    for (const gesture of ['contextmenu', 'gesturestart', 'dblclick']) {
      document.addEventListener(gesture, (event) => event.preventDefault(), { passive: false });
    }
  }

  cancelAll(): void {
    for (const id of [...this.activePointers]) this.cancel(id);
  }

  private start(event: PointerEvent): void {
    if (event.pointerType === 'mouse' && event.button !== 0) return;
    // Keeps receiving a touch that leaves the canvas. Events that scripts create cannot be captured.
    if (event.isTrusted) this.canvas.setPointerCapture(event.pointerId);
    this.activePointers.add(event.pointerId);
    engine.touches.start(this.createFinger(event));
  }

  private onWheel(event: WheelEvent): void {
    event.preventDefault();
    // Ignores pinches on a touchpad. Browsers report them as wheel events with the Ctrl key.
    if (event.ctrlKey) return;
    const unit = event.deltaMode === WheelEvent.DOM_DELTA_PIXEL ? 1 / engine.screen.scale : LINE_HEIGHT;
    scrollListAt(this.createFinger(event).location, { x: event.deltaX * unit, y: event.deltaY * unit });
  }

  private onMoveOrEnd(event: PointerEvent, step: 'move' | 'end'): void {
    if (!this.activePointers.has(event.pointerId)) return;
    // The right mouse button cancels what the left one drags.
    if (event.pointerType === 'mouse' && event.buttons & RIGHT_BUTTON) {
      this.cancel(event.pointerId);
      return;
    }
    if (step === 'end') this.activePointers.delete(event.pointerId);
    engine.touches[step](this.createFinger(event));
  }

  private cancel(id: number): void {
    if (this.activePointers.delete(id)) engine.touches.cancel(id);
  }

  private createFinger(event: MouseEvent): Finger {
    const { left, top } = this.canvas.getBoundingClientRect();
    const screen = { x: event.clientX - left, y: event.clientY - top };
    return {
      id: event instanceof PointerEvent ? event.pointerId : 0,
      location: engine.screen.toDesign(screen),
      screen,
    };
  }
}
