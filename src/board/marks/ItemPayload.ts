import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import { BalloonPayload } from './BalloonPayload';
import { BaseActivityPayload } from './BaseActivityPayload';
import { ButterFlyPayload } from './ButterFlyPayload';
import { FireflyPayload } from './FireflyPayload';

/** The type in which each mark is saved. */
interface MarkRecords {
  butterFly: pb.BoardButterFly;
  balloon: pb.BoardButterFly;
  firefly: pb.BoardFirefly;
}

export type MarkName = keyof MarkRecords;

interface Mark<Stored> {
  readonly isValid: boolean;
  readonly preventsSale: boolean;
  /** Stops the countdown, if the mark has one. */
  stop(): void;
  serialization(): Stored;
  deserialization(record: Stored | undefined): void;
}

/** The class of each mark. A new mark also needs a field in `ItemPayload`. */
const MARKS: { readonly [Name in MarkName]: new () => Mark<MarkRecords[Name]> } = {
  butterFly: ButterFlyPayload,
  balloon: BalloonPayload,
  firefly: FireflyPayload,
};
export const MARK_NAMES = Object.keys(MARKS) as readonly MarkName[];

type Marks<Names extends MarkName = MarkName> = { [Name in Names]: Mark<MarkRecords[Name]> | undefined };

/** The marks of live events on one item. */
export class ItemPayload implements Marks {
  butterFly: ButterFlyPayload | undefined;
  balloon: BalloonPayload | undefined;
  firefly: FireflyPayload | undefined;

  get hasButterFly(): boolean {
    return this.butterFly?.isValid ?? false;
  }

  get hasBalloon(): boolean {
    return this.balloon?.isValid ?? false;
  }

  get hasFirefly(): boolean {
    return this.firefly?.isValid ?? false;
  }

  /** The butterfly and the balloon on the item, if there are any. */
  get marksFromMerges(): readonly BaseActivityPayload[] {
    return MARK_NAMES.flatMap((name) => {
      const mark = this[name];
      return mark instanceof BaseActivityPayload && mark.isValid ? [mark] : [];
    });
  }

  /** The mark with a countdown; undefined if there is none. */
  get special(): BaseActivityPayload | undefined {
    return this.marksFromMerges.find(({ isSpecial }) => isSpecial);
  }

  get isSalePrevented(): boolean {
    return MARK_NAMES.some((name) => this[name]?.preventsSale);
  }

  put(mark: BaseActivityPayload): void {
    Object.assign(this, { [mark.name]: mark });
  }

  clear(mark: MarkName): void {
    clear(this, mark);
  }

  clearButterFly(): void {
    clear(this, 'butterFly');
  }

  clearBalloon(): void {
    clear(this, 'balloon');
  }

  clearFirefly(): void {
    this.firefly?.clean();
    clear(this, 'firefly');
  }

  /** Stops the countdowns of all marks, but keeps the marks. */
  stop(): void {
    for (const name of MARK_NAMES) this[name]?.stop();
  }

  serialization(): pb.BoardItemPayload | undefined {
    if (!this.hasButterFly && !this.hasBalloon && !this.firefly) return undefined;
    const record = create(pb.BoardItemPayloadSchema);
    for (const name of MARK_NAMES) write(this, name, record);
    return record;
  }

  deserialization(record: pb.BoardItemPayload | undefined): void {
    if (!record) return;
    for (const name of MARK_NAMES) {
      clear(this, name);
      read(this, name, record);
    }
  }

  /** Replaces all marks by those in `record`. Does nothing if `record` is undefined. */
  override(record: pb.BoardItemPayload | undefined): void {
    if (!record) return;
    for (const name of MARK_NAMES) {
      if (record[name]) read(this, name, record);
      else clear(this, name);
    }
  }
}

function clear(marks: Marks, name: MarkName): void {
  marks[name]?.stop();
  marks[name] = undefined;
}

function read<Name extends MarkName>(marks: Marks<Name>, name: Name, record: Partial<MarkRecords>): void {
  const mark = marks[name] ?? new MARKS[name]();
  mark.deserialization(record[name]);
  marks[name] = mark;
}

function write<Name extends MarkName>(marks: Marks<Name>, name: Name, record: Partial<MarkRecords>): void {
  const mark = marks[name];
  if (mark) record[name] = mark.serialization();
}
