import { create } from '@bufbuild/protobuf';
import { drawByWeight } from '#activity/kit/rules/drawByWeight';
import { GoddessDayModel } from '#config/generated/models';
import { TickManager } from '#framework/time/TickManager';
import { shuffle } from '#framework/utils/lists';
import * as pb from '#schema/pb';
import { JackpotType, type Ring, SpecialType } from './GoddessDayArg';
import type { GoddessDayData } from './GoddessDayData';

/** Value of the table column `CD` that means: after a win, the field stays closed until the rings get new fields. */
const UNTIL_NEW_RINGS = -1;

interface RingSettings {
  readonly list: 'outModelIds' | 'middleModelIds' | 'innerModelIds';
  readonly fields: number;
  /** Index of the field that leads to the next inner ring. 0 for the innermost ring, which has no such field. */
  readonly inwardFieldIndex: number;
}

export const RING_SETTINGS: Readonly<Record<Ring, RingSettings>> = {
  [JackpotType.Normal]: { list: 'outModelIds', fields: 20, inwardFieldIndex: 8 },
  [JackpotType.Middle]: { list: 'middleModelIds', fields: 12, inwardFieldIndex: 9 },
  [JackpotType.In]: { list: 'innerModelIds', fields: 4, inwardFieldIndex: 0 },
};

export const RINGS: readonly Ring[] = [JackpotType.Normal, JackpotType.Middle, JackpotType.In];

/** A won field cannot be won again for some time. This says how much of this time is left. */
export interface Cooldown {
  /** Seconds until the field can be won again. 0 if `isUntilNewRings` is true. */
  readonly seconds: number;
  /** Remaining time divided by the whole time, from 1 to 0. */
  readonly share: number;
  /** True if the field stays closed until the rings get new fields. */
  readonly isUntilNewRings: boolean;
}

/** The fields of the three rings, and which of them are closed. */
export class Rings {
  constructor(private readonly record: () => GoddessDayData | undefined) {}

  /** Fields in their order on the ring. Empty until fields were chosen for the ring. */
  fieldsOf(ring: Ring): readonly GoddessDayModel[] {
    return this.record()?.[RING_SETTINGS[ring].list].flatMap((id) => GoddessDayModel.getModelById(id) ?? []) ?? [];
  }

  openFieldsOn(ring: Ring): readonly GoddessDayModel[] {
    return this.fieldsOf(ring).filter(({ id }) => !this.cooldownOf(id));
  }

  cooldownOf(id: string): Cooldown | undefined {
    const { CD = 0 } = GoddessDayModel.getModelById(id) ?? {};
    const { time = 0 } = this.record()?.items.find((won) => won.id === id) ?? {};
    if (!CD || !time) return undefined;
    if (CD === UNTIL_NEW_RINGS) return { seconds: 0, share: 1, isUntilNewRings: true };
    const seconds = CD - (TickManager.timestamp - time);
    return seconds > 0 ? { seconds, share: Math.min(1, seconds / CD), isUntilNewRings: false } : undefined;
  }

  startCooldown({ id, CD }: GoddessDayModel): void {
    const record = this.record();
    if (!record || !CD) return;
    const others = record.items.filter((won) => won.id !== id);
    record.items = [...others, create(pb.GoddessDayItemSchema, { id, time: TickManager.timestamp })];
  }

  /**
   * Chooses fields for rings that have too few.
   * Then checks if all fields of the inner ring were won, or if the ring `next` has no open field. In these cases,
   * chooses new fields for all rings, opens all fields and returns true.
   */
  refresh(next: Ring): boolean {
    for (const ring of RINGS) if (this.hasTooFewFields(ring)) this.drawRing(ring);
    if (!this.isInnerRingWon && this.openFieldsOn(next).length) return false;
    const record = this.record();
    if (record) record.items = [];
    for (const ring of RINGS) this.drawRing(ring);
    return true;
  }

  private get isInnerRingWon(): boolean {
    const rows = rowsOf(JackpotType.In);
    return rows.length > 0 && rows.every(({ id }) => this.record()?.items.some((won) => won.id === id));
  }

  private hasTooFewFields(ring: Ring): boolean {
    return this.fieldsOf(ring).length < Math.min(RING_SETTINGS[ring].fields, rowsOf(ring).length);
  }

  private drawRing(ring: Ring): void {
    const record = this.record();
    const { list, inwardFieldIndex } = RING_SETTINGS[ring];
    if (!record) return;
    const rows = rowsOf(ring);
    const shown = rows.length > RING_SETTINGS[ring].fields ? drawFields(rows, RING_SETTINGS[ring].fields) : rows;
    record[list] = shown.map(({ id }) => id);
    if (shown !== rows) swap(record[list], indexOfInwardField(shown), inwardFieldIndex);
  }
}

export const rowsOf = (ring: Ring): readonly GoddessDayModel[] =>
  GoddessDayModel.modelsArray.filter(({ jackpotType }) => jackpotType === ring);

const indexOfInwardField = (rows: readonly GoddessDayModel[]) =>
  rows.findIndex(({ special }) => special === SpecialType.NextCircle);

/** Returns fields for a ring, in random order: those that must be on it, and others that are drawn by weight. */
function drawFields(rows: readonly GoddessDayModel[], count: number): readonly GoddessDayModel[] {
  const shown = rows.filter(({ mustShow }) => mustShow === 1);
  let others = rows.filter((row) => !shown.includes(row));
  while (shown.length < count) {
    const drawn = drawByWeight(others, ({ showWeight }) => showWeight);
    if (!drawn) break;
    shown.push(drawn);
    others = others.filter((row) => row !== drawn);
  }
  return shuffle(shown);
}

function swap(ids: string[], from: number, to: number): void {
  const [one, other] = [ids[from], ids[to]];
  if (one === undefined || other === undefined) return;
  ids[from] = other;
  ids[to] = one;
}
