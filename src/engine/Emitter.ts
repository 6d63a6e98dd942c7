// biome-ignore lint/suspicious/noExplicitAny: listeners of one emitter take different payloads
export type Listener = (...args: any[]) => void;

interface Entry {
  readonly listener: Listener;
  readonly target: object | undefined;
  readonly once: boolean;
  readonly capture: boolean;
}

/**
 * Calls listeners by event name, synchronously and in the order in which they were added. Each listener can have a
 * target object, which is its `this`.
 */
export class Emitter {
  private entries: Map<string, Entry[]> | undefined;

  on(type: string, listener: Listener, target?: object, capture = false): void {
    this.add(type, { listener, target, once: false, capture });
  }

  once(type: string, listener: Listener, target?: object): void {
    this.add(type, { listener, target, once: true, capture: false });
  }

  off(type: string, listener?: Listener, target?: object, capture?: boolean): void {
    const list = this.entries?.get(type);
    if (!list) return;
    const remaining = list.filter(
      (entry) =>
        (listener && entry.listener !== listener) ||
        (target && entry.target !== target) ||
        (capture !== undefined && entry.capture !== capture),
    );
    if (remaining.length) this.entries?.set(type, remaining);
    else this.entries?.delete(type);
  }

  /** Removes all listeners of this target, or all listeners if there is no target. */
  offAll(target?: object): void {
    if (!target) {
      this.entries = undefined;
      return;
    }
    for (const type of [...(this.entries?.keys() ?? [])]) this.off(type, undefined, target);
  }

  has(type: string): boolean {
    return this.entries?.has(type) ?? false;
  }

  get listenerCount(): number {
    let count = 0;
    for (const list of this.entries?.values() ?? []) count += list.length;
    return count;
  }

  emit(type: string, ...args: unknown[]): void {
    this.run(type, false, args);
  }

  protected run(type: string, capture: boolean, args: unknown[]): void {
    const list = this.entries?.get(type);
    if (!list) return;
    // A listener can remove others while the event is emitted. The removed ones are not called.
    for (const entry of [...list]) {
      if (entry.capture !== capture || !this.entries?.get(type)?.includes(entry)) continue;
      if (entry.once) this.off(type, entry.listener, entry.target);
      entry.listener.apply(entry.target, args);
    }
  }

  private add(type: string, entry: Entry): void {
    this.entries ??= new Map();
    this.entries.set(type, [...(this.entries.get(type) ?? []), entry]);
  }
}
