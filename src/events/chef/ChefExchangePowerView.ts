import { EventCell } from '#activity/kit/EventCell';
import type { ResourceChange } from '#data/ResourceChange';
import { Label } from '#engine/components/Label';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { GameUtils } from '#framework/GameUtils';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import type { ChefController } from './ChefController';

const POWER = ResourceType.ChefPower;
/** Larger gains of power come from a full tier, which shows them itself. */
const MAX_SMALL_CHANGE = 10;
/** Seconds until new power has flown over. */
const POWER_ANIMATION_SECONDS = 1.5;
/** He looks up after so many rounds, or one more. */
const MIN_STIRS = 3;

/** The cook among the orders of the main board: how much energy the next power takes, and the way into the kitchen. */
@registerClass('ChefExchangePowerView')
export class ChefExchangePowerView extends EventCell {
  protected readonly template = 'remote/-activity/-chef/exchange/prefab/chef_exchange_power_view';
  /** Energy in the present tier, as it shows. */
  private spent = 0;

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
    // The power of a full tier is told before the energy that has filled it.
    const isFull = (this.rules?.userChefData?.powerConsume ?? 0) < this.spent;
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
    this.spent = userChefData.powerConsume;
    const bar = this.getComponentWithName('exchange$ProgressBar', ProgressBar);
    if (bar) bar.progress = Math.min(1, this.spent / tier.mainBoardPower);
    this.setText('progress$Label', `${this.spent}/${tier.mainBoardPower}`);
    this.setText('change_power$Label', `+${tier.deputyBoardPower}`);
  }

  /** A tier is full: its power flies over, and is counted when it has arrived. */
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

  /** Stirs, looks up now and then, and goes on after whatever made him glad. */
  private animateCook(move: 'idle1' | 'idle2' | 'win', rounds = MIN_STIRS + GameUtils.randomInt(2)): void {
    const cook = this.getNodeWithName('mainSpine')?.getComponent(Skeleton);
    if (!cook?.has(move)) return;
    cook.setAnimation(move);
    // The cell may be out of sight for a while: the move is told as done when it has been seen to its end.
    cook.onComplete = () => {
      if (!this.isValid()) return;
      if (move === 'idle1' && rounds > 1) this.animateCook('idle1', rounds - 1);
      else this.animateCook(move === 'idle1' ? 'idle2' : 'idle1');
    };
  }
}
