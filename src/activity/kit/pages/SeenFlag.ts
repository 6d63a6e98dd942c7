import { PrefUtils } from '#framework/host/PrefUtils';

/** Remembers whether the player has seen a page. Use `SeenInRun` for one event run. */
export interface SeenFlag {
  readonly isSeen: boolean;
  mark(): void;
}

/** Remembers on this device whether the player has ever seen a page. Later event runs do not reset this. */
export const seenOnDevice = (key: string): SeenFlag => ({
  get isSeen() {
    return PrefUtils.getBool(key);
  },
  mark: () => PrefUtils.setBool(key, true),
});

type Flags<Name extends string> = { [Flag in Name]: boolean };

/** Remembers in the event's record whether the player has seen a page. Without a record, `isSeen` is true. */
export const seenInRecord = <Name extends string>(record: () => Flags<Name> | undefined, flag: Name): SeenFlag => ({
  get isSeen() {
    return record()?.[flag] ?? true;
  },
  mark: () => {
    const flags = record();
    if (flags) flags[flag] = true as Flags<Name>[Name];
  },
});
