export type CountDownListener = (remaining: number) => void;

/** Something that reports the remaining seconds of its countdown to listeners. */
export interface BoardCountDownProtocol {
  registerCoolDownIntervalListener(listener: CountDownListener): number;
  unregisterCoolDownIntervalListeners(...handles: readonly number[]): void;
}

/** The listeners of one countdown. `add()` returns a handle for `remove()`. */
export class CountDownListeners {
  private readonly listeners = new Map<number, CountDownListener>();
  private lastHandle = 0;

  add(listener: CountDownListener): number {
    this.listeners.set(++this.lastHandle, listener);
    return this.lastHandle;
  }

  remove(handles: readonly number[]): void {
    for (const handle of handles) this.listeners.delete(handle);
  }

  clear(): void {
    this.listeners.clear();
  }

  notify(remaining: number): void {
    for (const listener of [...this.listeners.values()]) listener(remaining);
  }
}
