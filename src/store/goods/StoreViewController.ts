import { playerLevel } from '#activity/playerLevel';
import { BoardController } from '#board/registry/BoardController';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { ShopType } from '#data/ShopType';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';
import { isFree } from './goods';
import { StoreGoodsController } from './StoreGoodsController';
import { StoreKind } from './StoreKind';
import type { StoreOpening, StoreView } from './StoreView';

/** Where QQ lets the store call for attention. */
const QQ_LEVEL = 5;

const isQQ = (): boolean => PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.QQ;
const statusBar = () => Entry.getController('StatusBarViewController');

/** The store: its rules for whoever asks, and its screen. */
@registerClass('StoreViewController')
export class StoreViewController extends StoreGoodsController<StoreView> {
  /** The page that sleeps while the store is open. */
  private wakePage: (() => void) | undefined;

  override onInit(): void {
    RedDotManager.setCondition(RedDotType.StoreFree, () => this.isShowFreeRedSpot);
    RedDotManager.setCondition(RedDotType.storeEnergyReward, () => this.isShowVideoRedSpot);
    RedDotManager.setCondition(RedDotType.StoreBtn, () => this.isShowFreeRedSpot || this.isShowVideoRedSpot);
  }

  override showView(opening: StoreOpening = {}, callback?: (controller: this) => void): void {
    super.showView(opening, callback);
  }

  /** Opens a page, and on that of the goods the shelf of a shop. */
  showByType(type: ShopType, kind = StoreKind.Store, callback?: () => void): void {
    this.showView({ type, kind }, callback);
  }

  override viewDidAppear(): void {
    this.view?.playShowAnimation();
    this.liftCounters();
    statusBar()?.setRedDotNodeActive(false);
    if (!this.wakePage) this.wakePage = putPageToSleep();
  }

  override viewWillDisappear(): void {
    statusBar()?.moveback();
    statusBar()?.setRedDotNodeActive(true);
    this.wakePage?.();
    this.wakePage = undefined;
  }

  /** What one pays with shows above the awning. */
  liftCounters(): void {
    if (this.view?.isActive()) statusBar()?.moveAbove(this.view.boundNode);
  }

  get isShowFreeRedSpot(): boolean {
    if (isQQ() && playerLevel() < QQ_LEVEL) return false;
    return this.showModels.flat().some((row) => isFree(row) && this.isLeft(row.id, row.limitNum));
  }

  get isShowVideoRedSpot(): boolean {
    if (!isQQ() || playerLevel() < QQ_LEVEL) return false;
    return this.getShowModelByType(ShopType.EveryDay).some(
      ({ id, moneyType, price, limitNum }) =>
        moneyType === ResourceType.Video && price < 1 && this.isLeft(id, limitNum),
    );
  }

  /** For the guide: where something free can be taken. */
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

/** Whatever plays below the store rests until it closes. */
function putPageToSleep(): () => void {
  const board = BoardController.curNormalBoardViewController;
  if (board) {
    board.resign();
    return () => board.focus();
  }
  const tabs = Entry.getManager('TabBarManager')?.currentTabViewController;
  tabs?.resignTopViewController();
  return () => tabs?.focusTopViewController();
}

declare module '#framework/Controllers' {
  interface Controllers {
    StoreViewController: StoreViewController;
  }
}
