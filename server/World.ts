import { type AnnouncedRun, announced, PLAN_START } from '#content/calendar';
import { encode, make } from '#schema/codec';
import { type NsGameConfig, NsGameConfigSchema } from '#schema/pb';
import type { Disk, FileWrite } from './Disk';
import { ExpiringMap } from './ExpiringMap';
import { readStored } from './readStored';
import { ServerClock } from './ServerClock';
import type { ServerLog } from './ServerLog';
import { md5 } from './sign';
import type { GiftCode } from './social/codes';

export type LiveEvent = AnnouncedRun;

export interface Notice {
  readonly id: string;
  readonly title: string;
  readonly content: string;
  readonly rewards: string;
  readonly style: number;
  readonly state: number;
  readonly noticeType: number;
  readonly bgImg: string;
}

interface WorldRecord {
  readonly clockShift: number;
  /** Events that were set by hand. They replace the calendar. */
  readonly events?: readonly LiveEvent[] | undefined;
  readonly notices: readonly Notice[];
  readonly codes?: readonly GiftCode[];
  /** Unix time in seconds at which the last maintenance ended. */
  readonly lastPause?: number;
}

function readWorld(text: string): WorldRecord {
  const world = JSON.parse(text) as Partial<WorldRecord> | null;
  const { clockShift, notices, codes = [] } = world ?? {};
  if (!Number.isFinite(clockShift) || !Array.isArray(notices) || !Array.isArray(codes))
    throw new Error('The file does not contain the state of the server');
  return world as WorldRecord;
}

/** State that does not belong to a single account, such as the time, the live events and the gift codes. */
export class World {
  readonly clock: ServerClock;
  readonly versionConfig;
  /** Number of unknown gift codes that a player has entered, by uid. An entry expires after an hour. */
  readonly wrongCodes = new ExpiringMap<{ count: number }>(3600, () => this.clock.now());
  private isPaused = false;
  private calendar: { readonly time: number; readonly events: readonly LiveEvent[] } | undefined;
  config: NsGameConfig = make(NsGameConfigSchema);
  private record: WorldRecord;

  constructor(
    private readonly file: string,
    private readonly disk: Disk,
    log: ServerLog,
    now?: () => number,
    /** True if purchases can be paid with play money. */
    readonly playMoney = false,
    /** True if the server accepts channel logins without proof. For tests only. */
    readonly trustChannels = false,
  ) {
    this.versionConfig = {
      enableIap: playMoney,
      enableFirstBuyPowerFree: true,
      enableRoomPuzzle: true,
      enableIosReview: false,
    };
    this.record = readStored(file, readWorld, log) ?? { clockShift: 0, notices: [] };
    this.clock = new ServerClock(now, this.record.clockShift);
  }

  /** Announced event runs of the calendar, or the events that were set by hand. */
  get events(): readonly LiveEvent[] {
    const time = this.clock.now();
    // The events are cached for one second, because each upload reads them many times.
    if (this.calendar?.time !== time) this.calendar = { time, events: this.announcedAt(time) };
    return this.record.events ?? this.calendar.events;
  }

  /**
   * Returns the same array until an event run is added or removed. So a comparison of the arrays shows if a server room
   * has an old list.
   */
  private announcedAt(time: number): readonly LiveEvent[] {
    const [lastEvents, currentEvents] = [this.calendar?.events ?? [], announced(time, PLAN_START)];
    const isSame =
      currentEvents.length === lastEvents.length &&
      currentEvents.every(({ activityId }, i) => activityId === lastEvents[i]?.activityId);
    return isSame ? lastEvents : currentEvents;
  }

  /** Replaces the events of the calendar. With undefined, the calendar is used again. */
  set events(events: readonly LiveEvent[] | undefined) {
    this.keep({ events });
  }

  get notices(): readonly Notice[] {
    return this.record.notices;
  }

  set notices(notices: readonly Notice[]) {
    this.keep({ notices });
  }

  get codes(): readonly GiftCode[] {
    return this.record.codes ?? [];
  }

  /** Adds a gift code, or replaces the code with the same name. */
  writeCode(code: GiftCode): void {
    void this.disk.write([this.setCode(code)]);
  }

  /** Adds or replaces a gift code in memory. The caller must write the returned file to the disk. */
  setCode(code: GiftCode): FileWrite {
    this.record = { ...this.record, codes: [...this.codes.filter((each) => each.code !== code.code), code] };
    return this.fileWrite;
  }

  /** True during maintenance. The server then refuses logins and requests. */
  get maintenance(): boolean {
    return this.isPaused;
  }

  set maintenance(on: boolean) {
    if (this.isPaused && !on) this.keep({ lastPause: this.clock.now() });
    this.isPaused = on;
  }

  /** Unix time in seconds at which the last maintenance ended. 0 if there was none. */
  get lastPause(): number {
    return this.record.lastPause ?? 0;
  }

  /** Hash of the tables that were set while the server runs. If it changes, running games load the tables again. */
  get configDigest(): string {
    return md5(Buffer.from(encode(NsGameConfigSchema, this.config)).toString('base64'));
  }

  forward(seconds: number): void {
    this.clock.forward(seconds);
    this.keep({ clockShift: this.clock.forwardedSeconds });
  }

  private get fileWrite(): FileWrite {
    return { path: this.file, text: () => JSON.stringify(this.record) };
  }

  private keep(change: Partial<WorldRecord>): void {
    this.record = { ...this.record, ...change };
    void this.disk.write([this.fileWrite]);
  }
}
