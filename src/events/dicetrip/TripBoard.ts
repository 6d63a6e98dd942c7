import { drawByWeight } from '#activity/kit/drawByWeight';
import { PrizeBook } from '#activity/kit/PrizeBook';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/GetType';
import { pick } from '#framework/lists';
import { TickManager } from '#framework/TickManager';
import { trackEvent } from '#framework/trackEvent';
import { make } from '#schema/codec';
import { type LimitedTimeEvent, LimitedTimeEventSchema, MonopolyAwardRecordDataSchema } from '#schema/pb';
import { type ChristmasData, START } from './ChristmasData';
import type { TripMap } from './TripMap';
import { canMove, isBubble, MonopolyEventType, prizesOf, stepsOf, Thing, triggersInPassing } from './things';

const FACES = 6;
/** Whatever wanders keeps so far away from the field with the chosen throw, or it would be too easy to reach. */
const LUCKY_DICE_DISTANCE = 6;
const MAX_RECORDS = 20;

export enum MonopolyCupType {
  NORMAL,
  GOLD,
}

/** What a board must know of the match that is played on it. */
export interface TripMatch {
  readonly record: ChristmasData;
  /** Points that end it. */
  readonly target: number;
  readonly level: number;
  /** Others stand there. */
  isTaken(field: string): boolean;
}

/** A thing on a field has fired. What it brings lies in the save. */
export interface Happening {
  readonly field: string;
  readonly thing: Thing;
  readonly score?: number;
  readonly bundle?: string;
  /** The figure moves on, perhaps by another die. */
  readonly onward?: number;
  /** Where a thing that wanders went afterwards. */
  readonly goesTo?: string;
}

/** A part of a move that ends on a field; a thing there may begin the next one. */
export interface Leg {
  readonly path: readonly string[];
  readonly happened: readonly Happening[];
}

export interface Throw {
  /** The field that the figure has left. */
  readonly from: string;
  readonly dice: readonly number[];
  readonly legs: readonly Leg[];
}

/** Something went to another field by itself. */
export interface Wandering {
  readonly from: string;
  readonly to: string;
}

/**
 * The rules of a board: a throw changes the save with all that comes of it in one step, and tells what has happened. What
 * stands still comes from the table, what wanders lies in the save.
 */
export class TripBoard {
  readonly prizes: PrizeBook<ChristmasData['records'][number]>;
  private readonly fixed: ReadonlyMap<string, Thing>;

  constructor(
    readonly map: TripMap,
    groundThing: readonly string[],
    private readonly match: TripMatch,
  ) {
    this.fixed = new Map(
      groundThing.flatMap((entry): [string, Thing][] => {
        const [field = '', id = ''] = entry.split('_');
        const thing = Thing.getModelById(id);
        return thing && map.indexOf(field) >= 0 ? [[field, thing]] : [];
      }),
    );
    this.prizes = new PrizeBook({
      entries: () => match.record.records,
      write: (records) => Object.assign(match.record, { records }),
      most: MAX_RECORDS,
    });
    this.placeWanderers();
  }

  thingAt(field: string): Thing | undefined {
    return this.fixed.get(field) ?? this.thingOf(this.wandererAt(field));
  }

  /** When a thing that wanders leaves its field, in seconds of the server's clock. */
  leavesAt(field: string): number | undefined {
    const wanderer = this.wandererAt(field);
    return wanderer && (wanderer.triggerTime ?? 0) + (this.thingOf(wanderer)?.eventTime ?? 0);
  }

  /** With two dice as long as such throws are left. */
  throwDice(): Throw {
    const { record } = this.match;
    const dice = record.doubleDice > 0 ? [this.drawFace(), this.drawFace()] : [this.drawFace()];
    if (dice.length > 1) record.doubleDice--;
    return this.move(dice);
  }

  /** With a face that the player has chosen. */
  throwFace(face: number): Throw {
    return this.move([face]);
  }

  /** Whatever has stood long enough, or where somebody has come, goes elsewhere. */
  wander(): readonly Wandering[] {
    return this.match.record.eventDatas.flatMap((wanderer) => {
      const { gridId: from = '', triggerTime = 0 } = wanderer;
      const thing = this.thingOf(wanderer);
      const isDue = thing && (TickManager.timestamp - triggerTime >= thing.eventTime || this.hasPlayer(from));
      const to = isDue ? this.moveOn(wanderer, thing) : undefined;
      return to === undefined ? [] : [{ from, to }];
    });
  }

  private move(dice: readonly number[]): Throw {
    const { record } = this.match;
    const from = record.selfGridId;
    const legs: Leg[] = [];
    let steps = dice.reduce((sum, face) => sum + face, 0);
    while (steps > 0) {
      const path = this.map.nextFields(record.selfGridId, steps);
      record.selfGridId = path.at(-1) ?? START;
      const happened = path.flatMap((field, i) => this.trigger(field, i === steps - 1) ?? []);
      legs.push({ path, happened });
      const last = happened.at(-1);
      steps = last?.field === record.selfGridId ? (last.onward ?? 0) : 0;
    }
    return { from, dice, legs };
  }

