import { getFestivalItems } from '#board/items/festivalItems';
import { BubbleGiftModel } from '#config/generated/models';
import { controller } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { EnActivityType } from '#schema/pb';
import { BaseActivityGiftController } from '#store/eventPacks/BaseActivityGiftController';

const OFFER_SECONDS = 3600;
/** A new offer starts only if the mini board has exactly one item of this level that is not frozen. */
const REQUIRED_ITEM_LEVEL = 8;

/**
 * Offers two packs next to the mini board, of which the player can buy one. The offer lasts an hour and appears at most
 * once a day.
 */
@controller('MidAtumnBubbleGiftController')
export class MidAtumnBubbleGiftController extends BaseActivityGiftController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_WHITE_DAT;

  get rows(): readonly BubbleGiftModel[] {
    return BubbleGiftModel.modelsArray.filter(({ actType }) => actType === this.activityType);
  }

  get modelIds(): readonly string[] {
    return this.rows.map(({ id }) => id);
  }

  override get refreshCondition(): ReadonlyMap<string, readonly boolean[]> {
    const { canStart } = this;
    return new Map(this.modelIds.map((id) => [id, [canStart]]));
  }

  get endTime(): number {
    return this.startTime + OFFER_SECONDS;
  }

  isShowingGift(): boolean {
    const { modelIds } = this;
    return modelIds.length > 0 && TickManager.timestamp <= this.endTime && !this.isBought;
  }

  /** True if the player has bought one of the two packs. */
  get isBought(): boolean {
    return this.modelIds.some((id) => this.wasBought(id));
  }

  wasBought(id: string): boolean {
    return (this.getDataById(id)?.coutn ?? 0) >= 1;
  }

  private get startTime(): number {
    return this.getDataById(this.modelIds[0] ?? '')?.time ?? 0;
  }

  private get canStart(): boolean {
    const now = TickManager.timestamp;
    if (TickManager.isSameDay(this.startTime, now) || now <= this.endTime) return false;
    if ((this.activity?.intervalToClose() ?? 0) <= 2 * OFFER_SECONDS) return false;
    const light = getFestivalItems()[REQUIRED_ITEM_LEVEL - 1]?.id;
    const cells = Entry.getController('MidAutumnController')?.record?.board.gameBoard.boardGrids ?? [];
    return (
      cells.filter(({ item, isItemValid }) => isItemValid && !item?.isFrozen && item?.itemId === light).length === 1
    );
  }
}
