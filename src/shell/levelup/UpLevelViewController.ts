import { startGuide } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { dispatchUnclaimedChange } from '#common/rewards/unclaimedChanged';
import { GiftBoxTriggerType } from '#data/enums/GiftBoxTriggerType';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { levelRewards } from './gainLevel';
import type { UpLevelView } from './UpLevelView';

export interface LevelUp {
  readonly level: number;
  /** IDs of the items that the player gets. */
  readonly levelRewards: readonly string[];
  readonly call?: ((gained: boolean) => void) | undefined;
}

/** Celebrates new levels, one after another. */
@registerClass('UpLevelViewController')
export class UpLevelViewController extends BaseViewController<UpLevelView> {
  private readonly queuedLevels: LevelUp[] = [];
  private current: LevelUp | undefined;
  private readonly endCallbacks: (() => void)[] = [];

  /** Celebrates the player's current level, after any earlier celebrations. Then calls `callback` with true. */
  showViewBySelf(callback?: (gained: boolean) => void): void {
    const level = PlayerManager.instance?.userData.level ?? 1;
    this.queuedLevels.push({ level, levelRewards: levelRewards(Math.max(1, level - 1)), call: callback });
    if (!this.current) void this.showNext();
  }

  /** Resolves when all celebrations are over. */
  waitForCelebrations(): Promise<void> {
    return new Promise((resolve) => {
      if (this.current) this.endCallbacks.push(resolve);
      else resolve();
    });
  }

  override viewDidDisappear(): void {
    const done = this.current;
    this.current = undefined;
    done?.call?.(true);
    if (this.queuedLevels.length) {
      void this.showNext();
      return;
    }
    this.startNextFeatures(done?.level ?? 1);
    for (const goOn of this.endCallbacks.splice(0)) goOn();
  }

  private async showNext(): Promise<void> {
    const next = this.queuedLevels.shift();
    if (!next) return;
    this.current = next;
    // The delay counts as loading, so that no automatic window opens during it.
    await this.viewManager?.countAsLoading(this, () => delayPromise(0.3));
    this.viewManager?.showView(this, next, (_opened, error) => {
      if (!error) return;
      // If the window can't open, the level is still gained. Its rewards are among the received items, and callers must
      // continue.
      dispatchUnclaimedChange();
      this.viewDidDisappear();
    });
  }

  /** Called after the last celebration. Starts what can follow a new level, such as automatic windows. */
  private startNextFeatures(level: number): void {
    const gifts = Entry.getController('GiftPackController');
    if (!startGuide('checkStoreGuide') && !gifts?.triggerGiftBox(GiftBoxTriggerType.Level)) {
      refreshRedDots(RedDotType.GiftBoxs, RedDotType.StoreFree);
    }
    if (level === 5) refreshRedDots(RedDotType.StoreBtn, RedDotType.storeEnergyReward, RedDotType.StoreFree);
    Entry.getStatic('ViewAutoPopupFlow')?.executeLevelUpProcess();
  }
}
