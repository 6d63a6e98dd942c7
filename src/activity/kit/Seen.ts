import { PrefUtils } from '#framework/PrefUtils';

/** Remembers whether the player has seen a page. Use `SeenInRun` for one event run. */
export interface Seen {
  readonly isSeen: boolean;
  mark(): void;
}

/** Remembers it on this device, for all event runs. */
export const seenOnDevice = (key: string): Seen => ({
  get isSeen() {
    return PrefUtils.getBool(key);
  },
  mark: () => PrefUtils.setBool(key, true),
});

type Flags<Name extends string> = { [Flag in Name]: boolean };

/**
 * Remembers it in a flag of the event's record, which is reset with each event run. `isSeen` is true if there is no
 * record.
 */
export const seenInRecord = <Name extends string>(record: () => Flags<Name> | undefined, flag: Name): Seen => ({
  get isSeen() {
    return record()?.[flag] ?? true;
  },
  mark: () => {
    const flags = record();
    if (flags) flags[flag] = true as Flags<Name>[Name];
  },
});
