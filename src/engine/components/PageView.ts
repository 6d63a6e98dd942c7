import { clamp } from '../math';
import { component, stored } from '../metadata';
import type { Node } from '../Node';
import type { Touch } from '../Touches';
import { ScrollView } from './ScrollView';

/** A drag over this share of a page turns it... */
const MIN_DRAG_SHARE = 0.3;
/** ...and so does a flick of this many design units a second. */
const MIN_FLICK_SPEED = 300;

/**
 * A row of pages, each as wide as the view: a swipe turns one at a time, and "scroll-ended" tells that a page stands.
 * The pages are the active children of the content.
 */
@component('PageView')
export class PageView extends ScrollView {
  /** Seconds to turn a page. */
  @stored turningTime = 0.3;
  private page = 0;
  private arrangedWidth = 0;

  constructor() {
    super();
    this.horizontal = true;
    this.vertical = false;
  }

  get pages(): readonly Node[] {
    return this.content?.children.filter((child) => child.active) ?? [];
  }

  /** Writing turns at once; `scrollToPage` takes its time. */
  get currentPage(): number {
    return this.page;
  }

  set currentPage(page: number) {
    void this.scrollToPage(page, 0);
  }

  scrollToPage(page: number, time = this.turningTime): ReturnType<ScrollView['scrollTo']> {
    this.arrange();
    this.page = clamp(Math.round(page), 0, Math.max(0, this.pages.length - 1));
    return this.scrollTo({ x: this.page * this.pageWidth }, time);
  }

  override update(dt: number): void {
    this.arrange();
    super.update(dt);
  }

  override onTouchBegan(touch: Touch): void {
    this.arrange();
    super.onTouchBegan(touch);
  }

  protected override onReleased(): void {
    const width = this.pageWidth;
    const dragged = this.offset.x - this.page * width;
    const speed = this.speed.x;
    if (dragged === 0 && !this.isScrolling) return;
    const turned =
      Math.abs(speed) > MIN_FLICK_SPEED && speed * dragged > 0 ? true : Math.abs(dragged) > width * MIN_DRAG_SHARE;
    void this.scrollToPage(this.page + (turned ? Math.sign(dragged) : 0));
    this.isByHand = true;
  }

  private get pageWidth(): number {
    return this.view?.width ?? 0;
  }

  /** Puts the pages side by side; they may come, go and grow at any time. */
  private arrange(): void {
    const { content, pages, pageWidth } = this;
    if (!content || pageWidth <= 0) return;
    const left = content.bounds.x;
    content.width = pages.length * pageWidth;
    // The current page stays where it is.
    content.x += left - content.bounds.x;
    pages.forEach((page, index) => {
      page.x = content.bounds.x + (index + 0.5) * pageWidth + (page.anchorX - 0.5) * page.width;
    });
    if (this.arrangedWidth === pageWidth) return;
    this.arrangedWidth = pageWidth;
    void this.scrollToPage(this.page, 0);
  }
}
