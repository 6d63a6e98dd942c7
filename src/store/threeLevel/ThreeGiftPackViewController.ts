import { playerLevel } from '#activity/playerLevel';
import { canOpenWindowNow, isPlayerIdle } from '#board/registry/automaticWindows';
import { packNumber } from '#config/packNumber';
import type { SpineData, SpriteFrame } from '#engine/assets/assets';
import { SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { GamePreferenceKey } from '#framework/GameConst';
import { PrefUtils } from '#framework/PrefUtils';
import { TimerManager } from '#framework/TimerManager';
import { trackEvent } from '#framework/trackEvent';
import { SDKManager } from '#platform/SDKManager';
import { ArtWindowController } from '../offers/ArtWindowController';
import type { ThreeGiftPackView } from './ThreeGiftPackView';
import type { ThreeLevelPack } from './ThreeLevelPack';

const SEEN = 'three_level_gift_open';
/** On a device, ever. */
const USUAL_OFFERS = 3;
/** Seconds until a player whose hands were busy is looked at again. */
const SOON = 5;

/** The window of the gifts beside a live event. Entrances and events ask for them by their own types, written as text. */
@viewController('ThreeGiftPackViewController')
export class ThreeGiftPackViewController extends ArtWindowController<ThreeGiftPackView> {
  /** What the window shows, or is about to. */
  pack: ThreeLevelPack | undefined;
  figure: SpineData | undefined;
  picture: SpriteFrame | undefined;
  private time = 0;

  override onGameStart(): void {
    this.onStartCountTime();
  }

  /** The player has looked at the gifts today. */
  get threeGiftOpen(): boolean {
    return PrefUtils.getBool(SEEN);
  }

  set threeGiftOpen(isOpen: boolean) {
    PrefUtils.setBool(SEEN, isOpen);
  }

  get showCount(): number {
    return PrefUtils.getInt(GamePreferenceKey.ThreeGiftPackShowCount, USUAL_OFFERS);
  }

  set showCount(count: number) {
    PrefUtils.setInt(GamePreferenceKey.ThreeGiftPackShowCount, count);
  }

  isShowActivityBtn(type: string): boolean {
    return isOnSale(this.packFor(type));
  }

  /** The event beside which the gifts of an entrance are sold: it gives them their looks. */
  followedType(clientType: string): string {
    return this.packFor(clientType)?.followedType ?? '';
  }

  /** Seconds until the gifts go. */
  intervalToClose(type: string): number {
    return this.packFor(type)?.run.intervalToClose() ?? 0;
  }

  showViewWithParam(type: string): void {
    const pack = this.packFor(type);
    if (pack?.followed) this.open(pack);
  }

  /** Who plays for a while is offered the gifts, unless he has looked at them himself. */
  onStartCountTime(): void {
    this.onStopCountTime();
    const pack = Entry.getController('ThreeGiftController')?.packs.find(isOnSale);
    if (!pack || this.showCount <= 0) return;
    this.offerAfter(packNumber('gamePacksAfter'), pack);
  }

  onStopCountTime(): void {
    Entry.getManager(TimerManager)?.cancel(this.time);
    this.time = 0;
  }

  /** Opened without a word of which gifts, it shows the first ones. */
  override vm_load(): Promise<unknown> {
    this.pack ??= Entry.getController('ThreeGiftController')?.packs[0];
    return super.vm_load();
  }

  override viewDidAppear(): void {
    const { row, followed, record } = this.pack ?? {};
    trackEvent('three_level_gift_show', {
      gift_level_id: row?.id ?? '',
      activity_name: followed?.activityName ?? '',
      paytag: record?.payTagId ?? '',
    });
  }

  protected async loadArt(): Promise<void> {
    const folder = `${folderOf(this.pack)}/common`;
    [this.picture, this.figure] = await Promise.all([
      this.load(`${folder}/texture/texture${SPRITE_FRAME_SUFFIX}`, 'spriteFrame'),
      this.load(`${folder}/spine/spine`, 'spine'),
    ]);
  }

  private packFor(type: string): ThreeLevelPack | undefined {
    return Entry.getController('ThreeGiftController')?.packFor(type);
  }

  /** The gifts of another event have a window of their own: it comes when the open one has gone. */
  private open(pack: ThreeLevelPack): void {
    const isOther = this.pack?.run.id !== pack.run.id;
    if (isOther && this.viewManager?.isShowing(this)) this.hideView();
    this.pack = pack;
    this.showView();
  }

  private offerAfter(seconds: number, pack: ThreeLevelPack): void {
    this.time = Entry.getManager(TimerManager)?.delayCall(seconds, () => this.offer(pack)) ?? 0;
  }

  private offer(pack: ThreeLevelPack): void {
    if (!isPlayerIdle()) {
      this.offerAfter(SOON, pack);
      return;
    }
    if (!isOnSale(pack) || !canOpenWindowNow()) {
      this.onStartCountTime();
      return;
    }
    this.showCount--;
    this.open(pack);
  }
}

/** Where the template and the art of a pack lie. */
export const folderOf = (pack: ThreeLevelPack | undefined): string =>
  `remote/-activity/-activity_three_gift_pack/-all/-activity${pack?.followedType ?? ''}`;

/** Without the event that it follows there is nothing to open. */
function isOnSale(pack: ThreeLevelPack | undefined): boolean {
  if (!pack?.row || !pack.followed) return false;
  return playerLevel() >= pack.row.showLevel && SDKManager.Pay.hasPay && pack.run.isOpenCanPlay();
}

declare module '#framework/Controllers' {
  interface Controllers {
    ThreeGiftPackViewController: ThreeGiftPackViewController;
  }
}
