/*
 * Shows the packs of one event run, one cell for each pack, with a countdown that is refreshed
 * every second. When the window is created, it takes the packs and the loaded art from its view
 * controller and builds the cells. From then on it keeps its own reference to the packs, so a
 * later request to the controller does not change what an open window sells. Each tick reads the
 * state of the run, passes it on to the cells, and closes the window once the run is no longer
 * online.
 */
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import type { GiftModel } from '#config/generated/models';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';
import { EnActivityType, EnRewardType as Kind } from '#schema/pb';
import { ActivityGiftBoxItem } from '../eventPacks/ActivityGiftBoxItem';
import { showRenewal } from '../packs/renewal';
import { folderOf, type ThreeGiftPackViewController } from './ThreeGiftPackViewController';
import type { ThreeLevelPack } from './ThreeLevelPack';

/** The window with the packs of a live event: a daily pack above three others side by side. */
@registerClass('ThreeGiftPackView')
export class ThreeGiftPackView extends BaseView {
  private shown: ThreeLevelPack | undefined;
  private cells: readonly ActivityGiftBoxItem[] = [];

  override viewPrefabDirectory(): string {
    return `${folderOf(this.pack)}/prefab`;
  }

  override onInit(): void {
    const { pack, figure, picture } = this.offer;
    this.shown = pack;
    const [spine, image] = [
      this.getComponentWithName('bg_spine', Skeleton),
      this.getComponentWithName('bg_img', Sprite),
    ];
    this.setNodeActive('bg_spine', figure !== undefined);
    this.setNodeActive('bg_img', picture !== undefined);
    if (spine) spine.data = figure;
    spine?.setAnimation('idle', true);
    if (image) image.spriteFrame = picture;
    // The index is the position in `gifts`, so cell 0 is the daily pack if there is one. A pack
    // without a matching node in the prefab gets no cell, which makes `cells` shorter than
    // `gifts`.
    this.cells = (this.pack?.gifts ?? []).flatMap((gift, index) => this.makeCell(gift, index) ?? []);
    this.loopCall(1, 1, () => this.upTime());
  }

  override onOpen(): void {
    // Stops a pending automatic opening, so that the timer does not offer a window the player has
    // just seen. Setting the flag below also turns off the red dot until the next day.
    this.offer.onStopCountTime();
    this.offer.threeGiftOpen = true;
    this.upTime();
  }

  /** The packs that this window was created for. While the window is loading, the packs that were requested last. */
  private get pack(): ThreeLevelPack | undefined {
    return this.shown ?? this.offer.pack;
  }

  private get offer(): ThreeGiftPackViewController {
    return this.viewController as ThreeGiftPackViewController;
  }

  private makeCell(gift: GiftModel, index: number): ActivityGiftBoxItem | undefined {
    const { pack } = this;
    const node = this.getNodeWithName(`activity_box_item_style_${index}`);
    if (!pack || !node) return undefined;
    this.showTickets(gift, index);
    const cell = new ActivityGiftBoxItem(this);
    cell.bindNode(node);
    cell.countOf = (id) => pack.countOf(id);
    cell.setPayTag(pack.record?.payTagId ?? '');
    cell.setModel(gift);
    cell.upUI();
    return cell;
  }

  /** Shows how many raffle tickets a pack contains, if the event `lover` is open. */
  private showTickets({ props }: GiftModel, index: number): void {
    if (!Entry.getManager('ActivityManager')?.isActivityOpen(EnActivityType.ACTIVITY_TYPE_LOVER)) return;
    for (const { type, amount } of convertConfigPropsToPbDatas(props)) {
      if (type !== Kind.REWARD_TYPE_LOVER_REWARD_TICKET) continue;
      // Ticket nodes are numbered from 1 but cells from 0: the pack in `activity_box_item_style_0`
      // uses `ticket_num_1`.
      this.setNodeActive(`ticket_num_${index + 1}`, true);
      this.setText(`ticket_num_${index + 1}`, `x${amount}`);
    }
  }

  private upTime(): void {
    const { pack } = this;
    // Also closes the window if there is no pack at all.
    if (!pack?.run.isOnline()) {
      this.viewController?.hideView();
      return;
    }
    // The run can still be online after its sale has closed. The window then stays open, with a
    // label in place of the countdown.
    const isOver = pack.run.isOnlineButClose();
    this.setNodeActive('over_label', isOver);
    this.setNodeActive('time_label', !isOver);
    this.setText('time_label', TickManager.formatTime(pack.run.intervalToClose()));
    for (const cell of this.cells) {
      cell.isEventOver = isOver;
      cell.upTime();
    }
    // Four cells mean a daily pack and three others. With fewer cells, the first one is an
    // ordinary pack and must not get the daily treatment.
    if (this.cells.length === 4) this.upDaily(pack.isLimitedGiftSoldOut());
  }

  /** Updates the daily pack. It can be bought again at midnight. */
  private upDaily(isSoldOut: boolean): void {
    const [daily] = this.cells;
    daily?.upUI();
    daily?.setLightActive(!isSoldOut);
    showRenewal(this, isSoldOut);
  }
}
