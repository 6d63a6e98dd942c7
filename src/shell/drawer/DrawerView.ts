import { isPlayerBusy } from '#board/boardMoments';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { Layout } from '#engine/components/Layout';
import { Opacity } from '#engine/components/Opacity';
import { ScrollEvent } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { ChildView } from '#framework/views/ChildView';
import { captureTouch } from '#framework/views/WindowRequests';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { MainEntrances } from '../main/GiftPacks';
import { DrawerHeadView } from './DrawerHeadView';
import { drawerEntries, isEntryVisible } from './drawerEntries';

/** The part of the main view that the drawer uses. */
interface DrawerSource {
  getGiftPackLayer(): MainEntrances | undefined;
}

const SLIDE_SECONDS = 0.3;
const DIM_OPACITY = 175;
const HEADER_HEIGHT = 256;
const FOOTER_HEIGHT = 36;
/** Minimum free height above and below the drawer, in total. All ten entries of WeChat fit into a safe area of 1334. */
const MARGINS = 164;

/** The drawer stays open if the player taps something in these layers. */
const BLOCKING_LAYERS = [ViewLayer.Guide, ViewLayer.Top, ViewLayer.Supreme] as const;

function isBlocked(point: Point): boolean {
  const target = engine.touches.targetNodeAt(point);
  if (!target) return false;
  return BLOCKING_LAYERS.some((layer) => Entry.instance?.viewContainerForLayer(layer).isAncestorOf(target));
}

/** Menu at the right edge of the main view. */
@registerClass('DrawerView')
export class DrawerView extends ChildView {
  dataSource: DrawerSource | undefined;
  private isOpen = false;
  private animating = false;
  private headView: DrawerHeadView | undefined;

  override onInit(): void {
    const { drawer } = this;
    if (drawer) {
      drawer.active = false;
      drawer.x = this.closedX;
    }
    const head = this.getNodeWithName('head_view');
    if (head) {
      this.headView = new DrawerHeadView(this);
      this.headView.bindNode(head);
      this.headView.updateView();
    }
    // The player is busy only while the drawer is visible. If they change the tab while the drawer opens, it stays open
    // behind the new page, and `isActive()` is false.
    isPlayerBusy.attach('DrawerView', () => this.isActive() && (this.isOpen || this.animating));
    this.listenToTaps();
    this.addEventListener(EventName.UP_LEVEL, this.updateButtonVisible);
    this.prepareClub();
    Entry.getManager('GuideManager')?.registerGuideDataSource('DrawerBtnLocation', this);
  }

  showView(): void {
    const { drawer } = this;
    if (!drawer || this.animating || this.isOpen) return;
    this.animating = true;
    this.headView?.updateView();
    this.setNodeActive('drawer_reddot', false);
    this.updateButtonVisible();
    drawer.active = true;
    drawer.x = this.closedX;
    this.setRightBtnListVisible(false);
    this.setDimming(DIM_OPACITY);
    tween(drawer)
      .to(SLIDE_SECONDS, { x: this.closedX - drawer.width - 10 }, { easing: 'circOut' })
      .call(() => {
        this.animating = false;
        this.isOpen = true;
        this.delayCall(0.05, () => {
          this.eventManager?.dispatchEvent(EventName.DRAWER_VIEW_OPEN);
          this.offerNativeButtons();
        });
      })
      .start();
  }

  /** Closes the drawer. If it is moving or already closed, `callback` is not called. */
  hideView(callback?: () => void): void {
    const { drawer } = this;
    if (!drawer || this.animating || !this.isOpen) return;
    this.animating = true;
    this.setDimming(0);
    this.delayCall(0.15, () => this.setRightBtnListVisible(true));
    tween(drawer)
      .to(SLIDE_SECONDS, { x: this.closedX }, { easing: 'circOut' })
      .call(() => {
        this.animating = false;
        this.isOpen = false;
        drawer.active = false;
        refreshRedDots(RedDotType.Email, RedDotType.Notice, RedDotType.Atlas);
        this.setRightBtnListVisible(true);
        this.headView?.hideLoginBtn();
        PlatformManager.instance.platform?.disableGameClubBtn();
        this.eventManager?.dispatchEvent(EventName.DRAWER_VIEW_CLOSE);
        callback?.();
      })
      .start();
  }

  /** Closes the drawer, unless `point` is inside it, on its button, or on a node in one of the `BLOCKING_LAYERS`. */
  checkHideView(point: Point): void {
    const inside = ['bg', 'drawer_btn'].some((name) => this.getNodeWithName(name)?.isTouchedAt(point));
    if (this.isOpen && !inside && !isBlocked(point)) this.hideView();
  }

