import { RewardHistory } from '#activity/kit/pages/RewardHistory';
import { drawByWeight } from '#activity/kit/rules/drawByWeight';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/enums/GetType';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { pick } from '#framework/utils/lists';
import { make } from '#schema/codec';
import { type LimitedTimeEvent, LimitedTimeEventSchema, MonopolyAwardRecordDataSchema } from '#schema/pb';
import { type ChristmasData, START } from './ChristmasData';
import type { TripMap } from './TripMap';
import { canMove, isBubble, MonopolyEventType, rewardsOf, stepsOf, Thing, triggersInPassing } from './things';

const FACES = 6;
/**
 * Moving objects avoid the field that gives a throw with a chosen number, and this many fields after it. With the
 * chosen number, the player could reach an object there too easily.
 */
const LUCKY_DICE_DISTANCE = 6;
const MAX_RECORDS = 20;

export enum MonopolyCupType {
  NORMAL,
  GOLD,
}

/** The data of a match that its board needs. */
export interface TripMatch {
  readonly record: ChristmasData;
  /** Number of points that end the match. */
  readonly target: number;
  readonly level: number;
  /** True if another player stands on the field. */
  isTaken(field: string): boolean;
}

/** The effect of an object on a field. It is already in the save. */
export interface FieldEffect {
  readonly field: string;
  readonly thing: Thing;
  readonly score?: number;
  readonly bundle?: string;
  /** Number of fields by which the object moves the figure forward, for example with another throw. */
  readonly extraSteps?: number;
  /** The new field of a moving object. */
  readonly newField?: string;
}

/** A part of a player's move. It ends on a field, and an object on this field can start the next part. */
export interface Leg {
  readonly path: readonly string[];
  readonly effects: readonly FieldEffect[];
}

export interface Throw {
  /** The field from which the figure has started. */
  readonly from: string;
  readonly dice: readonly number[];
  readonly legs: readonly Leg[];
}

/** The move of an object from one field to another. */
export interface ObjectMove {
  readonly from: string;
  readonly to: string;
}

/**
 * The rules of a board. A throw changes the save in one step, including all of its effects, and returns what has
 * happened. Fixed objects come from the table, moving objects from the save.
 */
export class TripBoard {
  readonly latestRewards: RewardHistory<ChristmasData['records'][number]>;
  private readonly fixedObjects: ReadonlyMap<string, Thing>;

  constructor(
    readonly map: TripMap,
    groundThing: readonly string[],
    private readonly match: TripMatch,
  ) {
    this.fixedObjects = new Map(
      groundThing.flatMap((entry): [string, Thing][] => {
        const [field = '', id = ''] = entry.split('_');
        const thing = Thing.getModelById(id);
        return thing && map.indexOf(field) >= 0 ? [[field, thing]] : [];
      }),
    );
    this.latestRewards = new RewardHistory({
      entries: () => match.record.records,
      write: (records) => Object.assign(match.record, { records }),
      most: MAX_RECORDS,
    });
    this.placeMovingObjects();
  }

  thingAt(field: string): Thing | undefined {
    return this.fixedObjects.get(field) ?? this.thingOf(this.movingObjectAt(field));
  }

  /** Unix time in seconds when the moving object on this field will leave it. undefined if there is none. */
  leavesAt(field: string): number | undefined {
    const movingObject = this.movingObjectAt(field);
    return movingObject && (movingObject.triggerTime ?? 0) + (this.thingOf(movingObject)?.eventTime ?? 0);
  }

  /** Throws two dice if `doubleDice` is above 0, otherwise one. */
  throwDice(): Throw {
    const { record } = this.match;
    const dice = record.doubleDice > 0 ? [this.drawFace(), this.drawFace()] : [this.drawFace()];
    if (dice.length > 1) record.doubleDice--;
    return this.move(dice);
  }

  /** Moves the figure by the number that the player has chosen. */
  throwFace(face: number): Throw {
    return this.move([face]);
  }

