/*
 * Draws the texts of one offer from its configured values and the purchases left today. `update`
 * sets the offer, and each later change event only redraws, so the count is worked out afresh
 * every time.
 */
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { ChildView } from '#framework/views/ChildView';
import type { VideoChestView } from './VideoChestView';
import type { ChestOffer } from './VideoChestViewController';

/** Texts of an offer: number of boxes, price, and whether it is sold out today. */
export class ChestText extends ChildView<'remote/-card/videoChest/chest_text'> {
  private offer: ChestOffer | undefined;

  constructor(private readonly page: VideoChestView) {
    super(page);
  }

  override onInit(): void {
    this.addEventListener(EventName.CARD_VIDEO_CHEST_CHANGE, () => this.refreshView());
  }

  update(offer: ChestOffer): void {
    this.offer = offer;
    this.refreshView();
  }

  refreshView(): void {
    const { offer } = this;
    if (!offer) return;
    const left = this.page.chests.countLeftToday(offer);
    const amount = offer.rewards[0]?.amount ?? 0;
    const isVideo = offer.expendType === ResourceType.Video;
    this.setText('chest_number', amount);
    // A single box shows no number; from two on, the amount appears.
    this.setNodeActive('chest_number', amount > 1);
    this.setText('value_number', offer.expendNumber);
    // One of the three texts is shown at a time. With one purchase left, a video offer shows
    // "free" and a diamond offer its price; with none left, both show "sold_out".
    this.setNodeActive('value_number', !isVideo && left > 0);
    this.setNodeActive('free', isVideo && left > 0);
    this.setNodeActive('sold_out', left <= 0);
  }
}
