import { existsSync, readFileSync } from 'node:fs';
import { encode, make } from '#schema/codec';
import { type NsGameConfig, NsGameConfigSchema } from '#schema/pb';
import { ServerClock } from './ServerClock';
import { md5 } from './sign';
import { writeWhole } from './writeFile';

/** A live event as every player is told of it; times in seconds. */
export interface LiveEvent {
  readonly activityId: string;
  readonly type: number;
  readonly startTime: number;
  readonly endTime: number;
  readonly startShowTime: number;
  readonly endShowTime: number;
  readonly activityName: string;
  readonly activityDesc: string;
  readonly activityParam: string;
}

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
  readonly events: readonly LiveEvent[];
  readonly notices: readonly Notice[];
}

/** What is the same for all players: the time, the live events, the notices, the switches, tables changed at run time. */
export class World {
  readonly clock: ServerClock;
  readonly versionConfig = {
    enableIap: true,
    enableFirstBuyPowerFree: true,
    enableRoomPuzzle: false,
    enableIosReview: false,
  };
  /** Every request is refused, and the players are told to come back later. */
  maintenance = false;
  config: NsGameConfig = make(NsGameConfigSchema);
  private record: WorldRecord;

  constructor(
    private readonly file: string,
    now?: () => number,
  ) {
    const empty: WorldRecord = { clockShift: 0, events: [], notices: [] };
    this.record = existsSync(file) ? (JSON.parse(readFileSync(file, 'utf8')) as WorldRecord) : empty;
    this.clock = new ServerClock(now, this.record.clockShift);
  }

  get events(): readonly LiveEvent[] {
    return this.record.events;
  }

  set events(events: readonly LiveEvent[]) {
    this.keep({ events });
  }

  get notices(): readonly Notice[] {
    return this.record.notices;
  }

  set notices(notices: readonly Notice[]) {
    this.keep({ notices });
  }

  /** Changes with the tables, so that running games ask for them again. */
  get configDigest(): string {
    return md5(Buffer.from(encode(NsGameConfigSchema, this.config)).toString('base64'));
  }

  forward(seconds: number): void {
    this.clock.forward(seconds);
    this.keep({ clockShift: this.clock.shifted });
  }

  private keep(change: Partial<WorldRecord>): void {
    this.record = { ...this.record, ...change };
    writeWhole(this.file, JSON.stringify(this.record));
  }
}
