/*
 * Fills the window with either a text or a remote picture and shrinks it to fit. A text is
 * measured and fitted at once. A picture starts with the full height, is loaded through the view
 * controller, and is fitted and shown when it arrives. `shownNotice` ties that late result to the
 * announcement that is still open.
 */
import { RichText } from '#engine/components/RichText';
import { ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { BaseView } from '#framework/views/BaseView';
import { lowerDialog, setListHeight } from '#framework/widgets/lowerDialog';
import { showUndistorted } from '#framework/widgets/showUndistorted';
import type { GameNoticeConfig } from '#net/SingleRoomState';
import { isBlocking, type LoginNoticeViewController } from './LoginNoticeViewController';

/** Maximum height of the visible part of an announcement. Longer announcements can be scrolled. */
const MAX_LIST_HEIGHT = 580;
const MIN_TEXT_HEIGHT = 136;
const FRAME_HEIGHT = 48;
const TITLE_HEIGHT = 64;

/** Shows an announcement as a picture, or as a title and a text. */
@registerClass('LoginNoticeView')
export class LoginNoticeView extends BaseView {
  private shownNotice: GameNoticeConfig | undefined;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/loginnotice/prefab/';
  }

  override onOpen(notice: GameNoticeConfig): void {
    const { title = '', content = '', bgImg = '' } = notice;
    // Any other value of `bgImg`, including an empty one, leads to the title and text.
    const isPicture = bgImg.startsWith('http');
    this.shownNotice = notice;
    // A blocking announcement has no close button.
    this.setNodeActive('block_click_node', isBlocking(notice));
    this.setNodeActive('close_btn', !isBlocking(notice));
    this.setNodeActive('content_image', false);
    this.setNodeActive('content_text', !isPicture);
    // Must be set before `fitHeight`, which reads whether the title is active.
    this.setNodeActive('notice_title', !isPicture && title !== '');
    this.setText('notice_title', title);
    const text = this.getComponentWithName('content_text', RichText);
    if (text) text.text = content;
    // The height of a picture is not known yet, so it gets the maximum for now. A short text is
    // treated as at least 136 high.
    this.fitHeight(isPicture ? MAX_LIST_HEIGHT : Math.max(MIN_TEXT_HEIGHT, text?.node.height ?? MAX_LIST_HEIGHT));
    if (isPicture) void this.showPicture(notice, bgImg);
  }

  override onClose(): void {
    this.shownNotice = undefined;
  }

  /** Fits the window to the height of the announcement. Long announcements can be scrolled. */
  private fitHeight(contentHeight: number): void {
    // A picture 400 high gives 580 - 400 = 180. The hidden title adds 64, so the dialog is lowered
    // by 244, and the list gets a height of 400. A content height of 900 gives 0, and the list
    // keeps its 580.
    const reduction = Math.max(0, MAX_LIST_HEIGHT - contentHeight);
    const list = this.getComponentWithName('list', ScrollView);
    const background = this.getNodeWithName('ground');
    if (!list || !background) return;
    const titleReduction = this.getNodeWithName('notice_title')?.active ? 0 : TITLE_HEIGHT;
    lowerDialog(this.boundNode, reduction + titleReduction);
    list.node.y += titleReduction;
    setListHeight(list, MAX_LIST_HEIGHT - reduction);
    // Read after `setListHeight`, so that the background follows the new height of the list.
    background.height = list.node.height + FRAME_HEIGHT;
    background.y = list.node.y;
    const picture = this.getNodeWithName('content_image');
    if (picture) picture.y = list.node.y;
    void list.scrollTo({ y: 0 });
  }

  private async showPicture(notice: GameNoticeConfig, url: string): Promise<void> {
    try {
      const frame = await (this.viewController as LoginNoticeViewController | undefined)?.loadRemoteSpriteFrame(url);
      const sprite = this.getComponentWithName('content_image', Sprite);
      // The window may have been closed or opened with another announcement during loading.
      // Comparing the objects detects both.
      if (!frame || !sprite || this.shownNotice !== notice) return;
      // The sprite needs its frame before its node's height is used for the fit, and it becomes
      // visible last, so the player doesn't see the window change size around it.
      showUndistorted(sprite, frame);
      this.fitHeight(sprite.node.height);
      this.setNodeActive('content_image', true);
    } catch (error) {
      Logger.warn(`The notice's picture ${url} could not be loaded.`, error);
    }
  }
}
