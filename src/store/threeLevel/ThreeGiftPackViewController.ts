import { playerLevel } from '#activity/playerLevel';
import { canOpenWindowNow, isPlayerIdle } from '#board/registry/automaticWindows';
import { packNumber } from '#config/packNumber';
import type { SpineData, SpriteFrame } from '#engine/assets/assets';
import { SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { viewController } from '#framework/classes/decorators';
import { GamePreferenceKey } from '#framework/constants/GameConst';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TimerManager } from '#framework/time/TimerManager';
import { SDKManager } from '#platform/SDKManager';
import { ArtWindowController } from '../offers/ArtWindowController';
import type { ThreeGiftPackView } from './ThreeGiftPackView';
import type { ThreeLevelPack } from './ThreeLevelPack';

const SEEN_KEY = 'three_level_gift_open';
/** Number of automatic openings on a device, in total. */
const DEFAULT_OPENINGS = 3;
/** Seconds until the next attempt to open the window if the player was busy. */
const RETRY_SECONDS = 5;

/**
 * The window with the packs of a live event. The parameter `type` is the number of an entrance or of an event, as text.
 */
@viewController('ThreeGiftPackViewController')
export class ThreeGiftPackViewController extends ArtWindowController<ThreeGiftPackView> {
  /** The packs that the window shows, or will show when it is loaded. */
  pack: ThreeLevelPack | undefined;
  figure: SpineData | undefined;
  picture: SpriteFrame | undefined;
  private time = 0;

  override onGameStart(): void {
    this.onStartCountTime();
  }

  /** True if the window was opened today. */
  get threeGiftOpen(): boolean {
    return PrefUtils.getBool(SEEN_KEY);
  }

  set threeGiftOpen(isOpen: boolean) {
    PrefUtils.setBool(SEEN_KEY, isOpen);
  }

  get showCount(): number {
    return PrefUtils.getInt(GamePreferenceKey.ThreeGiftPackShowCount, DEFAULT_OPENINGS);
  }

  set showCount(count: number) {
    PrefUtils.setInt(GamePreferenceKey.ThreeGiftPackShowCount, count);
  }

  isShowActivityBtn(type: string): boolean {
    return isOnSale(this.packFor(type));
  }

  /** Returns the number of the event that the packs of this entrance belong to. The art of the packs depends on it. */
  eventTypeOf(clientType: string): string {
    return this.packFor(clientType)?.eventType ?? '';
  }

  /** Seconds until the sale of the packs ends. */
  intervalToClose(type: string): number {
    return this.packFor(type)?.run.intervalToClose() ?? 0;
  }

  showViewWithParam(type: string): void {
    const pack = this.packFor(type);
    if (pack?.event) this.open(pack);
  }

  /** Starts the timer for the next automatic opening. Opening the window stops it. */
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

  /** Loads the window. If `pack` is not set, uses the first of `ThreeGiftController.packs`. */
  override vm_load(): Promise<unknown> {
    this.pack ??= Entry.getController('ThreeGiftController')?.packs[0];
    return super.vm_load();
  }

  override viewDidAppear(): void {
    const { row, event, record } = this.pack ?? {};
    trackEvent('three_level_gift_show', {
      gift_level_id: row?.id ?? '',
      activity_name: event?.activityName ?? '',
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

  /**
   * Opens the window. If it shows the packs of another event, it is closed first, because each event has its own
   * prefab.
   */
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
      this.offerAfter(RETRY_SECONDS, pack);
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

export const folderOf = (pack: ThreeLevelPack | undefined): string =>
  `remote/-activity/-activity_three_gift_pack/-all/-activity${pack?.eventType ?? ''}`;

/** True if the packs are offered now. The event that they belong to must be in the calendar. */
function isOnSale(pack: ThreeLevelPack | undefined): boolean {
  if (!pack?.row || !pack.event) return false;
  return playerLevel() >= pack.row.showLevel && SDKManager.Pay.hasPay && pack.run.isOpenCanPlay();
}
