import { playerLevel } from '#activity/playerLevel';
import { BoardController } from '#board/registry/BoardController';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { ShopType } from '#data/enums/ShopType';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';
import { isFree } from './goods';
import { StoreGoodsController } from './StoreGoodsController';
import { StoreKind } from './StoreKind';
import type { StoreOpening, StoreView } from './StoreView';

/** On QQ, free goods have no red dot below this player level. */
const QQ_RED_DOT_LEVEL = 5;

const isQQ = (): boolean => PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.QQ;
const statusBar = () => Entry.getController('StatusBarViewController');

/** Opens the store, and decides when it has a red dot. */
@registerClass('StoreViewController')
export class StoreViewController extends StoreGoodsController<StoreView> {
  /** Resumes the page below the store. undefined while the store is closed. */
  private resumePage: (() => void) | undefined;

  override onInit(): void {
    RedDotManager.setCondition(RedDotType.StoreFree, () => this.isShowFreeRedSpot);
    RedDotManager.setCondition(RedDotType.storeEnergyReward, () => this.isShowVideoRedSpot);
    RedDotManager.setCondition(RedDotType.StoreBtn, () => this.isShowFreeRedSpot || this.isShowVideoRedSpot);
  }

  override showView(opening: StoreOpening = {}, callback?: (controller: this) => void): void {
    super.showView(opening, callback);
  }

  /** Opens a page of the store. The page with the goods scrolls to the shop `type`. */
  showByType(type: ShopType, kind = StoreKind.Store, callback?: () => void): void {
    this.showView({ type, kind }, callback);
  }

  override viewDidAppear(): void {
    this.view?.playShowAnimation();
    this.raiseCounters();
    statusBar()?.setRedDotNodeActive(false);
    if (!this.resumePage) this.resumePage = pausePage();
  }

  override viewWillDisappear(): void {
    statusBar()?.moveback();
    statusBar()?.setRedDotNodeActive(true);
    this.resumePage?.();
    this.resumePage = undefined;
  }

  /** Moves the status bar above the store, so that the player can see their diamonds. */
  raiseCounters(): void {
    if (this.view?.isActive()) statusBar()?.moveAbove(this.view.boundNode);
  }

  get isShowFreeRedSpot(): boolean {
    if (isQQ() && playerLevel() < QQ_RED_DOT_LEVEL) return false;
    return this.showModels.flat().some((row) => isFree(row) && this.isLeft(row.id, row.limitNum));
  }

  get isShowVideoRedSpot(): boolean {
    if (!isQQ() || playerLevel() < QQ_RED_DOT_LEVEL) return false;
    return this.getShowModelByType(ShopType.EveryDay).some(
      ({ id, moneyType, price, limitNum }) =>
        moneyType === ResourceType.Video && price < 1 && this.isLeft(id, limitNum),
    );
  }

  /** World position of the buy button of the free goods, or (0, 0) if there is none. */
  getFreeBtnPoint(): Point {
    return this.view?.freeButton ?? { x: 0, y: 0 };
  }

  getAddPropTragePoint(): Point {
    return this.view?.isValid() ? this.view.getAddPropTragePoint() : { x: 0, y: 0 };
  }

  private isLeft(id: string, limit: number): boolean {
    return this.shopData.getGoodsBuyNumberById(id, limit) > 0;
  }
}

/** Pauses the board or page below the store. Returns a function that resumes it. */
function pausePage(): () => void {
  const board = BoardController.curNormalBoardViewController;
  if (board) {
    board.resign();
    return () => board.focus();
  }
  const tabs = Entry.getManager('TabBarManager')?.currentTabViewController;
  tabs?.resignTopViewController();
  return () => tabs?.focusTopViewController();
}
