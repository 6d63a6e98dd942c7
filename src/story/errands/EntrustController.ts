import { registerPopup } from '#activity/popups/Popup';
import { ItemHelper } from '#board/items/ItemHelper';
import { ownedItemsOfLines } from '#board/recycling/lineRecycling';
import { runAfterMove } from '#board/registry/automaticWindows';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import type { EntrustData } from '#data/parts/EntrustData';
import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { ExclusiveRunner } from '#framework/views/ExclusiveRunner';
import { type ContinueTouch, captureTouch, runForPage } from '#framework/views/WindowRequests';
import { orderBarOpened, orderRewarded } from '#tasks/orderMoments';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { TaskRewardType } from '#tasks/TaskInterface';
import { DetailType } from './EntrustDetailViewController';
import { EntrustTask } from './EntrustTask';

const MIN_LEVEL = 15;
const REWARD_ANIMATION_SECONDS = 2;
/** Commissions are offered only if the player has more energy than this when the board opens. */
const MIN_ENERGY = 50;
/** Item line of the cats. The tables contain no such line at the moment, so no order needs cats. */
const CatLineId = '20008';

const save = () => PlayerManager.instance?.userData;

/** Manages commissions: a talk, a gift, a few orders, and a letter at the end. */
@controller('EntrustController')
export class EntrustController extends BaseController {
  canUnlockEntrusts: readonly EntrustData[] = [];
  /**
   * Shows one letter at a time. Without this, several orders that are completed quickly would show the letter several
   * times.
   */
  private readonly letterRunner = new ExclusiveRunner();

  override onGameStart(): void {
    orderBarOpened.attach('EntrustController', (board) => {
      if (board === BoardType.MAIN) this.checkUnlockEntrust();
    });
    orderRewarded.attach('EntrustController', (order, _from, later) => later(() => this.finishAfterOrder(order)));
  }

  getEntrust(id: string): EntrustData | undefined {
    return save()?.entrustData.getEntrust(id);
  }

  getAllEntrusts(): readonly EntrustData[] {
    return save()?.entrustData.entrusts ?? [];
  }

  isEntrustCompleted(id: string): boolean {
    return this.getEntrust(id)?.isCompleted ?? false;
  }

  isEntrustDoing(id: string): boolean {
    const entrust = this.getEntrust(id);
    return entrust?.isAccepted === true && !entrust.isCompleted;
  }

  canEntrustUnlock(id: string): boolean {
    const entrust = this.getEntrust(id);
    if (!entrust || this.isEntrustCompleted(id) || this.isEntrustDoing(id)) return false;
    const previousEntrust = this.getEntrust(entrust.linkEntrustId);
    return (!previousEntrust || previousEntrust.isCompleted) && (save()?.level ?? 1) >= entrust.unlockLevel;
  }

  getCanUnlockEntrusts(): readonly EntrustData[] {
    return this.getAllEntrusts().filter(({ id }) => this.canEntrustUnlock(id));
  }

  updateCanUnlockEntrusts(): void {
    this.canUnlockEntrusts = this.getCanUnlockEntrusts();
  }

  /** Called when the player comes to the main board. Finds the commissions that are offered there. */
  checkUnlockEntrust(): void {
    if ((save()?.level ?? 1) < MIN_LEVEL) return;
    if ((save()?.resData.getResourceByType(ResourceType.Power) ?? 0) <= MIN_ENERGY) {
      this.canUnlockEntrusts = [];
      return;
    }
    this.checkEntrustOver();
    this.updateCanUnlockEntrusts();
    if (this.canUnlockEntrusts.length) dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
  }

  /**
   * Shows the talk and the gift of a commission, then accepts it. If a window cannot open, or the player leaves before
   * the end, the talk starts again next time. The gift is given only once, even if its window cannot open.
   */
  async tryStartEntrust(offered: EntrustData): Promise<void> {
    const row = offered.configModel;
    // Reads the commission from the save after each wait, because the save can be replaced meanwhile.
    const current = () => this.getEntrust(offered.id) ?? offered;
    const continueTouch = captureTouch();
    const isSamePage = () => continueTouch(() => true) ?? false;
    const talks = Entry.getController('EntrustDialogViewController');
    if (row?.startTalk && (await talks?.showDialogPromise(row.startTalk)) === false) return;
    if (!isSamePage()) return;
    const gifts = Entry.getController('EntrustGiftViewController');
    if (row?.gift && !current().hadGift) await continueTouch(() => gifts?.showViewPromise(current()));
    current().hadGift = true;
    const isOffered =
      !this.canRecycle(offered.recycleLines) || (await continueTouch(() => this.offerRecycling(offered)));
    const hasAgreed =
      isOffered && (!this.checkCatTaskCanDo() || (await continueTouch(() => this.askToCancelCatOrders())));
    if (hasAgreed && isSamePage()) this.acceptEntrust(current());
    PlayerManager.sync();
  }

  acceptEntrust(entrust: EntrustData): void {
    if (entrust.isAccepted || entrust.isCompleted || !entrust.hadGift) return;
    entrust.isAccepted = true;
    this.updateCanUnlockEntrusts();
    dispatch(EventName.ENTRUST_START);
    dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
    this.trackEntrustStart(entrust.id);
  }

  getCatItemIds(): readonly string[] {
    return ItemHelper.getRecycleIdsFromLineIds([CatLineId]);
  }

  checkCatTaskCanDo(): boolean {
    return this.catOrders.length > 0;
  }

  /** Marks the orders for cats as completed, without granting their rewards. */
  clearCatTasks(): void {
    const handler = this.handlerOf(TaskType.SublineTask);
    for (const order of this.catOrders) handler?.setTaskComplete(order);
  }

