import { EventCell } from '#activity/kit/EventCell';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { PassCell } from '../PassLook';
import { followPass, type PassFollower } from './followPass';

/** A pass among the orders. */
export abstract class PassEntrance extends EventCell {
  protected abstract readonly cell: PassCell;
  protected abstract override get rules(): BasePassCardViewController | undefined;
  private pass: PassFollower | undefined;

  protected get template(): keyof PrefabNodes {
    return this.cell.template;
  }

  override onInit(): void {
    this.pass = followPass(this, () => this.rules, this.cell);
    super.onInit();
  }

  /** After a run of timed orders. */
  tryAutoShowPassCard(): void {
    if (this.rules?.isHasUnGeted()) this.rules.showView();
  }

  protected openPage(): void {
    this.rules?.showView();
  }

  protected refresh(): void {
    this.pass?.refresh();
  }
}
