import type { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserPlayerDataModel } from '#data/parts/UserPlayerDataModel';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import type { PlatformAction } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { RewardItem } from '#schema/pb';
import { grantPlatformReward, type PlatformReward, rewardItemsOf } from '../platformRewards';
import type { BaseQqView } from './BaseQqView';

/** Base class for the windows that reward an action on QQ, such as adding an icon of the game to the desktop. */
export abstract class BaseQqViewController extends BaseViewController<BaseQqView> {
  protected abstract readonly reward: PlatformReward;
  protected abstract readonly source: GetType;
  /** Seconds from the start of the game until the window may open automatically. */
  protected readonly minPlaySeconds: number = 0;
  private startedAt = 0;

  abstract get isDone(): boolean;
  /** Called when the player taps the button. */
  abstract act(): Promise<void>;

  override onGameStart(): void {
    this.startedAt = TickManager.timestamp;
  }

  get rewards(): readonly RewardItem[] {
    return rewardItemsOf(this.reward);
  }

  isOnlineTimeEnough(): boolean {
    return this.startedAt > 0 && TickManager.timestamp - this.startedAt >= this.minPlaySeconds;
  }

  protected get player(): UserPlayerDataModel | undefined {
    return PlayerManager.instance?.userData.playerData;
  }

  /** Asks the platform to do the action. Returns false if it fails. */
  protected async requestAction(action: PlatformAction): Promise<boolean> {
    try {
      await PlatformManager.instance.platform?.requestAction(action);
    } catch (error) {
      Logger.warn(`QQ has not done the action "${action}".`, error);
      TipsManager.instance?.show('desktop_not_added');
      return false;
    }
    TipsManager.instance?.show('desktop_added');
    return true;
  }

  /** Grants the reward. `fields` are the fields of the save that record the claim. */
  protected grant(fields: Partial<UserPlayerDataModel>): void {
    grantPlatformReward(this.reward, this.source, fields);
  }
}
