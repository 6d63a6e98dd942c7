import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import { clamp, Rect, type Size } from '#engine/math';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { Logger } from '#framework/host/Logger';
import type { TabBarItem } from './TabBarItem';

const SLIDE_SECONDS = 2 / 3;

/** Row of five tabs. The selected one is wider. `tabBarDidSelectIndex` can refuse a selection. */
@component('TabBar')
export class TabBar extends Component {
  @stored items: readonly TabBarItem[] = [];
  /** Background of the selected tab. */
  @stored indicator: Node | undefined = undefined;
  @stored splitors: readonly Node[] = [];
  tabBarDidSelectIndex: ((bar: TabBar, index: number) => boolean) | undefined;
  /** Returns true if the page can't be changed now. */
  isBusy: (() => boolean) | undefined;
  /** Returns true if a window covers the tabs. */
  isCovered: (() => boolean) | undefined;
  /** Tab that was touched while the page could not be changed. It is selected afterwards. */
  private pendingItem: TabBarItem | undefined;
  private _active = true;
  private _animating = false;
  private _previousSelectedItemIndex = 0;
  private _selectedItemIndex = 0;

  override start(): void {
    this.refreshTabBar();
    for (const item of this.items) item.onClick = (clicked) => this.onItemClick(clicked);
  }

  get previousSelectedIndex(): number {
    return this._previousSelectedItemIndex;
  }

  get currentSelectedIndex(): number {
    return this._selectedItemIndex;
  }

  get transform(): Size {
    return this.node.size;
  }

  get normalWidth(): number {
    return this.node.width * 0.18;
  }

  get selectWidth(): number {
    return this.node.width * 0.28;
  }

  get isEnabled(): boolean {
    return this._active;
  }

  enable(): void {
    this._active = true;
    Logger.debug('[TabBar] enable.');
  }

  /** Forgets a tab that was touched while the page could not be changed. */
  clearPendingTouch(): void {
    this.pendingItem = undefined;
  }

  disable(): void {
    this._active = false;
    this.clearPendingTouch();
    Logger.debug('[TabBar] disable.');
  }

  barItemAtIndex(index: number): TabBarItem | undefined {
    return this.items[index];
  }

  lockUpItemAtIndex(index: number): void {
    const item = this.items[index];
    if (item) item.isLocked = true;
  }

  unlockItemAtIndex(index: number): void {
    const item = this.items[index];
    if (item) item.isLocked = false;
  }

  hasAnyItemLocked(): boolean {
    return this.items.some((item) => item.isLocked);
  }

  selectTabBarItemAtIndex(index: number, animated = false): void {
    if (this.tabBarDidSelectIndex?.(this, index)) this.setCurrentSelectedIndex(index, animated);
  }

  setCurrentSelectedIndex(index: number, animated = false): void {
    if (index === this._selectedItemIndex) return;
    this._previousSelectedItemIndex = this._selectedItemIndex;
    this._selectedItemIndex = clamp(index, 0, this.items.length - 1);
    this.refreshTabBar(animated);
  }

  refreshTabBar(animated = false): void {
    const { indicator } = this;
    if (indicator) indicator.width = this.selectWidth;
    for (const [index, item] of this.items.entries()) this.placeItem(item, index, animated);
    for (const [index, splitor] of this.splitors.entries()) splitor.x = this.tabBarItemRectAtIndex(index).right;
    if (indicator)
      slide(indicator, this.tabBarItemRectAtIndex(this._selectedItemIndex).center.x, animated ? SLIDE_SECONDS : 0);
  }

  /** Area of a tab in local coordinates. */
  tabBarItemRectAtIndex(index: number): Rect {
    const item = this.items[index];
    if (!item) return new Rect(0, 0, 0, 0);
    const selected = this._selectedItemIndex;
    const width = index === selected ? this.selectWidth : this.normalWidth;
    const left = index * this.normalWidth + (index > selected ? this.selectWidth - this.normalWidth : 0);
    return new Rect(left - this.node.width / 2, item.node.y - item.node.height / 2, width, item.node.height);
  }

  private placeItem(item: TabBarItem, index: number, animated: boolean): void {
    const { node } = item;
    const { width, height, center } = this.tabBarItemRectAtIndex(index);
    const isSelected = index === this._selectedItemIndex;
    node.size = { width, height };
    if (animated && isSelected) {
      void this.playSelection(item, center.x);
      return;
    }
    item.selected = isSelected;
    slide(node, center.x, animated ? SLIDE_SECONDS : 0);
  }

  private async playSelection(item: TabBarItem, x: number): Promise<void> {
    item.markAsSelected();
    this._animating = true;
    await item.playBeSelectedAnimation();
    this._animating = false;
    if (item.isValid) slide(item.node, x, SLIDE_SECONDS / 2);
    this.handlePendingTouch();
  }

  /**
   * If the page can be changed now, selects the tab that was touched before. Forgets the touch if a window has opened
   * since then, because the window belongs to the current page.
   */
  handlePendingTouch(): void {
    const { pendingItem } = this;
    if (!pendingItem || !this.canChangePage) return;
    this.pendingItem = undefined;
    if (!this.isCovered?.()) this.selectTabBarItemAtIndex(this.items.indexOf(pendingItem), true);
  }

  private get canChangePage(): boolean {
    return !this._animating && !this.isBusy?.();
  }

  private onItemClick(item: TabBarItem): void {
    if (!this._active) return;
    const canSelect = this.canChangePage;
    // The latest touch counts, so an earlier one is forgotten.
    this.pendingItem = canSelect ? undefined : item;
    if (canSelect) this.selectTabBarItemAtIndex(this.items.indexOf(item), true);
  }
}

function slide(node: Node, x: number, seconds: number): void {
  engine.tweens.stopAllByTarget(node);
  if (seconds > 0) tween(node).to(seconds, { x }, { easing: 'cubicOut' }).start();
  else node.x = x;
}
