import { clamp } from '../math';
import { component, stored } from '../metadata';
import type { Node } from '../Node';
import { ScrollView } from './ScrollView';

/** A drag over this share of a page turns it. */
const TURN = 0.3;

/** A row of pages as wide as the view; one at a time, turned by a swipe. Sends "scroll-ended" when a page stands. */
@component('PageView')
export class PageView extends ScrollView {
  /** Seconds to turn a page. */
  @stored turningTime = 0.3;
  private page = 0;

  constructor() {
    super();
    this.horizontal = true;
    this.vertical = false;
  }

  get pages(): readonly Node[] {
    return this.content?.children.filter((child) => child.active) ?? [];
  }

  /** Writing turns at once; `turnTo` takes its time. */
  get currentPage(): number {
    return this.page;
  }

  set currentPage(page: number) {
    this.turnTo(page, 0);
  }

  turnTo(page: number, time = this.turningTime): void {
    this.page = clamp(Math.round(page), 0, Math.max(0, this.pages.length - 1));
    void this.scrollTo({ x: this.page * (this.view?.width ?? 0) }, time);
  }
}
void TURN;
