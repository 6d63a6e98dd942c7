import {
  type NoticeRecord,
  type RewardItem,
  EnNoticeState as State,
  EnNoticeStyle as Style,
  EnNoticeType as Type,
} from '#schema/pb';

/** An announcement of the publisher. Only its `state` changes later. */
export class NoticeData {
  state: State = State.N_STATE_NONE;
  private record: Partial<NoticeRecord> = {};

  /** Rich text with tags for colors, sizes and line breaks. */
  get titleText(): string {
    return this.record.title ?? '';
  }

  get contentText(): string {
    return this.record.content ?? '';
  }

  /** Address of a picture that replaces the text, or "". */
  get bgImage(): string {
    return this.record.bgImg ?? '';
  }

  get id(): string {
    return this.record.id ?? '';
  }

  get style(): Style {
    return this.record.style ?? Style.NORMAL;
  }

  get rewards(): readonly RewardItem[] {
    return this.record.rewards ?? [];
  }

  get noticeType(): Type {
    return this.record.noticeType ?? Type.NOTICE_NORMAL;
  }

  initWithPbData(record: Partial<NoticeRecord>): this {
    this.record = { ...record, rewards: [...(record.rewards ?? [])] };
    this.state = record.state ?? State.N_STATE_NONE;
    return this;
  }

  isRewarded(): boolean {
    return this.state === State.N_STATE_REWARDED;
  }

  isLoginNotice(): boolean {
    return this.noticeType === Type.NOTICE_LOADING_GAME || this.noticeType === Type.NOTICE_LOADING_NOT_GAME;
  }
}
