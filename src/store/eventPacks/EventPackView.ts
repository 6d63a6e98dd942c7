/*
 * Creates a cell for each pack when the window is initialised and then redraws the cells from a
 * repeating timer. Packs, rules and the event run come from the view controller, so the view
 * itself stores little more than its cells. Each tick, opening and status change ends in
 * `showTime`, which hides the window if the run is offline, shows the "over" label if it is online
 * but closed, and otherwise shows the countdown.
 */
import { EventName } from '#framework/constants/GameEnum';
import { TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';
import { GiftBoxItem } from '../packs/GiftBoxItem';
import { showRenewal } from '../packs/renewal';
import type { EventPackViewController, PackOpening } from './EventPackViewController';

/** The window with the packs of a live event and the time until the event ends. */
export abstract class EventPackView extends BaseView {
  private readonly cells: GiftBoxItem[] = [];
  /**
   * Stays undefined until the first `showDaily`, so that the first call updates the cell whichever
   * value it gets.
   */
  private isSoldOut: boolean | undefined;

  override onInit(): void {
    const { giftPacks = [], rules } = this.packs ?? {};
    giftPacks.forEach((row, place) => {
      const node = this.getNodeWithName(`activity_box_item_style_${place}`);
      if (!node) return;
      const cell = new GiftBoxItem(this);
      cell.bindNode(node);
      cell.isShop = false;
      cell.CanTouchItem = place === 0;
      cell.shouldExplainSurprise = () => this.packs?.isTodayFirstOpen() ?? false;
      cell.onBuy = (id) => rules?.trackViewBuyEvent(id);
      cell.setModel(row);
      cell.upUI();
      this.cells.push(cell);
      rules?.trackPackEvent();
    });
    this.loopCall(0, 1, () => this.isActive() && this.showTime());
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, () => this.showTime());
  }

  override onOpen(opening?: PackOpening): void {
    // An open window makes a pending automatic opening pointless, even if the player opened it
    // through the entrance.
    this.packs?.onStopCountTime();
    this.packs?.rules?.trackViewOpenEvent(opening?.triggerType);
    for (const cell of this.cells) cell.upUI();
    this.showTime();
  }

  private get packs(): EventPackViewController | undefined {
    return this.viewController as EventPackViewController | undefined;
  }

  private showTime(): void {
    const { rules } = this.packs ?? {};
    const run = rules?.activity;
    if (!run?.isOnline()) {
      this.viewController?.hideView();
      return;
    }
    const isOver = run.isOnlineButClose();
    this.setNodeActive('over_label', isOver);
    this.setNodeActive('time_label', !isOver);
    this.setText('time_label', TickManager.formatTime(run.intervalToClose()));
    for (const cell of this.cells) {
      cell.isEventOver = isOver;
      cell.upTime();
    }
    if (rules?.packs.daily) this.showDaily(rules.isDailySoldOut);
  }

  private showDaily(isSoldOut: boolean): void {
    showRenewal(this, isSoldOut);
    // `showTime` calls this repeatedly, so the cell is redrawn only when the state changes, for
    // example after midnight.
    if (isSoldOut === this.isSoldOut) return;
    this.isSoldOut = isSoldOut;
    this.cells[0]?.upUI();
    this.cells[0]?.setLightActive(!isSoldOut);
  }
}
