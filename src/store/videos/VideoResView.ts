/*
 * Lets the player pay with a ticket or choose the video, and reports the choice through
 * `closeCall`. A ticket is reported at once, the video only after the window has closed.
 */
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import type { TicketOffer } from './VideoResViewController';

const resources = () => PlayerManager.instance?.userResData;

@registerClass('VideoResView')
export class VideoResView extends BaseView<'gameassets/common-5/video_res_view'> {
  private offer: TicketOffer | undefined;
  /** True if the player chose to watch the video. It starts when this window has closed. */
  private isVideoChosen = false;

  override onInit(): void {
    this.addClickEventListenerByName('yes_btn', () => this.useTicket());
    this.addClickEventListenerByName('no_btn', () => {
      this.isVideoChosen = true;
      this.viewController?.hideView();
    });
  }

  override onOpen(offer: TicketOffer): void {
    this.offer = offer;
    this.isVideoChosen = false;
    this.setText('count', `：${resources()?.getResourceByType(ResourceType.Video) ?? 0}`);
  }

  override onClose(): void {
    const { offer, isVideoChosen } = this;
    // If the player just closes the window, `isVideoChosen` is false and the caller hears nothing.
    this.offer = undefined;
    if (isVideoChosen) offer?.closeCall(false);
  }

  private useTicket(): void {
    const { offer } = this;
    // If the ticket cannot be deducted, the window stays open and the player can still choose the
    // video.
    if (!offer || !resources()?.minusResource(ResourceType.Video, 1, UseType.None)) return;
    // Cleared before the callback, so that a second click while the window closes does not use
    // another ticket.
    this.offer = undefined;
    trackEvent('UseVideoCard', { ad_spot: RewardAdSpot[offer.adSpot] ?? '' });
    offer.closeCall(true);
    this.viewController?.hideView();
  }
}
