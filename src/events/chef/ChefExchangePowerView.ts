import { EventCell } from '#activity/kit/widgets/EventCell';
import type { ResourceChange } from '#data/ResourceChange';
import { Label } from '#engine/components/Label';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { GameUtils } from '#framework/utils/GameUtils';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import type { ChefController } from './ChefController';

const POWER = ResourceType.ChefPower;
/** A larger change of the power does not update the cell at once. */
const MAX_SMALL_CHANGE = 10;
/** Delay before the counter increases, because the new power moves there first. */
const POWER_ANIMATION_SECONDS = 1.5;
/** The cook stirs this many times before waving, or once more. This is chosen at random. */
const MIN_STIRS = 3;

/**
 * The cell of the cooking contest in the order bar of the main board. It shows how much energy the player must spend to
 * get more power for the kitchen. A tap opens the kitchen.
 */
@registerClass('ChefExchangePowerView')
export class ChefExchangePowerView extends EventCell {
  protected readonly template = 'remote/-activity/-chef/exchange/prefab/chef_exchange_power_view';
  /** Energy spent in the current tier, as the cell shows it. */
  private shownEnergy = 0;

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.UP_RES, (change) => this.onResourceChange(change));
    this.animateCook('idle1');
  }

  protected get rules(): ChefController | undefined {
    return Entry.getController('ChefController');
  }

  protected openPage(): void {
    Entry.getController('ChefBoardViewController')?.showView();
  }

  protected refresh(): void {
    this.showTier();
    this.setText('other_power_own$Label', this.rules?.chefPowerCount ?? 0);
  }

  private onResourceChange({ resourceType, addValue }: ResourceChange): void {
    // Less energy than before means that the tier is full. In this case, the change of the power is dispatched before
    // the change of the energy.
    const isFull = (this.rules?.userChefData?.powerConsume ?? 0) < this.shownEnergy;
    if (resourceType === POWER && Math.abs(addValue) <= MAX_SMALL_CHANGE && !isFull) this.refresh();
    if (resourceType !== ResourceType.Power) return;
    this.showTier();
    if (isFull) this.animatePower();
    else this.refresh();
  }

  private showTier(): void {
    const { userChefData, exchange } = this.rules ?? {};
    const tier = exchange?.tier;
    if (!userChefData || !tier) return;
    this.shownEnergy = userChefData.powerConsume;
    const bar = this.getComponentWithName('exchange$ProgressBar', ProgressBar);
    if (bar) bar.progress = Math.min(1, this.shownEnergy / tier.mainBoardPower);
    this.setText('progress$Label', `${this.shownEnergy}/${tier.mainBoardPower}`);
    this.setText('change_power$Label', `+${tier.deputyBoardPower}`);
  }

  /** Animates the power of a full tier to the counter. */
  private animatePower(): void {
    this.animateCook('win');
    const [from, to] = [this.getNodeWithName('change_power_icon'), this.getNodeWithName('flame')];
    const own = this.getComponentWithName('other_power_own$Label', Label);
    if (!from || !to || !own) return;
    const flight = {
      resourceType: POWER,
      addValue: 1,
      animationPoint: from.worldPosition,
      targetWorldPoint: to.worldPosition,
    };
    const flame = from.getComponent(Sprite)?.spriteFrame;
    Entry.getController('StatusBarViewController')?.playCustomizeResourceAmination(flight, flame);
    TweenUtils.labelRollAnimation(
      { label: own, endValue: this.rules?.chefPowerCount ?? 0 },
      1,
      POWER_ANIMATION_SECONDS,
    );
  }

  /** Plays an animation of the cook. The cook stirs, waves from time to time, and stirs again after a celebration. */
  private animateCook(move: 'idle1' | 'idle2' | 'win', rounds = MIN_STIRS + GameUtils.randomInt(2)): void {
    const cook = this.getNodeWithName('mainSpine')?.getComponent(Skeleton);
    if (!cook?.has(move)) return;
    cook.setAnimation(move);
    // Starts the next animation at the end of this one. A timer would be wrong, because the animation pauses while the
    // cell is hidden.
    cook.onComplete = () => {
      if (!this.isValid()) return;
      if (move === 'idle1' && rounds > 1) this.animateCook('idle1', rounds - 1);
      else this.animateCook(move === 'idle1' ? 'idle2' : 'idle1');
    };
  }
}
