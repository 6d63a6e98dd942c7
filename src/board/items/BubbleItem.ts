/*
 * Shows an inner item as an item of its own and passes countdown ticks on to listeners. It takes
 * over the table row once, in the constructor, so a later `changeInto()` on the inner item does
 * not reach the bubble.
 */
import { Logger } from '#framework/host/Logger';
import { BaseItem } from './BaseItem';
import { type BoardCountDownProtocol, type CountDownListener, CountDownListeners } from './CountDownListeners';

/** Wraps the item inside a floating bubble, and reports the time until the bubble bursts. */
export class BubbleItem extends BaseItem implements BoardCountDownProtocol {
  private readonly listeners = new CountDownListeners();

  constructor(readonly innerItem: BaseItem | undefined) {
    super();
    this.itemConfig = innerItem?.itemConfig;
  }

  /**
   * The listener first hears a value at the next `onTick()`, because the bubble stores no
   * remaining time.
   */
  registerCoolDownIntervalListener(listener: CountDownListener): number {
    return this.listeners.add(listener);
  }

  unregisterCoolDownIntervalListeners(...handles: readonly number[]): void {
    this.listeners.remove(handles);
  }

  onTick(seconds: number): void {
    if (this.debug) Logger.debug(`Bubble cool down tick: ${seconds}`);
    this.listeners.notify(seconds);
  }
}