  /** Ids of the player's items from these item lines, each id once. */
  getRecycleItemIds(lineIds: readonly string[]): readonly string[] {
    return ownedItemsOfLines(lineIds);
  }

  canRecycle(lineIds: readonly string[]): boolean {
    return this.getRecycleItemIds(lineIds).length > 0;
  }

  isEntrustOver(id: string): boolean {
    if (!this.getEntrust(id)) return false;
    const orders = this.handlerOf(TaskType.EntrustTask)?.getAllTasks() ?? [];
    const completed = new Set(this.handlerOf(TaskType.EntrustTask)?.getCompleteTasks());
    return !orders.some((order) => order instanceof EntrustTask && order.linkEntrustId === id && !completed.has(order));
  }

  /** Ends a commission whose orders are all completed, and returns it. Checks the commission `id` before the others. */
  checkEntrustOver(id = ''): EntrustData | undefined {
    const finishedEntrust = this.isEntrustOver(id) ? this.getEntrust(id) : this.getCanCompleteEntrust();
    if (!finishedEntrust || finishedEntrust.isCompleted) return undefined;
    finishedEntrust.finish();
    this.trackEntrustFinish(finishedEntrust.id);
    return finishedEntrust;
  }

  getCanCompleteEntrust(): EntrustData | undefined {
    return this.getAllEntrusts().find(
      ({ id, isAccepted, isCompleted }) => isAccepted && !isCompleted && this.isEntrustOver(id),
    );
  }

  /** Tries to show the unread letter of a commission. It stays unread if the player has left the page. */
  async tryEntrustOverProcess(
    entrust: EntrustData | undefined,
    continueTouch: ContinueTouch = runForPage(captureTouch),
  ): Promise<void> {
    if (!entrust?.isCompleted) return;
    // Lets the order bar show an order of another commission now, without waiting for the letter.
    dispatch(EventName.ENTRUST_START);
    if (entrust.hasLetter) await continueTouch(() => this.letterRunner.run(() => this.showLetter(entrust)));
    dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
  }

  /** Called when an order of a commission is completed and its rewards were shown. */
  async onEntrustTaskComplete(entrustId: string, cardId: string, continueTouch?: ContinueTouch): Promise<void> {
    this.checkEntrustOver(entrustId);
    PlayerManager.sync();
    await this.tryEntrustOverProcess(this.getEntrust(entrustId), continueTouch);
    if (cardId) Entry.getController('CardController')?.checkGroupCardAllGet(cardId, false);
  }

  trackEntrustStart(id: string): void {
    trackEvent('entrust_start', { entrust_id: id });
  }

  trackEntrustFinish(id: string): void {
    trackEvent('entrust_finish', { entrust_id: id });
  }

  trackEntrustTaskFinish(taskId: string): void {
    trackEvent('entrust_task_finish', { task_id: taskId });
  }

  trackRecycleShow(): void {
    trackEvent('recycle_show');
  }

  trackRecycleAccept(): void {
    trackEvent('recycle_accept');
  }

  /**
   * Ends the commission if this was its last order. An order that gives a card is ignored here, because the card is
   * shown first.
   */
  private finishAfterOrder(order: BaseTask): void {
    if (!(order instanceof EntrustTask)) return;
    if (order.rewardItems.some(({ type }) => type === TaskRewardType.RewardCard)) return;
    const continueTouch = runForPage(captureTouch);
    delayPromise(REWARD_ANIMATION_SECONDS)
      .then(() => new Promise<void>(runAfterMove))
      .then(() => this.onEntrustTaskComplete(order.linkEntrustId, '', continueTouch))
      .catch((error: unknown) =>
        Logger.error(`The end of commission ${order.linkEntrustId} could not be shown.`, error),
      );
  }

  /** Shows the letter of a commission. It counts as read when it is closed. */
  private async showLetter({ id, configModel }: EntrustData): Promise<void> {
    const talks = Entry.getController('EntrustDialogViewController');
    if ((await talks?.showDialogPromise(configModel?.endTalk ?? '')) === false) return;
    // Reads the commission from the save again, because the save can have been replaced while the letter was open.
    this.getEntrust(id)?.readLetter();
    PlayerManager.sync();
  }

  private get catOrders(): readonly BaseTask[] {
    const cats = this.getCatItemIds();
    const handler = this.handlerOf(TaskType.SublineTask);
    const openOrders = [...(handler?.getDoingTasks() ?? []), ...(handler?.getCanNotAccept() ?? [])];
    return openOrders.filter((order) => cats.some((id) => order.isTaskNeedItem(id)));
  }

  private handlerOf(type: TaskType) {
    return Entry.getManager('TaskManager')?.getTaskHandler(type);
  }

  /** Resolves to false if the window could not open. */
  private offerRecycling(entrust: EntrustData): Promise<boolean> {
    const view = Entry.getController('EntrustRecycleViewController');
    return new Promise((closeFunc) => (view ? view.showView({ entrust, closeFunc }) : closeFunc(true)));
  }

  private askToCancelCatOrders(): Promise<boolean> {
    const view = Entry.getController('EntrustDetailViewController');
    return new Promise((closeFunc) =>
      view ? void view.showViewWithData({ type: DetailType.ACCEPT, closeFunc }) : closeFunc(false),
    );
  }
}

const entrusts = () => Entry.getController('EntrustController');

const findUnreadLetter = () =>
  entrusts()
    ?.getAllEntrusts()
    .find(({ hasLetter }) => hasLetter);

registerPopup('EntrustLetterTask', {
  isDue: () => findUnreadLetter() !== undefined,
  async run() {
    await entrusts()?.tryEntrustOverProcess(findUnreadLetter());
    return true;
  },
});
