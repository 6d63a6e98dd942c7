import { PrefUtils } from '#framework/PrefUtils';

/** Remembers that the player knows a page. For one run of an event that is `SeenInRun`. */
export interface Seen {
  readonly isSeen: boolean;
  mark(): void;
}

/** Once and for all, on this device. */
export const seenOnDevice = (key: string): Seen => ({
  get isSeen() {
    return PrefUtils.getBool(key);
  },
  mark: () => PrefUtils.setBool(key, true),
});

type Flags<Name extends string> = { [Flag in Name]: boolean };

/** A flag of an event's record, which begins anew with each run. Without a record there is nothing to see. */
export const seenInRecord = <Name extends string>(record: () => Flags<Name> | undefined, flag: Name): Seen => ({
  get isSeen() {
    return record()?.[flag] ?? true;
  },
  mark: () => {
    const flags = record();
    if (flags) flags[flag] = true as Flags<Name>[Name];
  },
});