  private trigger(field: string, isEnd: boolean): Happening | undefined {
    const thing = this.thingAt(field);
    if (!thing || !(isEnd || triggersInPassing(thing))) return undefined;
    const { record } = this.match;
    switch (thing.eventType) {
      case MonopolyEventType.LUCKY_DICE:
        record.luckyDice = true;
        return { field, thing };
      case MonopolyEventType.DOUBLE_DICE:
        record.doubleDice++;
        return { field, thing };
      case MonopolyEventType.ROLL_AGAIN:
        return { field, thing, onward: this.drawFace() };
      case MonopolyEventType.LIMITED_TIME_SCORE:
      case MonopolyEventType.END_SCORE:
        return { field, thing, score: this.addScore(thing), ...this.moveAway(field, thing) };
      default:
        if (isBubble(thing)) return { field, thing, bundle: this.grantReward(thing), ...this.moveAway(field, thing) };
        return { field, thing, onward: stepsOf(thing) };
    }
  }

  private addScore({ giftNum: score, eventType }: Thing): number {
    const { record, target } = this.match;
    record.matchScore = Math.min(target, record.matchScore + score);
    const isGold = eventType === MonopolyEventType.END_SCORE;
    this.addRecord({ score, cupType: isGold ? MonopolyCupType.GOLD : MonopolyCupType.NORMAL });
    return score;
  }

  private grantReward(thing: Thing): string {
    const prizes = prizesOf(thing, this.match.level);
    const propId = drawByWeight(prizes, ({ weight }) => weight)?.bundle ?? '';
    FunctionsUtils.takePbRewards(FunctionsUtils.convertConfigPropsToPbDatas(propId), GetType.Monopoly);
    this.addRecord({ propId });
    const { mapId, rewardCnt } = this.match.record;
    trackEvent('richgift_get', {
      thing_type: thing.eventType,
      gift_id: propId,
      match_stage: rewardCnt || 1,
      maps_id: mapId,
    });
    return propId;
  }

  private addRecord(what: {
    readonly propId?: string;
    readonly score?: number;
    readonly cupType?: MonopolyCupType;
  }): void {
    const nothing = { propId: '', score: 0, cupType: MonopolyCupType.NORMAL };
    this.prizes.add(make(MonopolyAwardRecordDataSchema, { ...nothing, ...what, timestamp: TickManager.timestamp }));
    this.match.record.giftNum++;
  }

  private drawFace(): number {
    return Math.floor(Math.random() * FACES) + 1;
  }

  // ---- what wanders

  private wandererAt(field: string): LimitedTimeEvent | undefined {
    return this.match.record.eventDatas.find(({ gridId }) => gridId === field);
  }

  private thingOf(wanderer: LimitedTimeEvent | undefined): Thing | undefined {
    return Thing.getModelById(wanderer?.eventId ?? '');
  }

  private hasPlayer(field: string): boolean {
    return field === this.match.record.selfGridId || this.match.isTaken(field);
  }

  /** Those of the last board stay where this one has room for them; what is missing joins them. */
  private placeWanderers(): void {
    const { record } = this.match;
    const stays = ({ gridId = '' }: LimitedTimeEvent) => this.map.indexOf(gridId) > 0 && !this.fixed.has(gridId);
    record.eventDatas = record.eventDatas.filter((wanderer) => this.thingOf(wanderer) && stays(wanderer));
    for (const thing of Thing.modelsArray.filter(canMove)) {
      for (let count = this.countOf(thing); count < thing.maxNum; count++) {
        const [gridId] = pick(this.emptyFieldsFor(thing));
        if (gridId === undefined) break;
        const wanderer = { eventId: thing.id, gridId, triggerTime: TickManager.timestamp };
        record.eventDatas.push(make(LimitedTimeEventSchema, wanderer));
      }
    }
  }

  private countOf({ id }: Thing): number {
    return this.match.record.eventDatas.filter(({ eventId }) => eventId === id).length;
  }

  private moveAway(field: string, thing: Thing): { readonly goesTo?: string } {
    const wanderer = this.wandererAt(field);
    const goesTo = wanderer && this.moveOn(wanderer, thing, field);
    return goesTo === undefined ? {} : { goesTo };
  }

  /** Without room elsewhere it stays, and its time begins anew. */
  private moveOn(wanderer: LimitedTimeEvent, thing: Thing, firedOn?: string): string | undefined {
    const [to] = pick(this.emptyFieldsFor(thing, firedOn));
    wanderer.triggerTime = TickManager.timestamp;
    if (to !== undefined) wanderer.gridId = to;
    return to;
  }

  /** Free fields: in its range if there are any; away from where it has just fired, and not too near to a chosen throw. */
  private emptyFieldsFor({ groundRange: [from = 1, to = 1], groundNum }: Thing, firedOn?: string): readonly string[] {
    const free = this.map.fields.map(({ id }) => id).filter((id) => id !== START && !this.thingAt(id));
    const inRange = free.filter((id) => Number(id) >= from && Number(id) <= to);
    const empty = (inRange.length ? inRange : free).filter((id) => !this.hasPlayer(id));
    const apart = firedOn === undefined ? empty : this.fieldsAwayFrom(firedOn, groundNum, empty);
    const lucky = this.map.fields.find(({ id }) => this.thingAt(id)?.eventType === MonopolyEventType.LUCKY_DICE);
    return lucky ? this.fieldsAwayFrom(lucky.id, LUCKY_DICE_DISTANCE, apart) : apart;
  }

  /** Those before a field or some way behind it; all when there are none. */
  private fieldsAwayFrom(field: string, distance: number, fields: readonly string[]): readonly string[] {
    const place = this.map.indexOf(field);
    const others = fields.filter((id) => this.map.indexOf(id) < place || this.map.indexOf(id) > place + distance);
    return others.length ? others : fields;
  }
}
