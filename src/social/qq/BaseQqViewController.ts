import type { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserPlayerDataModel } from '#data/parts/UserPlayerDataModel';
import { Logger } from '#framework/Logger';
import { TickManager } from '#framework/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import type { PlatformAction } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { RewardItem } from '#schema/pb';
import { contentsOf, payReward } from '../payReward';
import type { PlatformReward } from '../platformRewards';
import type { BaseQqView } from './BaseQqView';

/** Something small that the player can do for the game at QQ, and what it brings. */
export abstract class BaseQqViewController extends BaseViewController<BaseQqView> {
  protected abstract readonly reward: PlatformReward;
  protected abstract readonly source: GetType;
  /** Seconds of play before the window opens by itself. */
  protected readonly patience: number = 0;
  private startedAt = 0;
  private isClaiming = false;

  abstract get isDone(): boolean;
  /** The player has pressed the button. */
  abstract act(): Promise<void>;

  override onGameStart(): void {
    this.startedAt = TickManager.timestamp;
  }

  get rewards(): readonly RewardItem[] {
    return contentsOf(this.reward);
  }

  isOnlineTimeEnough(): boolean {
    return this.startedAt > 0 && TickManager.timestamp - this.startedAt >= this.patience;
  }

  protected get player(): UserPlayerDataModel | undefined {
    return PlayerManager.instance?.userData.playerData;
  }

  /** Asks the runtime; the window stays when it did not work, for another try. */
  protected async ask(deed: PlatformAction): Promise<boolean> {
    try {
      await PlatformManager.instance.platform?.requestAction(deed);
    } catch (error) {
      Logger.warn(`QQ did not do "${deed}".`, error);
      TipsManager.instance?.show('desktop_not_added');
      return false;
    }
    TipsManager.instance?.show('desktop_added');
    return true;
  }

  /** `fields` of the save say from then on that it was paid. */
  protected async pay(fields: Partial<UserPlayerDataModel>): Promise<void> {
    if (this.isClaiming) return;
    this.isClaiming = true;
    await payReward(this.reward, this.source, fields);
    this.isClaiming = false;
  }
}
