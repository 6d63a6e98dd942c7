/*
 * Builds the main screen's entrances when it loads and keeps them up to date until it is
 * destroyed. Game events and changes of the window size lead to `refresh`, which updates both
 * columns and the center button, while `refreshCards` handles the store cards separately. A tick
 * each second goes to the cards alone. The columns and the cards share one resource loader, and
 * `onDestroy` undoes the registrations that `onLoad` made.
 */
import { PlayerPayTagManager, UserPayType } from '#common/pay/PlayerPayTagManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { Component } from '#engine/Component';
import type { Button } from '#engine/components/Button';
import type { Label } from '#engine/components/Label';
import type { Sprite } from '#engine/components/Sprite';
import { EngineEvent, engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import type { GameEvents } from '#framework/hooks/EventPayloads';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import type { MainEntrances } from '#shell/main/GiftPacks';
import { BtnListType, type EntranceButtonRow } from './ButtonDefine';
import { CenterBtnData } from './center/CenterBtnData';
import { CenterButton } from './center/CenterButton';
import * as columns from './columns';
import { ButtonList } from './list/ButtonList';
import { EntranceResourceLoader } from './list/EntranceResourceLoader';
import { StoreCardIcons } from './StoreCardIcons';

/** Names of the dispatched events after which the entrances are updated. */
const REFRESH_EVENTS = [
  EventName.ACTIVITY_OPEN_STATUS_CHANGE,
  EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
  EventName.UP_LEVEL,
  EventName.MAIN_MODULE_ROOM_CHANGE,
  EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE,
  EventName.UPDATE_BUTTONS,
];

/**
 * The entrances on the main screen: two columns, the large button in the corner, and the icons of two special cards
 * from the store.
 */
@component('GiftPackLayer', { single: true })
export class GiftPackLayer extends Component implements MainEntrances {
  /**
   * The stored references may be undefined. Without its node, a column or the center button is not
   * created, and the rest of the layer works without it.
   */
  @stored left_btn_list: Node | undefined = undefined;
  @stored right_btn_list: Node | undefined = undefined;
  @stored center_button: Node | undefined = undefined;
  @stored cardLayer: Node | undefined = undefined;
  @stored vipButton: Button | undefined = undefined;
  @stored adButton: Button | undefined = undefined;
  @stored timeContainer: Node | undefined = undefined;
  @stored time1: Label | undefined = undefined;
  @stored time2: Label | undefined = undefined;
  @stored unit1: Sprite | undefined = undefined;
  @stored unit2: Sprite | undefined = undefined;

  centerButton: CenterButton | undefined;
  private readonly loader = new EntranceResourceLoader();
  /**
   * The center button receives this same object in `onLoad`, so a choice made on it in `refresh`
   * is what the button then loads.
   */
  private readonly center = new CenterBtnData();
  private left: ButtonList | undefined;
  private right: ButtonList | undefined;
  private cards: StoreCardIcons | undefined;
  private hidesEntrances = false;
  /**
   * Removing a listener takes both the event and the handle, so they are kept as pairs for
   * `onDestroy`.
   */
  private readonly listeners: (readonly [event: keyof GameEvents, handle: number])[] = [];

  override onLoad(): void {
    // The columns, the center button and the cards are created before the listeners are added,
    // because the listeners work on them.
    this.buildColumns();
    if (this.center_button) {
      this.centerButton = new CenterButton();
      this.centerButton.bindNode(this.center_button);
      this.centerButton.setData(this.center);
    }
    this.cards = new StoreCardIcons(this, this.loader);
    for (const event of REFRESH_EVENTS) this.listen(event, () => this.refresh());
    // `UP_LEVEL` is also in `REFRESH_EVENTS`, so the columns already have their own listener for
    // it. This one adds the red dot and the cards.
    this.listen(EventName.UP_LEVEL, () => {
      refreshRedDots(RedDotType.Lifelongfund);
      this.refreshCards();
    });
    this.listen(EventName.TRY_CARD_OVERDUE, () => this.refreshCards());
    this.listen(EventName.HOT_SALE_UPDATE, () => {
      this.refreshCards();
      this.refresh();
    });
    engine.events.on(EngineEvent.Resize, this.refresh, this);
    TickManager.registerTickTokListener(TickTokSecond.S, this.onSecond, this);
    this.refresh();
    // Hidden first, because `refreshCards` may have to wait for the loader before it can show the
    // layer.
    if (this.cardLayer) this.cardLayer.active = false;
    this.refreshCards();
  }

  /**
   * The calls to `off` and `unregisterTickTokListener` name the same method and target as the
   * registrations in `onLoad`, so a change to one must be made to the other. The views are
   * destroyed before the loader that the columns were given.
   */
  override onDestroy(): void {
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.onSecond, this);
    engine.events.off(EngineEvent.Resize, this.refresh, this);
    for (const [event, handle] of this.listeners) Entry.getManager(EventManager)?.removeListener(event, handle);
    for (const view of [this.left, this.right, this.centerButton]) view?.destroy();
    this.loader.destroy();
  }

  getLeftBtnList(): ButtonList | undefined {
    return this.left;
  }

  getRightBtnList(): ButtonList | undefined {
    return this.right;
  }

  get canShowCards(): boolean {
    return this.cards?.canShow ?? false;
  }

  /** True to keep all entrances hidden. */
  get isKeptHidden(): boolean {
    return this.hidesEntrances;
  }

  /**
   * Passes the flag on to both columns and the center button. The value is also kept here, because
   * `refreshCards` reads it when it decides about the card layer.
   */
  set isKeptHidden(isHidden: boolean) {
    this.hidesEntrances = isHidden;
    for (const list of [this.left, this.right]) if (list) list.isKeptHidden = isHidden;
    this.centerButton?.setVisible(!isHidden);
  }

  /**
   * The columns may be undefined, hence the optional calls. `chooseEvent` must run before
   * `upLoad`, or the center button would load what was chosen the last time.
   */
  refresh(): void {
    for (const list of [this.left, this.right]) {
      list?.updateButtonVisible();
      list?.updateViewWithoutAnim();
      list?.updateVisible();
      list?.sortButtons();
    }
    this.center.chooseEvent();
    this.centerButton?.upLoad();
  }

  /** Updates the icons of the special cards, and shows or hides them. */
  private refreshCards(): void {
    this.cards?.refresh();
    // Evaluated when it runs, not when it is created. If the cards can no longer be shown by the
    // time loading ends, the layer stays hidden. The node may also have been destroyed during the
    // wait, hence the check of `isValid`.
    const show = () => {
      if (this.cardLayer?.isValid) this.cardLayer.active = this.canShowCards && !this.hidesEntrances;
    };
    // Showing waits for the resources, but hiding needs none and happens at once.
    if (this.canShowCards) void this.loader.whenLoaded().then(show);
    else show();
  }

  private onSecond(): void {
    this.cards?.tick();
  }

  /** Creates the two columns. Players who have never paid get a different left column. */
  private buildColumns(): void {
    // If the pay tag manager is missing, the comparison is with undefined and gives false, so the
    // player gets the "B" columns.
    const hasNeverPaid = Entry.getManager(PlayerPayTagManager)?.getPayType() === UserPayType.UnPayUser;
    this.left = this.createColumn(
      BtnListType.LEFT,
      this.left_btn_list,
      hasNeverPaid ? columns.MainLeftStaticBtnDatasA : columns.MainLeftStaticBtnDatasB,
      hasNeverPaid ? columns.MainLeftDynamicBtnDatasA : columns.MainLeftDynamicBtnDatasB,
    );
    const { MainRightStaticBtnDatas, MainRightDynamicBtnDatas } = columns;
    this.right = this.createColumn(
      BtnListType.RIGHT,
      this.right_btn_list,
      MainRightStaticBtnDatas,
      MainRightDynamicBtnDatas,
    );
  }

  private createColumn(
    type: BtnListType,
    node: Node | undefined,
    staticRows: readonly EntranceButtonRow[],
    dynamic: readonly EntranceButtonRow[],
  ): ButtonList | undefined {
    // A layout without this node has no such column. The getters then return undefined, and the
    // loops over both columns skip it.
    if (!node) return undefined;
    const list = new ButtonList({ loader: this.loader, static: staticRows, dynamic });
    // The side is set before the node is bound, so the list already knows it during `bindNode`.
    list.type = type;
    list.bindNode(node);
    return list;
  }

  private listen(event: keyof GameEvents, run: () => void): void {
    const handle = Entry.getManager(EventManager)?.addListener(event, run, this);
    // Compared with undefined rather than tested for truth, so a handle of 0 would be kept too.
    // Without an event manager there is no handle and nothing to remove later.
    if (handle !== undefined) this.listeners.push([event, handle]);
  }
}
