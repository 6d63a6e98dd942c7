/*
 * Shows a short picture book about the cards and leads the reader through it with a tutorial. The
 * current page of the page view is the only position that is kept: dots, arrows and the tutorial's
 * target are worked out from it. When a scroll ends, the controls are redrawn first and then the
 * tutorial for that page is started.
 */
import { startGuide } from '#common/guides';
import { PageView } from '#engine/components/PageView';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';

import { PlatformManager } from '#platform/PlatformManager';

const DOTS = ['on1', 'on2', 'on3'] as const;

@registerClass('CardIntroView')
export class CardIntroView extends BaseView<'remote/-card/intro/card_intro_view'> {
  /**
   * Pages that have already tried to start the tutorial for the "next" button. Each page tries it only once until the
   * window closes.
   */
  private readonly pagesWithHint = new Set<number>();

  override onInit(): void {
    for (const name of ['CardIntroNextLocation', 'CardIntroCloseLocation']) {
      // The node is looked up when the guide asks for its shape, so both names give the button
      // that suits the page at that moment.
      Entry.getManager('GuideManager')?.registerGuideDataSource(name, { shape: () => this.nextButton });
    }
    this.book?.node.on('scroll-ended', () => this.onPage(), this);
    this.addClickEventListenerByName('left$Button', () => this.turn(-1));
    this.addClickEventListenerByName('right$Button', () => this.turn(1));
    const canSend = PlatformManager.instance.platform?.enableShare() ?? false;
    const picture = this.getComponentWithName('picture_3', Sprite);
    if (picture) picture.spriteFrame = this.getSpriteFrameWithName(canSend ? 'intro_03' : 'intro_03_1');
  }

  override onOpen(): void {
    if (this.book) this.book.currentPage = 0;
    this.refresh();
  }

  override onOpenAnimationComplete(): void {
    this.startTutorial();
  }

  override onClose(): void {
    this.pagesWithHint.clear();
  }

  private get isAtEnd(): boolean {
    const { book } = this;
    // Pages count from 0, so with three pages index 2 is the last. An empty book counts as being
    // at its end, a missing one does not.
    return book !== undefined && book.currentPage >= book.pages.length - 1;
  }

  /** Button that the tutorial points at: "close" on the last page, "next" on the others. */
  private get nextButton(): Node | undefined {
    return this.getNodeWithName(this.isAtEnd ? 'close_btn' : 'right$Button');
  }

  private get book(): PageView | undefined {
    return this.getComponentWithName('content$PageView', PageView);
  }

  private turn(by: number): void {
    const { book } = this;
    // Relies on refresh to hide the arrow that would lead past the first or last page.
    if (book) void book.scrollToPage(book.currentPage + by);
  }

  private onPage(): void {
    this.refresh();
    this.startTutorial();
  }

  private refresh(): void {
    const page = this.book?.currentPage ?? 0;
    for (const [index, dot] of DOTS.entries()) this.setNodeActive(dot, index === page);
    this.setNodeActive('left$Button', page > 0);
    this.setNodeActive('right$Button', !this.isAtEnd);
  }

  private startTutorial(): void {
    if (this.isAtEnd) startGuide('checkCardIntroCloseGuide');
    else if (!this.pagesWithHint.has(this.book?.currentPage ?? 0)) {
      // Noted before the guide starts, so the page has used its one try whatever the guide does.
      // The last page is not noted: each arrival there asks for the closing guide.
      this.pagesWithHint.add(this.book?.currentPage ?? 0);
      startGuide('checkCardIntroNextGuide');
    }
  }
}
