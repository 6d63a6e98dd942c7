/*
 * Forwards the registration of tap callbacks, and the news that the room has the focus, to the
 * view, which owns the callbacks and the timers.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { ScreenTouchView } from './ScreenTouchView';

/** Calls the registered callbacks when a touch ends, anywhere on the screen. */
@registerClass('ScreenTouchViewController')
export class ScreenTouchViewController extends BaseViewController<ScreenTouchView> {
  /**
   * The result can be undefined, so check it before giving it to `unRegisterClickEvent`.
   */
  registerClickEvent(callback: () => void): number | undefined {
    return this.invokeViewMethod('registerClickEvent', callback);
  }

  unRegisterClickEvent(handle: number): void {
    this.invokeViewMethod('unRegisterClickEvent', handle);
  }

  onRoomViewFocus(): void {
    this.invokeViewMethod('onRoomViewFocus');
  }
}
