import { TickManager } from '#framework/time/TickManager';
import { make } from '#schema/codec';
import { type EmailData, EnRewardType, type RewardItem, RewardItemSchema } from '#schema/pb';
import { MailState } from './MailDefine';

/** A mail. Only `state` can change, for example when the player reads the mail. */
export class MailData {
  private constructor(
    readonly id: string,
    readonly title: string,
    readonly content: string,
    /** Unix time in seconds. 0 if the mail never expires. */
    readonly invalidTime: number,
    /** Unix time in seconds at which this device received the mail. */
    readonly initTime: number,
    readonly rewards: readonly RewardItem[],
    public state: MailState,
  ) {}

  static received({ id, title, content, invalidTime, rewards }: EmailData): MailData {
    return new MailData(id, title, content, invalidTime, TickManager.timestamp, rewards, MailState.INIT);
  }

  /** Reads a mail from the storage of the device. Returns undefined if the record is no object. */
  static fromStorage(record: unknown): MailData | undefined {
    if (typeof record !== 'object' || record === null) return undefined;
    const { id, title, content, invalidTime, initTime, rewards, state } = record as Readonly<Record<string, unknown>>;
    const known = MailState[Number(state)] === undefined ? MailState.INIT : (Number(state) as MailState);
    const goods = Array.isArray(rewards) ? rewards.map(storedReward) : [];
    return new MailData(
      readString(id),
      readString(title),
      readString(content),
      readNumber(invalidTime),
      readNumber(initTime),
      goods,
      known,
    );
  }

  /** Returns the mail in the format in which the device stores it. */
  toJSON(): object {
    const { id, title, state, content, initTime, invalidTime } = this;
    const rewards = this.rewards.map(({ type, itemId, amount }) => ({ type: EnRewardType[type], itemId, amount }));
    return { id, title, state, rewards, content, initTime, invalidTime };
  }

  isSealed(): boolean {
    return this.state === MailState.INIT;
  }

  isRead(): boolean {
    return this.state === MailState.READ;
  }

  /** True if the rewards were claimed, or if there is nothing to claim. */
  isReward(): boolean {
    return this.state === MailState.REWARD;
  }

  isValid(): boolean {
    return this.invalidTime === 0 || TickManager.timestamp < this.invalidTime;
  }
}

const readString = (value: unknown): string => (typeof value === 'string' ? value : '');
const readNumber = (value: unknown, defaultNumber = 0): number =>
  Number.isFinite(value) ? Number(value) : defaultNumber;

function storedReward(record: unknown): RewardItem {
  const { type, itemId, amount } = (record ?? {}) as Readonly<Record<string, unknown>>;
  const kind = EnRewardType[readString(type) as keyof typeof EnRewardType] ?? EnRewardType.REWARD_TYPE_COIN;
  return make(RewardItemSchema, { type: kind, itemId: readString(itemId), amount: readNumber(amount, 1) });
}
