import { type AnnouncedRun, announced } from '#content/calendar';
import { encode, make } from '#schema/codec';
import { type NsGameConfig, NsGameConfigSchema } from '#schema/pb';
import type { Disk, Page } from './Disk';
import { Recent } from './Recent';
import { readStored } from './readStored';
import type { DramaPartner } from './runtimes/drama';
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

/** A Monday, 00:00 in UTC+8: the calendar of live events begins here and comes round for ever. */
const CALENDAR_START = Date.UTC(2026, 0, 4, 16) / 1000;

interface WorldRecord {
  readonly clockShift: number;
  /** Set by hand, in place of the calendar's. */
  readonly events?: readonly LiveEvent[] | undefined;
  readonly notices: readonly Notice[];
  readonly codes?: readonly GiftCode[];
  /** When the last planned pause ended. */
  readonly lastPause?: number;
}

function readWorld(text: string): WorldRecord {
  const world = JSON.parse(text) as Partial<WorldRecord> | null;
  const { clockShift, notices, codes = [] } = world ?? {};
  if (!Number.isFinite(clockShift) || !Array.isArray(notices) || !Array.isArray(codes)) throw new Error('No world');
  return world as WorldRecord;
}

/** What is the same for all players: the time, the live events, the notices, the switches, tables changed at run time. */
export class World {
  readonly clock: ServerClock;
  readonly versionConfig;
  /** Codes that do not exist, by the players who have tried them within the last hour. */
  readonly wrongCodes = new Recent<{ count: number }>(3600, () => this.clock.now());
  private isPaused = false;
  private calendar: { readonly time: number; readonly events: readonly LiveEvent[] } | undefined;
  config: NsGameConfig = make(NsGameConfigSchema);
  private record: WorldRecord;

  constructor(
    private readonly file: string,
    private readonly disk: Disk,
    log: ServerLog,
    now?: () => number,
    /**
     * Orders can be paid with nothing, and pictures count as videos. There is no other money and no advertiser yet, so
     * without it the game sells nothing and offers nothing for videos.
     */
    readonly playMoney = false,
    /** What a runtime is said to tell of a player is believed; for tests alone, since nothing here can prove it. */
    readonly trustChannels = false,
    /** Without a partner nobody is sent to the short drama. */
    readonly drama?: DramaPartner,
  ) {
    this.versionConfig = {
      enableIap: playMoney,
      enableFirstBuyPowerFree: true,
      enableRoomPuzzle: true,
      enableIosReview: false,
      enablePlayVideos: playMoney,
    };
    this.record = readStored(file, readWorld, log) ?? { clockShift: 0, notices: [] };
    this.clock = new ServerClock(now, this.record.clockShift);
  }

  /** What runs or begins soon. */
  get events(): readonly LiveEvent[] {
    const time = this.clock.now();
    // Asked for many times with every save, and the same for the whole second.
    if (this.calendar?.time !== time) this.calendar = { time, events: this.announcedAt(time) };
    return this.record.events ?? this.calendar.events;
  }

  /** The same list until a run comes or goes: by that seats see that theirs is old. */
  private announcedAt(time: number): readonly LiveEvent[] {
    const [before, now] = [this.calendar?.events ?? [], announced(time, CALENDAR_START)];
    const isSame =
      now.length === before.length && now.every(({ activityId }, i) => activityId === before[i]?.activityId);
    return isSame ? before : now;
  }

  /** Without a list the calendar counts again. */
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

  /** In place of one of the same name. */
  writeCode(code: GiftCode): void {
    void this.disk.write([this.withCode(code)]);
  }

  /** The same for whoever has more to write along with it: nothing is on the disk yet. */
  withCode(code: GiftCode): Page {
    this.record = { ...this.record, codes: [...this.codes.filter((each) => each.code !== code.code), code] };
    return this.page;
  }

  /** Every request is refused, and the players are told to come back later. */
  get maintenance(): boolean {
    return this.isPaused;
  }

  set maintenance(on: boolean) {
    if (this.isPaused && !on) this.keep({ lastPause: this.clock.now() });
    this.isPaused = on;
  }

  /** Seconds; 0 when there was none. */
  get lastPause(): number {
    return this.record.lastPause ?? 0;
  }

  /** Changes with the tables, so that running games ask for them again. */
  get configDigest(): string {
    return md5(Buffer.from(encode(NsGameConfigSchema, this.config)).toString('base64'));
  }

  forward(seconds: number): void {
    this.clock.forward(seconds);
    this.keep({ clockShift: this.clock.shifted });
  }

  private get page(): Page {
    return { path: this.file, text: () => JSON.stringify(this.record) };
  }

  private keep(change: Partial<WorldRecord>): void {
    this.record = { ...this.record, ...change };
    void this.disk.write([this.page]);
  }
}
