type Action = (value: never, former: never) => void;

interface Watcher {
  readonly action: Action;
  target: object | undefined;
}

/** A record whose properties can be observed. */
export abstract class BaseData {
  /** Observers by property name. Created when the first observer is added. */
  private watchers: Map<string, Watcher[]> | undefined;

  /**
   * Calls `action` with the new and the previous value when the property changes. The first observer of a property is
   * also called at once with the current value, unless it is undefined.
   * "grid.item" observes the property `item` of the record in `grid`.
   */
  observeOn(keyPath: string, action: Action, target?: object): void {
    const [record, property] = this.locate(keyPath);
    if (!record) return;
    record.watchers ??= new Map();
    const known = record.watchers.get(property);
    const watchers = known ?? [];
    const same = watchers.find((watcher) => watcher.action === action);
    if (same) same.target = target;
    else watchers.push({ action, target });
    if (known) return;
    record.watchers.set(property, watchers);
    record.makeWatchable(property, watchers);
  }

  observeOff(keyPath: string, action: Action): void {
    const [record, property] = this.locate(keyPath);
    const watchers = record?.watchers?.get(property);
    const index = watchers?.findIndex((watcher) => watcher.action === action) ?? -1;
    if (index >= 0) watchers?.splice(index, 1);
  }

  private locate(keyPath: string): [record: BaseData | undefined, property: string] {
    const dot = keyPath.indexOf('.');
    if (dot < 0) return [this, keyPath];
    const inner = (this as unknown as Record<string, unknown>)[keyPath.slice(0, dot)];
    return inner instanceof BaseData ? inner.locate(keyPath.slice(dot + 1)) : [undefined, ''];
  }

  private makeWatchable(property: string, watchers: Watcher[]): void {
    const fields = this as unknown as Record<string, unknown>;
    let value: unknown;
    const first = fields[property];
    Object.defineProperty(this, property, {
      configurable: true,
      enumerable: true,
      get: () => value,
      set: (next: unknown) => {
        if (next === value) return;
        const former = value;
        value = next;
        for (const { action, target } of [...watchers]) action.call(target, next as never, former as never);
      },
    });
    fields[property] = first;
  }
}
