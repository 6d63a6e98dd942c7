import type { ChiefCardBoxTaskModel, MainCardBoxTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import type { UnlockConditions } from '#tasks/orders/BaseGroupTask';
import { BaseTask } from '#tasks/orders/BaseTask';

/** The level of the chef's pass from which card orders come to its board. */
export const chefLevel = (): number => packNumber('chefLevel');

export const isOpenFor = (board: BoardType | undefined): boolean =>
  board !== BoardType.CHEF || (Entry.getController('ChefPassCardViewController')?.reached ?? 0) >= chefLevel();

/** An order that pays a box of main-line cards. */
export class MainCardTask extends BaseTask<MainCardBoxTaskModel | ChiefCardBoxTaskModel> implements UnlockConditions {
  readonly unlockProduceItems = this.configModel.unlockItems;
  readonly unlockIds: readonly string[] = [];
  readonly levelLimit = this.configModel.Levelunlockid;
  /** At most one order of a group runs at a time. */
  readonly groupId = this.configModel.taskgroup;

  /** Who has built everything plays for cards. */
  override getDefaultScore(): number {
    return Entry.getController('RoomViewController')?.roomAllBuilt() ? 110 : 95;
  }

  override isUnlocked(boardType: BoardType): boolean {
    return isOpenFor(boardType);
  }
}
