import { create } from '@bufbuild/protobuf';
import { EntrustModel } from '#config/generated/models';
import * as pb from '#schema/pb';

/** The player's progress in one commission. */
export class EntrustData {
  hadGift = false;
  isAccepted = false;
  isCompleted = false;

  constructor(readonly id: string) {}

  get configModel(): EntrustModel | undefined {
    return EntrustModel.getModelById(this.id);
  }

  /** Id of the commission that must be completed before this one. Empty if there is none. */
  get linkEntrustId(): string {
    return this.configModel?.unlockId ?? '';
  }

  get unlockLevel(): number {
    return this.configModel?.level ?? 0;
  }

  get recycleLines(): readonly string[] {
    return this.configModel?.recycleLine ?? [];
  }

  get recyclePropId(): string {
    return this.configModel?.recycleReward ?? '';
  }

  /**
   * True if all orders are done and the character's letter is still unread. The save stores this as completed, but not
   * accepted.
   */
  get hasLetter(): boolean {
    return this.isCompleted && !this.isAccepted;
  }

  /** Call this when all orders of the commission are done. */
  finish(): void {
    this.isCompleted = true;
    this.isAccepted = !this.configModel?.endTalk;
  }

  readLetter(): void {
    this.isAccepted = true;
  }

  get needsSaving(): boolean {
    return this.hadGift || this.isAccepted || this.isCompleted;
  }

  serialization(): pb.EntrustData {
    const { id, hadGift, isAccepted, isCompleted } = this;
    return create(pb.EntrustDataSchema, { id, hadGift, isAccepted, isCompleted });
  }

  deserialization(message: pb.EntrustData): this {
    this.hadGift = message.hadGift ?? false;
    this.isAccepted = message.isAccepted ?? false;
    this.isCompleted = message.isCompleted ?? false;
    return this;
  }
}
