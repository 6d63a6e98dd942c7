import { EventCell } from '#activity/kit/EventCell';
import { engine } from '#engine/Engine';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { PassCell } from '../PassLook';
import { followPass, type PassFollower } from './followPass';

/** Of its figure: larger on long screens, where the orders have more room. */
const [USUAL, LARGE] = [0.8, 1];
const LONG = 0.5;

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
    const { width, height } = engine.screen.visibleSize;
    const figure = this.getNodeWithName('mainSpine');
    if (figure) figure.scale = width / height <= LONG ? LARGE : USUAL;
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
