import { RedDot } from '#common/redDots/RedDot';
import { RedDotType } from '#common/redDots/RedDotType';
import { Layout } from '#engine/components/Layout';
import { ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { Widget } from '#engine/components/Widget';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { DESIGN_SIZE } from '#engine/Screen';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { revealAfterLoading } from '#framework/views/revealNodes';
import type { BaseEntranceBtnData } from '../BaseEntranceBtnData';
import { BtnListType, type EntranceButtonRow } from '../ButtonDefine';
import { EntranceButtonFactory } from '../EntranceButtonFactory';
import type { BaseButtonView } from './BaseButtonView';
import { ButtonContentView } from './ButtonContentView';
import { ButtonControl } from './ButtonControl';
import { ButtonIconBgView } from './ButtonIconBgView';
import { ButtonOtherView } from './ButtonOtherView';
import { ButtonTextView } from './ButtonTextView';
import type { EntranceResourceLoader } from './EntranceResourceLoader';

export interface ButtonListRecord {
  readonly loader: EntranceResourceLoader;
  /** Entrances that stay visible when the column is folded. */
  readonly static: readonly EntranceButtonRow[];
  /** When the column is folded, only the first visible entrance of this list is shown. */
  readonly dynamic?: readonly EntranceButtonRow[];
}

const ENTRANCE_HEIGHT = 120;
/** Visible height of the entrance after the last complete one. It shows players that they can scroll. */
const PEEK_HEIGHT = 60;
const FOLDING_SECONDS = 0.3;
/** Number of entrances that are visible at once on a screen with the design's aspect ratio. */
const DEFAULT_VISIBLE_COUNT = 4;
const MAX_VISIBLE_COUNT = 6;
/** Horizontal offset of the red dot, towards the edge of the screen. */
const DOT_X = 47;

const LAYERS = ['btn_icon_bg', 'btn_other', 'btn_content', 'btn_text'] as const;

const timeKey = (type: BtnListType) => `button_list_opr_time_${type}`;
const openKey = (type: BtnListType) => `button_list_opr_type_${type}`;
const makeAll = (rows: readonly EntranceButtonRow[]) =>
  rows.map((row) => EntranceButtonFactory.getEntranceBtnData(row)).filter((data) => data !== undefined);

/**
 * A column of entrances that can be folded and scrolled. Its owner sets `type`, binds the node, and calls these methods
 * for an update: `updateButtonVisible`, `updateViewWithoutAnim`, `updateVisible`, `sortButtons`.
 */
@registerClass('ButtonList')
export class ButtonList extends ChildView {
  type = BtnListType.LEFT;
  isOpen = true;
  /** True to keep the column hidden, even if its entrances change. */
  isKeptHidden = false;
  readonly activityBtns: readonly BaseEntranceBtnData[];
  readonly buttons: readonly BaseEntranceBtnData[];
  displayBtnDatas: readonly BaseEntranceBtnData[] = [];
  private readonly controls = new Map<BaseEntranceBtnData, ButtonControl>();
  /** Value of `neededLayout` when the layout was last applied. */
  private appliedLayout = '';

  constructor(
    private readonly record: ButtonListRecord,
    parentView?: BaseView,
  ) {
    super(parentView);
    this.activityBtns = makeAll(record.static);
    this.buttons = makeAll(record.dynamic ?? []);
  }

  static getLastOprTime(type: BtnListType): number {
    return PrefUtils.getInt(timeKey(type));
  }

  static setLastOprTime(type: BtnListType, seconds: number): void {
    PrefUtils.setInt(timeKey(type), seconds);
  }

  static getLastOprType(type: BtnListType): boolean {
    return PrefUtils.getBool(openKey(type), true);
  }

  static setLastOprType(type: BtnListType, open: boolean): void {
    PrefUtils.setBool(openKey(type), open);
  }

  /** Folds the column if the player left it folded earlier today. */
  override onInit(): void {
    const { type } = this;
    const isFromToday = TickManager.isTimeToday(ButtonList.getLastOprTime(type));
    this.isOpen = !isFromToday || ButtonList.getLastOprType(type);
    if (!isFromToday) this.saveState();
    const red = this.getNodeWithName('red');
    if (red) red.x = type === BtnListType.LEFT ? -DOT_X : DOT_X;
    for (const layer of LAYERS) {
      const rows = this.getComponentWithName(layer, Layout);
      if (rows) rows.enabled = false;
    }
    this.addClickEventListenerByName('click_btn', () => this.toggle());
  }

  override onDestroy(): void {
    for (const control of this.controls.values()) control.unregisterEvent();
  }

  get allBtns(): readonly BaseEntranceBtnData[] {
    return [...this.activityBtns, ...this.buttons];
  }

  canShow(): boolean {
    return this.displayBtnDatas.length > 0;
  }

  updateButtonVisible(): void {
    this.displayBtnDatas = this.allBtns
      .filter((data) => data.isVisible())
      .toSorted((one, other) => other.priority - one.priority);
    this.showOnly(this.shownButtons);
  }

  /** Updates the layout if `neededLayout` has changed. */
  updateViewWithoutAnim(): void {
    if (this.appliedLayout !== this.neededLayout) this.applyLayout();
  }

  updateVisible(): void {
    this.boundNode.active = this.canShow() && !this.isKeptHidden;
  }

  sortButtons(): void {
    for (const [index, data] of this.displayBtnDatas.entries()) this.controls.get(data)?.updateIndex(index);
    this.updatePositions();
  }

  getOrCreateBtnCtrl(data: BaseEntranceBtnData): ButtonControl {
    const existingControl = this.controls.get(data);
    if (existingControl) return existingControl;
    const control = new ButtonControl();
    const views: readonly (readonly [BaseButtonView, template: string, layer: string])[] = [
      [new ButtonIconBgView(this), 'activity_btn_bg', 'btn_icon_bg'],
      [new ButtonOtherView(this), 'activity_other_content', 'btn_other'],
      [new ButtonContentView(this), 'activity_btn', 'btn_content'],
      [new ButtonTextView(this), 'activity_text', 'btn_text'],
    ];
    for (const [view, template, layer] of views) {
      const prefab = this.getPrefabWithName(template);
      if (!prefab) throw new Error(`The entrance column "${this.boundNode.path}" has no template "${template}".`);
      const node = instantiate(prefab);
      this.getNodeWithName(layer)?.addChild(node);
      view.loader = this.record.loader;
      view.bindNode(node);
      control.pushBtnView(view);
    }
    control.setData(data);
    // The arrow appears together with the first entrance.
    const arrow = this.getNodeWithName('click_btn');
    if (!this.controls.size && arrow) void revealAfterLoading(control.appeared, [arrow]);
    this.controls.set(data, control);
    return control;
  }

  /** Visible dynamic entrances. A folded column shows only the first one. */
  private get foldable(): readonly BaseEntranceBtnData[] {
    return this.displayBtnDatas.filter((data) => this.buttons.includes(data));
  }

  /** True if folding makes the column lower. If not, the column stays open, so that all entrances can be reached. */
  private get canFold(): boolean {
    const { length } = this.displayBtnDatas;
    return this.heightFor(length - Math.max(0, this.foldable.length - 1)) < this.heightFor(length);
  }

  /** Entrances that are not folded away, including those that must be scrolled into view. */
  private get shownButtons(): readonly BaseEntranceBtnData[] {
    if (this.isOpen || !this.canFold) return this.displayBtnDatas;
    const [, ...folded] = this.foldable;
    return this.displayBtnDatas.filter((data) => !folded.includes(data));
  }

  private get neededLayout(): string {
    const { allBtns } = this;
    return [this.visibleCount, this.isOpen, ...this.displayBtnDatas.map((data) => allBtns.indexOf(data))].join();
  }

  /** Number of entrances that are visible at once. Can be higher on taller screens. */
  private get visibleCount(): number {
    const { width, height } = engine.screen.visibleSize;
    if (width / height >= DESIGN_SIZE.width / DESIGN_SIZE.height) return DEFAULT_VISIBLE_COUNT;
    const more = (height - DESIGN_SIZE.height) / 2 / (this.rowHeight * this.boundNode.scaleY);
    return Math.min(MAX_VISIBLE_COUNT, DEFAULT_VISIBLE_COUNT + Math.floor(more));
  }

  private get rowHeight(): number {
    return ENTRANCE_HEIGHT + (this.getComponentWithName('btn_content', Layout)?.spacingY ?? 0);
  }

  private heightFor(count: number): number {
    const { top = 0, bottom = 0 } = this.getComponentWithName('scroll', Widget) ?? {};
    return (
      Math.min(count, this.visibleCount) * this.rowHeight +
      (count > this.visibleCount ? PEEK_HEIGHT : 0) +
      Number(top) +
      Number(bottom)
    );
  }

  private applyLayout(): void {
    const { boundNode, shownButtons, isOpen } = this;
    this.appliedLayout = this.neededLayout;
    engine.tweens.stopAllByTarget(boundNode);
    this.updateFoldDot();
    this.setNodeActive('click_btn', this.canFold);
    const arrow = this.getNodeWithName('list_direction');
    if (arrow) arrow.scaleY = isOpen ? -1 : 1;
    const background = boundNode.getComponent(Sprite);
    if (background) background.enabled = this.displayBtnDatas.length > 1;
    boundNode.height = this.heightFor(shownButtons.length);
    const content = this.getNodeWithName('content');
    if (content) content.height = shownButtons.length * this.rowHeight;
    this.showOnly(shownButtons);
    const scrolls = shownButtons.length > this.visibleCount;
    this.setClipping(scrolls, scrolls);
  }

  /** Folds or opens the column with an animation. */
  private toggle(): void {
    this.isOpen = !this.isOpen;
    this.saveState();
    this.updateFoldDot();
    this.showOnly(this.displayBtnDatas);
    this.setClipping(true, false);
    const { boundNode } = this;
    engine.tweens.stopAllByTarget(boundNode);
    tween(boundNode)
      .to(FOLDING_SECONDS, { height: this.heightFor(this.shownButtons.length) })
      .call(() => this.applyLayout())
      .start();
  }

  private setClipping(clips: boolean, scrolls: boolean): void {
    const scroll = this.getComponentWithName('scroll', ScrollView);
    const mask = this.getComponentWithName('scroll', StencilMask);
    if (mask) mask.enabled = clips;
    if (!scroll) return;
    void scroll.scrollTo({ y: 0 });
    scroll.enabled = scrolls;
  }

  private showOnly(shown: readonly BaseEntranceBtnData[]): void {
    for (const data of shown) this.getOrCreateBtnCtrl(data).show();
    for (const [data, control] of this.controls) if (!shown.includes(data)) control.hide();
    this.updatePositions();
  }

  /** Updates the positions of the entrances. The layouts are disabled, so they don't do this themselves. */
  private updatePositions(): void {
    for (const layer of LAYERS) this.getComponentWithName(layer, Layout)?.updateLayout();
  }

  /** Shows a red dot on the folded column if a hidden entrance has one. */
  private updateFoldDot(): void {
    const dot = this.getComponentWithName('red', RedDot);
    if (!dot) return;
    dot.clear();
    const { shownButtons } = this;
    const hiddenEntrances = this.displayBtnDatas.filter((data) => !shownButtons.includes(data));
    for (const { redDotType } of hiddenEntrances) if (redDotType !== RedDotType.None) dot.add(redDotType);
  }

  private saveState(): void {
    ButtonList.setLastOprType(this.type, this.isOpen);
    ButtonList.setLastOprTime(this.type, TickManager.timestamp);
  }
}
