import { create } from '@bufbuild/protobuf';
import { EntrustModel } from '#config/generated/models';
import * as pb from '#schema/pb';

/** How far the player is with one commission. */
export class EntrustData {
  hadGift = false;
  isAccepted = false;
  isCompleted = false;

  constructor(readonly id: string) {}

  get configModel(): EntrustModel | undefined {
    return EntrustModel.getModelById(this.id);
  }

  /** The commission that this one follows. */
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

  /** Its orders are done, and the friend's letter is still to be read: in the save it is finished, and accepted no more. */
  get hasLetter(): boolean {
    return this.isCompleted && !this.isAccepted;
  }

  /** Its orders are done. */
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
