/*
 * Answers yes-or-no questions about payment, passes and events. The getters store nothing and ask
 * again on each read, so a result can change while the game runs. Those about order rewards pair a
 * fixed reward type with a fixed board and leave the decision to `rewardCondition` of the
 * subclass.
 */
import { BaseManager } from '#framework/classes/BaseManager';
import { BoardType } from '#framework/constants/BoardType';
import { SDKManager } from '#platform/SDKManager';
import { entranceRows } from './bar/sideCellRows';
import { TaskRewardType as Reward } from './TaskInterface';

/** Short getters, such as whether a live event currently gives rewards for orders. */
export abstract class EventFlags extends BaseManager {
  abstract rewardCondition(type: Reward, boardType: BoardType): boolean;

  get hasPay(): boolean {
    return SDKManager.Pay.hasPay;
  }

  get isMainPassCardValid(): boolean {
    return this.rewardCondition(Reward.RosePassItem, BoardType.MAIN);
  }

  get isLoverPassCardValid(): boolean {
    return this.rewardCondition(Reward.LoverValue, BoardType.MAIN);
  }

  /**
   * Asks about the chef board, unlike the other reward getters, which ask about the main board.
   */
  get isChefPassCardValid(): boolean {
    return this.rewardCondition(Reward.ChefPassValue, BoardType.CHEF);
  }

  get isWorkshopPassValid(): boolean {
    return this.rewardCondition(Reward.WorkshopPassValue, BoardType.MAIN);
  }

  get isChristmasValid(): boolean {
    return this.rewardCondition(Reward.ChristmasValue, BoardType.MAIN);
  }

  get isGoldenPigValid(): boolean {
    return this.rewardCondition(Reward.GoldenPigValue, BoardType.MAIN);
  }

  /**
   * Depends on the entrance rows, not on an order reward.
   */
  get isChefExchangePowerValid(): boolean {
    return entranceRows.isWanted('ChefExchangePowerView');
  }
}
