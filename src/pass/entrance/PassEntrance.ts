import { EventCell } from '#activity/kit/widgets/EventCell';
import { engine } from '#engine/Engine';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { PassCell } from '../PassLook';
import { followPass, type PassFollower } from './followPass';

/** Scale of the figure in the cell. It is larger on narrow screens. */
const [DEFAULT_SCALE, LARGE_SCALE] = [0.8, 1];
const MAX_ASPECT_RATIO = 0.5;

/** Order bar cell of a pass. */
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
    if (figure) figure.scale = width / height <= MAX_ASPECT_RATIO ? LARGE_SCALE : DEFAULT_SCALE;
  }

  /** Opens the page if the player can claim a reward. */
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
