import { clamp } from '../math';
import { component, stored } from '../metadata';
import type { Node } from '../Node';
import type { Touch } from '../Touches';
import { ScrollView } from './ScrollView';

/** A drag turns the page if it is longer than this part of the page width. */
const MIN_DRAG_SHARE = 0.3;
/** Minimum speed of a swipe that turns the page, however short the swipe is. In design units per second. */
const MIN_FLICK_SPEED = 300;

/**
 * Shows one page at a time, and a swipe turns the page. The pages are the active children of `content`.
 * After a swipe, the event "scroll-ended" is sent when the page has stopped.
 */
@component('PageView')
export class PageView extends ScrollView {
  /** Duration of a page turn in seconds. */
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

  /**
   * Index of the current page. A new value shows the page without an animation. Use `scrollToPage` for an animation.
   */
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

  /** Places the pages side by side. Called often, because pages can be added, removed and resized at any time. */
  private arrange(): void {
    const { content, pages, pageWidth } = this;
    if (!content || pageWidth <= 0) return;
    const left = content.bounds.x;
    content.width = pages.length * pageWidth;
    // Keeps the left edge in place, because the new width has moved it.
    content.x += left - content.bounds.x;
    pages.forEach((page, index) => {
      page.x = content.bounds.x + (index + 0.5) * pageWidth + (page.anchorX - 0.5) * page.width;
    });
    if (this.arrangedWidth === pageWidth) return;
    this.arrangedWidth = pageWidth;
    void this.scrollToPage(this.page, 0);
  }
}
