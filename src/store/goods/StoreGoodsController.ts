import { ShopModel } from '#config/generated/models';
import { ShopType } from '#data/enums/ShopType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserShopDataModel } from '#data/parts/UserShopDataModel';
import { TickManager } from '#framework/time/TickManager';
import { groupBy, pick, randomElement } from '#framework/utils/lists';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { canBePaid, hasSameGoods } from './goods';
import { coolDownText, isRefreshDue, nextRefreshHour, RefreshType, timeUntilHour } from './refreshTimes';
import { SECTION, SECTION_SIZE } from './StoreKind';

/** Shops that the page with goods does not show: energy, avatar frames and business cards. */
const NOT_IN_STORE: readonly ShopType[] = [ShopType.None, ShopType.Power, ShopType.AvatarBox, ShopType.BusinessCard];

/**
 * Chooses which goods of the table "shops" are for sale. `getShowModelByType` can change the save, because it refreshes
 * the goods if a refresh is due.
 */
export abstract class StoreGoodsController<V extends BaseView> extends BaseViewController<V> {
  /* Ids of the goods that give energy for diamonds or for a video. The chef's board has its own energy. */
  readonly diamondShopModelID = '1090113';
  readonly videoShopModelID = '1090114';
  readonly chefDiamondShopModelID = '1090115';
  readonly chefVideoShopModelID = '1090116';

  get shopData(): UserShopDataModel {
    const save = PlayerManager.instance?.userData;
    if (!save) throw new Error('The store needs a save, but none is loaded.');
    return save.shopData;
  }

  /** All goods in the table, grouped by shop. */
  get modelArrays(): readonly (readonly ShopModel[])[] {
    const shops = groupBy(
      ShopModel.modelsArray.filter(({ type }) => type > 0),
      ({ type }) => type,
    );
    return [...shops].sort(([a], [b]) => a - b).map(([, rows]) => rows);
  }

  /** The goods that are for sale now, grouped by shop. */
  get showModels(): readonly (readonly ShopModel[])[] {
    return this.modelArrays
      .map((rows) => this.getShowModelByType(rows[0]?.type ?? ShopType.None))
      .filter((rows) => rows.length > 0);
  }

  /** Like `showModels`, but without the shops in `NOT_IN_STORE`, such as energy. */
  get shopShowModels(): readonly (readonly ShopModel[])[] {
    return this.showModels.filter(([first]) => first && !NOT_IN_STORE.includes(first.type));
  }

  getAllModelArrBuyType(type: ShopType): readonly ShopModel[] {
    return ShopModel.modelsArray.filter((row) => row.type === type);
  }

  getShowModelByType(type: ShopType): readonly ShopModel[] {
    const rows = this.getAllModelArrBuyType(type);
    const isWhole = this.getIsWholeRefresh(rows);
    if (isWhole && rows[0]?.RefreshType === RefreshType.NONE) return rows;
    if (isWhole && this.isShopDue(rows)) return this.resetGoodByModelArray(rows);
    const shown = rows.length > SECTION_SIZE ? this.fillSection(type, rows) : rows;
    if (!isWhole) for (const { id } of shown) if (this.getIsRefreshById(id)) this.resetGood(id);
    return shown;
  }

  /**
   * True if a refresh of the whole shop is due, or if fewer than `SECTION_SIZE` goods are for sale in a shop that has
   * more.
   */
  getIsRefreshByType(type: ShopType): boolean {
    const rows = this.getAllModelArrBuyType(type);
    const hasGaps = rows.length > SECTION_SIZE && this.storedGoodsOf(type, rows).length < SECTION_SIZE;
    return hasGaps || (this.getIsWholeRefresh(rows) && this.isShopDue(rows));
  }

  getIsRefreshById(id: string, ofShop = false): boolean {
    const row = ShopModel.getModelById(id);
    return row !== undefined && isRefreshDue(row, this.refreshedAt(row, ofShop), TickManager.timestamp);
  }

  getRefreshTimeByModel(row: ShopModel, ofShop = true): number {
    return nextRefreshHour(row, this.refreshedAt(row, ofShop));
  }

  /** True if all goods have the same hours in the column `RefreshTime`. */
  getIsWholeRefresh(rows: readonly ShopModel[]): boolean {
    return rows.length > 0 && rows.every(({ RefreshTime }) => RefreshTime === rows[0]?.RefreshTime);
  }

  resetGood(id: string, ofShop = false): void {
    const row = ShopModel.getModelById(id);
    if (!row) return;
    const { shopData } = this;
    if (row.limitNum === 0) shopData.removeGoodsBuyId(id);
    else if (row.limitNum !== -1) shopData.setGoodsBuyNumberById(id, row.limitNum);
    // For these goods, the save counts the purchases of the day, because the price depends on them. The count starts at
    // 0 again.
    const countsUp = id === this.diamondShopModelID || id === this.chefDiamondShopModelID;
    if (countsUp) shopData.setGoodsBuyNumberById(id, 0);
    if (row.CDTime > 0) shopData.setCdTimeById(id, 0);
    if (ofShop) shopData.setRefreshTimeByType(row.type, TickManager.timestamp);
    else shopData.setRefreshTimeById(id, TickManager.timestamp);
  }