  /** Shows the available entries, and adjusts the height of the drawer to them. */
  updateButtonVisible(): void {
    for (const entry of drawerEntries) this.setNodeActive(entry.name, isEntryVisible(entry));
    const list = this.getNodeWithName('btn_ScrollView');
    const lines = list?.find('content');
    lines?.getComponent(Layout)?.updateLayout();
    const { drawer } = this;
    if (!list || !lines || !drawer) return;
    const maxHeight = engine.screen.safeArea.height - MARGINS - HEADER_HEIGHT - FOOTER_HEIGHT;
    const height = Math.min(lines.height, maxHeight);
    const view = list.find('view');
    for (const each of [list, view]) if (each) each.height = height;
    list.y = -HEADER_HEIGHT - height / 2;
    lines.y = height / 2;
    const background = this.getNodeWithName('bg');
    if (background) background.height = HEADER_HEIGHT + height + FOOTER_HEIGHT;
  }

  /** Shows or hides the entrances on the right. They stay hidden while `isKeptHidden` hides all entrances. */
  setRightBtnListVisible(wanted: boolean): void {
    const layer = this.dataSource?.getGiftPackLayer();
    const column = layer?.getRightBtnList();
    if (!layer?.right_btn_list || !column) return;
    const visible = wanted && !layer.isKeptHidden;
    column.isKeptHidden = !visible;
    layer.right_btn_list.active = visible && column.canShow();
    layer.centerButton?.setVisible(visible);
  }

  /** Node that the tutorial about themes points at. */
  shape(): Node | undefined {
    return this.getNodeWithName('theme');
  }

  private get drawer(): Node | undefined {
    return this.getNodeWithName('drawer');
  }

  /** X coordinate of the closed drawer, just outside the right edge of the screen. */
  private get closedX(): number {
    return (engine.screen.visibleSize.width + (this.drawer?.width ?? 0)) / 2;
  }

  private listenToTaps(): void {
    const vibrate = () => PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    for (const { name, vibrates, drawer, open } of drawerEntries) {
      this.addClickEventListenerByName(name, () => {
        if (vibrates) vibrate();
        if (drawer === 'goes first') {
          const continueTouch = captureTouch();
          this.hideView(() => continueTouch(open));
          return;
        }
        if (drawer !== 'stays') this.hideView();
        open();
      });
    }
    this.addClickEventListenerByName('drawer_btn', () => {
      if (this.isOpen) {
        this.hideView();
        return;
      }
      vibrate();
      this.showView();
    });
  }

  /**
   * Prepares the entry of the game club. The platform puts its own button over this entry, and the button is hidden
   * while the list scrolls.
   */
  private prepareClub(): void {
    const { platform } = PlatformManager.instance;
    const club = this.getNodeWithName('wx_club');
    const hasClub = club !== undefined && (platform?.createGameClubBtn(club) ?? false);
    this.setNodeActive('wx_club', hasClub);
    if (!club || !hasClub) return;
    const list = this.getNodeWithName('btn_ScrollView');
    list?.on(
      ScrollEvent.Began,
      () => {
        platform?.disableGameClubBtn();
        this.headView?.hideLoginBtn();
      },
      this,
    );
    list?.on(ScrollEvent.Ended, this.offerNativeButtons, this);
  }

  private offerNativeButtons(): void {
    const club = this.getNodeWithName('wx_club');
    if (club?.active && this.isInList(club)) PlatformManager.instance.platform?.enableGameClubBtn(club);
    void this.headView?.tryShowWxLoginBtn();
  }

  /** True if the entry is completely visible. Otherwise the platform's button would reach beyond the list. */
  private isInList(line: Node): boolean {
    const visibleArea = this.getNodeWithName('btn_ScrollView')?.find('view')?.worldBounds;
    const { y, top } = line.worldBounds;
    return visibleArea !== undefined && y >= visibleArea.y - 1 && top <= visibleArea.top + 1;
  }

  private setDimming(opacity: number): void {
    const mask = this.getNodeWithName('mask');
    const maskOpacity = mask?.getComponent(Opacity);
    if (!mask || !maskOpacity) return;
    if (opacity) {
      maskOpacity.opacity = 0;
      mask.active = true;
    }
    engine.tweens.stopAllByTarget(maskOpacity);
    tween(maskOpacity)
      .to(SLIDE_SECONDS, { opacity })
      .call(() => {
        mask.active = opacity > 0;
      })
      .start();
  }
}
