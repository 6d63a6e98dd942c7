import type { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import { QXButton } from '#framework/widgets/QXButton';
import { RewardAdSpot } from '../RewardAdSpot';
import { showVideoIcon } from './videoIcon';

/** A button for watching a video to get a reward. The view that contains the button sets the callbacks. */
@component('DUVivuruzud/AdButton')
export class AdButton extends QXButton {
  /** With `None`, the button ignores taps. */
  @stored spot = RewardAdSpot.None;
  @stored adIocn: Node | undefined = undefined;
  @stored label: Label | undefined = undefined;

  hasAd = true;
  /** True if a ticket can be used instead of a video. */
  hasVideoTicket = false;
  useVideoTicket: (() => void) | undefined;
  adStart: ((spot: RewardAdSpot) => void) | undefined;
  success: ((spot: RewardAdSpot) => void) | undefined;
  failure: ((spot: RewardAdSpot) => void) | undefined;
  noAdCall: (() => void) | undefined;

  override onLoad(): void {
    super.onLoad();
    this.onTouchEnd = () => this.onPress();
    if (this.adIocn) void showVideoIcon(this.adIocn.getComponent(Sprite));
  }

  showVideo(): void {
    const { spot } = this;
    this.adStart?.(spot);
    Entry.getManager('GameAdManager')?.showRewardAd(spot, (watched) => {
      if (watched) this.success?.(spot);
      else this.failure?.(spot);
    });
  }

  private onPress(): void {
    if (this.spot === RewardAdSpot.None) return;
    if (this.hasVideoTicket && this.useVideoTicket) this.useVideoTicket();
    else if (this.hasAd) this.showVideo();
    else this.noAdCall?.();
  }
}