  /** Moves the objects whose time on their field is over, or whose field a player has reached. */
  moveObjects(): readonly ObjectMove[] {
    return this.match.record.eventDatas.flatMap((movingObject) => {
      const { gridId: from = '', triggerTime = 0 } = movingObject;
      const thing = this.thingOf(movingObject);
      const isDue = thing && (TickManager.timestamp - triggerTime >= thing.eventTime || this.hasPlayer(from));
      const to = isDue ? this.moveToEmptyField(movingObject, thing) : undefined;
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
      const effects = path.flatMap((field, i) => this.trigger(field, i === steps - 1) ?? []);
      legs.push({ path, effects });
      const last = effects.at(-1);
      steps = last?.field === record.selfGridId ? (last.extraSteps ?? 0) : 0;
    }
    return { from, dice, legs };
  }

  private trigger(field: string, isEnd: boolean): FieldEffect | undefined {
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
        return { field, thing, extraSteps: this.drawFace() };
      case MonopolyEventType.LIMITED_TIME_SCORE:
      case MonopolyEventType.END_SCORE:
        return { field, thing, score: this.addScore(thing), ...this.moveAway(field, thing) };
      default:
        if (isBubble(thing)) return { field, thing, bundle: this.grantReward(thing), ...this.moveAway(field, thing) };
        return { field, thing, extraSteps: stepsOf(thing) };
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
    const rewards = rewardsOf(thing, this.match.level);
    const propId = drawByWeight(rewards, ({ weight }) => weight)?.bundle ?? '';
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
    this.latestRewards.add(
      make(MonopolyAwardRecordDataSchema, { ...nothing, ...what, timestamp: TickManager.timestamp }),
    );
    this.match.record.giftNum++;
  }

  private drawFace(): number {
    return Math.floor(Math.random() * FACES) + 1;
  }

  // ---- Moving objects

  private movingObjectAt(field: string): LimitedTimeEvent | undefined {
    return this.match.record.eventDatas.find(({ gridId }) => gridId === field);
  }

  private thingOf(movingObject: LimitedTimeEvent | undefined): Thing | undefined {
    return Thing.getModelById(movingObject?.eventId ?? '');
  }

  private hasPlayer(field: string): boolean {
    return field === this.match.record.selfGridId || this.match.isTaken(field);
  }

  /**
   * Keeps the last board's moving objects if their field exists on this board and has no fixed object, and removes the
   * others. Then adds the missing moving objects.
   */
  private placeMovingObjects(): void {
    const { record } = this.match;
    const stays = ({ gridId = '' }: LimitedTimeEvent) => this.map.indexOf(gridId) > 0 && !this.fixedObjects.has(gridId);
    record.eventDatas = record.eventDatas.filter((movingObject) => this.thingOf(movingObject) && stays(movingObject));
    for (const thing of Thing.modelsArray.filter(canMove)) {
      for (let count = this.countOf(thing); count < thing.maxNum; count++) {
        const [gridId] = pick(this.emptyFieldsFor(thing));
        if (gridId === undefined) break;
        const movingObject = { eventId: thing.id, gridId, triggerTime: TickManager.timestamp };
        record.eventDatas.push(make(LimitedTimeEventSchema, movingObject));
      }
    }
  }

  private countOf({ id }: Thing): number {
    return this.match.record.eventDatas.filter(({ eventId }) => eventId === id).length;
  }

  private moveAway(field: string, thing: Thing): { readonly newField?: string } {
    const movingObject = this.movingObjectAt(field);
    const newField = movingObject && this.moveToEmptyField(movingObject, thing, field);
    return newField === undefined ? {} : { newField };
  }

  /**
   * Moves the object to another empty field, and returns the id of that field. If no other field is empty, the object
   * stays, and its time on the field starts again.
   */
  private moveToEmptyField(movingObject: LimitedTimeEvent, thing: Thing, reachedField?: string): string | undefined {
    const [to] = pick(this.emptyFieldsFor(thing, reachedField));
    movingObject.triggerTime = TickManager.timestamp;
    if (to !== undefined) movingObject.gridId = to;
    return to;
  }

  /**
   * Returns the empty fields to which a moving object can go, preferably those in its range. If possible, leaves out
   * the fields shortly after `reachedField`, where the player has just reached the object, and shortly after the field
   * that gives a throw with a chosen number.
   */
  private emptyFieldsFor(
    { groundRange: [from = 1, to = 1], groundNum }: Thing,
    reachedField?: string,
  ): readonly string[] {
    const unusedFields = this.map.fields.map(({ id }) => id).filter((id) => id !== START && !this.thingAt(id));
    const inRange = unusedFields.filter((id) => Number(id) >= from && Number(id) <= to);
    const empty = (inRange.length ? inRange : unusedFields).filter((id) => !this.hasPlayer(id));
    const apart = reachedField === undefined ? empty : this.fieldsAwayFrom(reachedField, groundNum, empty);
    const lucky = this.map.fields.find(({ id }) => this.thingAt(id)?.eventType === MonopolyEventType.LUCKY_DICE);
    return lucky ? this.fieldsAwayFrom(lucky.id, LUCKY_DICE_DISTANCE, apart) : apart;
  }

  /**
   * Leaves out `field` and the next `distance` fields, up to the end of the map. If no other fields are left, returns
   * all `fields`.
   */
  private fieldsAwayFrom(field: string, distance: number, fields: readonly string[]): readonly string[] {
    const place = this.map.indexOf(field);
    const others = fields.filter((id) => this.map.indexOf(id) < place || this.map.indexOf(id) > place + distance);
    return others.length ? others : fields;
  }
}
