/*
 * Fills the announcement window from the last notice of `NoticeViewController` and lets the player
 * claim its reward. On opening, it chooses between the warning, a text and a picture, then draws
 * the state of the gift. Pictures arrive later through the controller's `noticeImageMap`, so that
 * path checks again whether the notice is still wanted. The claimed state lives in the notice
 * itself, and the window redraws the gift from it after a claim.
 */
import { Button } from '#engine/components/Button';
import { RichText } from '#engine/components/RichText';
import { ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { lowerDialog } from '#framework/widgets/lowerDialog';
import { showUndistorted } from '#framework/widgets/showUndistorted';
import { enableButton } from '../enableButton';
import type { NoticeData } from './NoticeData';
import type { NoticeOpening, NoticeViewController } from './NoticeViewController';

/** The window's height is reduced by this number if it shows the warning about fraud. */
const WARNING_HEIGHT_DIFFERENCE = 264;

/** Shows an announcement as a picture or text. If there is no announcement, shows a warning about fraud. */
@registerClass('NoticeView')
export class NoticeView extends BaseView<'remote/-views/notice/notice_view'> {
  /**
   * Set again on each opening, and read when the player taps the close button.
   */
  private asksForReminder = false;

  override onInit(): void {
    this.addClickEventListenerByName('reward_btn', () => {
      const notice = this.notices.firstNotice;
      if (!notice) return;
      // `take` marks the notice as rewarded before it returns. `showGift` must follow it, or the
      // button would stay enabled and the gift closed.
      this.notices.take(notice);
      this.showGift(notice);
    });
    this.addClickEventListenerByName('close_btn', () => {
      if (!this.asksForReminder) return;
      // Closes this window first, because `tryShowView` does nothing while a window is open. `tryShowView` must be
      // called during the tap, because the platform does not accept the question later.
      this.notices.hideView();
      Entry.getController('SubscribeViewController')?.tryShowView(['versionNotice']);
    });
  }

  override onOpen({ checkSubscribe = false }: Partial<NoticeOpening> = {}): void {
    this.asksForReminder = checkSubscribe;
    const notice = this.notices.firstNotice;
    this.setNodeActive('activity_view', notice !== undefined);
    this.setNodeActive('preventing_fraud_view', notice === undefined);
    lowerDialog(this.boundNode, notice ? 0 : WARNING_HEIGHT_DIFFERENCE);
    if (!notice) return;
    const isPicture = notice.bgImage.startsWith('http');
    // The picture stays hidden until `showPicture` has a frame, so a picture from an earlier
    // opening can't appear with this notice. The text is hidden meanwhile too, so a slow download
    // leaves this area empty.
    this.setNodeActive('bg_image', false);
    this.setNodeActive('scroll_view', !isPicture);
    if (isPicture) void this.showPicture(notice);
    else this.showText(notice);
    // Does not wait for the picture, so the player can claim the reward even if the download
    // fails.
    this.showGift(notice);
    trackEvent('OpenNotice', { notice_id: notice.id });
  }

  private get notices(): NoticeViewController {
    return this.viewController as NoticeViewController;
  }

  private showText({ titleText, contentText }: NoticeData): void {
    const title = this.getComponentWithName('notice_title', RichText);
    const content = this.getComponentWithName('notice_content', RichText);
    if (title) title.text = titleText;
    if (content) content.text = contentText;
    this.setNodeActive('notice_title', titleText !== '');
    // Returns to the top, because the player may have scrolled down in a previous text.
    void this.getComponentWithName('scroll_view', ScrollView)?.scrollTo({ y: 0 });
  }

  private async showPicture(notice: NoticeData): Promise<void> {
    const { bgImage } = notice;
    // Compares the objects, not the addresses. If another notice becomes the last one during the
    // download, or the window closes, the late picture is dropped.
    const isWanted = () => this.isActive() && this.notices.firstNotice === notice;
    await retryUntilLoaded("The notice's picture", () => this.notices.loadRemoteImage(bgImage), isWanted);
    const sprite = this.getComponentWithName('bg_image', Sprite);
    // `loadRemoteImage` returns no frame but stores it in the map under its address. It can also
    // finish without storing one, and then the picture stays hidden.
    const frame = this.notices.noticeImageMap.get(bgImage);
    if (!sprite || !frame || !isWanted()) return;
    showUndistorted(sprite, frame);
    this.setNodeActive('bg_image', true);
  }

  private showGift(notice: NoticeData): void {
    const isClaimed = notice.isRewarded();
    enableButton(this.getComponentWithName('reward_btn', Button), 'green', !isClaimed);
    this.setNodeActive('receive', !isClaimed);
    this.setNodeActive('received', isClaimed);
    const gift = this.getComponentWithName('gift', Sprite);
    if (gift) gift.spriteFrame = this.getSpriteFrameWithName(isClaimed ? 'icon_gift_open' : 'icon_gift_closed');
  }
}
