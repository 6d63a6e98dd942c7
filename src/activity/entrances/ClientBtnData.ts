/*
 * Answers the views' questions about an entrance without an event by asking the registered
 * `Entrance`, and falls back to names built from the client type.
 */
import type { ClientButtonType } from '#framework/constants/GameEnum';
import { BaseEntranceBtnData } from './BaseEntranceBtnData';
import type { EntranceButtonRow } from './ButtonDefine';

/** Data of an entrance whose row in `columns.ts` has no event type, such as the piggy bank. */
export class ClientBtnData extends BaseEntranceBtnData {
  constructor(
    readonly clientType: ClientButtonType | undefined,
    row?: EntranceButtonRow,
  ) {
    super(row);
  }

  protected override get entranceType(): number {
    return this.clientType ?? 0;
  }

  override canShowCountDown(): boolean {
    // The second condition matters at 0 seconds: an entrance with 0 seconds left still qualifies
    // if its `isOver` returns true.
    return this.isVisible() && (this.getCountDownInterval() > 0 || this.showOverLabel());
  }

  override getCountDownInterval(): number {
    return this.entrance?.countDown?.() ?? 0;
  }

  override showOverLabel(): boolean {
    return this.entrance?.isOver?.() ?? false;
  }

  override getIconName(): string {
    return this.entrance?.icon?.() ?? `icon_client_btn_${this.clientType}`;
  }

  override getTitleName(): string {
    return `icon_client_btn_title_${this.clientType}`;
  }

  override getBtnSelfBgName(): string {
    return `icon_client_bg_${this.clientType}`;
  }

  override onClickHandle(): void {
    // The result of `onClick` is ignored, because there is no event to offer a reminder of.
    this.entrance?.onClick();
  }
}