  /** True if a paid refresh would change something: some goods were bought, or other goods could be shown. */
  canRenew(type: ShopType): boolean {
    const isBought = ({ id, limitNum }: ShopModel) =>
      limitNum > 0 && this.shopData.getGoodsBuyNumberById(id, limitNum) < limitNum;
    return (
      this.getShowModelByType(type).some(isBought) ||
      usableGoods(this.getAllModelArrBuyType(type)).length > SECTION_SIZE
    );
  }

  /**
   * Chooses the goods of a shop again and resets their purchase limits. `old` contains the goods that were for sale
   * before. At least one of them is left out if the shop has enough other goods.
   */
  resetGoodByModelArray(rows: readonly ShopModel[], old: readonly ShopModel[] = []): readonly ShopModel[] {
    const type = rows[0]?.type ?? ShopType.None;
    let shown = rows;
    if (rows.length > SECTION_SIZE) {
      for (const { id } of this.storedGoodsOf(type, rows)) this.shopData.removeGoodsBuyId(id);
      shown = drawGoods(rows, { old });
      this.shopData.saveShowDataByModels(shown);
    }
    for (const { id } of shown) this.resetGood(id, true);
    return shown;
  }

  /** Seconds until the cooldown after a purchase ends. 0 or less if it is over. */
  videoCdCount({ id, CDTime }: ShopModel): number {
    const start = this.shopData.getCdTimeById(id);
    return start < 0 ? -1 : CDTime - (TickManager.timestamp - start);
  }

  getTimeBySecond(seconds: number): string {
    return coolDownText(seconds);
  }

  getResetTimeToString(hour: number): string {
    return timeUntilHour(hour, TickManager.timestamp);
  }

  checkGoodsSame(a: readonly ShopModel[] | undefined, b: readonly ShopModel[] | undefined): boolean {
    return hasSameGoods(a, b);
  }

  private refreshedAt({ id, type }: ShopModel, ofShop: boolean): number {
    return ofShop ? this.shopData.getRefreshTimeByType(type) : this.shopData.getRefreshTimeById(id);
  }

  private isShopDue([first]: readonly ShopModel[]): boolean {
    return first !== undefined && this.getIsRefreshById(first.id, true);
  }

  private storedGoodsOf(type: ShopType, rows: readonly ShopModel[]): readonly ShopModel[] {
    const { shopData } = this;
    const ids = shopData.getShowDataByType(type).map((key) => shopData.keyToId(key));
    return ids.flatMap((id) => rows.find((row) => row.id === id) ?? []);
  }

  /** Chooses more goods if fewer than `SECTION_SIZE` are for sale. Goods that are already for sale stay. */
  private fillSection(type: ShopType, rows: readonly ShopModel[]): readonly ShopModel[] {
    const storedGoods = this.storedGoodsOf(type, rows);
    if (storedGoods.length >= SECTION_SIZE) return storedGoods;
    const shown = drawGoods(rows, { kept: storedGoods });
    if (!hasSameGoods(storedGoods, shown)) this.shopData.saveShowDataByModels(shown);
    return shown;
  }
}

/**
 * Returns the goods that can be offered. The player must have discovered all items in the column `unlockitems`. Goods
 * that cost a video are left out if this device has no videos.
 */
function usableGoods(rows: readonly ShopModel[]): readonly ShopModel[] {
  const statistics = PlayerManager.instance?.userData.statisticData;
  return rows.filter(
    (row) => canBePaid(row) && row.unlockitems.every((id) => statistics?.isNewMergeItemId(id) === false),
  );
}

interface PreviousGoods {
  readonly kept?: readonly ShopModel[];
  /**
   * Goods that were for sale before the refresh. At least one of them is replaced if the shop has enough other goods.
   */
  readonly old?: readonly ShopModel[];
}

function drawGoods(rows: readonly ShopModel[], { kept = [], old = [] }: PreviousGoods): readonly ShopModel[] {
  const known = usableGoods(rows);
  const choose = (count: number, belongs: (row: ShopModel) => boolean): readonly ShopModel[] => {
    const held = kept.filter(belongs);
    const others = known.filter((row) => belongs(row) && !held.includes(row));
    const removedGoods = others.length > count ? randomElement(others.filter((row) => old.includes(row))) : undefined;
    const candidates = others.filter((row) => row !== removedGoods);
    return [...held, ...pick(candidates, count - held.length)];
  };
  return [...choose(SECTION.first, ({ first }) => first !== 0), ...choose(SECTION.others, ({ first }) => first === 0)];
}
