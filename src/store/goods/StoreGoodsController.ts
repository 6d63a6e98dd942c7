import { ShopModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import type { UserShopDataModel } from '#data/parts/UserShopDataModel';
import { ShopType } from '#data/ShopType';
import { groupBy, pick, randomElement } from '#framework/lists';
import { TickManager } from '#framework/TickManager';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { canBePaid, isSame } from './goods';
import { clockTo, coolDownText, isRefreshDue, nextRefreshHour, RefreshType } from './refreshTimes';

/** A shop with more goods shows a choice of them: one that may come first, and others. */
const SHELF = { first: 1, others: 5 } as const;
const SHELF_SIZE = SHELF.first + SHELF.others;

/** Sold elsewhere: energy in its own window, frames and cards beside the profile. */
const NOT_IN_STORE: readonly ShopType[] = [ShopType.None, ShopType.Power, ShopType.AvatarBox, ShopType.BusinessCard];

/**
 * What lies on the shelves, by the table "shops": which goods of a shop are on show, how many of each are left, and
 * when they come back. Whoever asks what is on show brings what has become due.
 */
export abstract class StoreGoodsController<V extends BaseView> extends BaseViewController<V> {
  /* Energy, and that of the chef's board, which their own windows sell. */
  readonly diamondShopModelID = '1090113';
  readonly videoShopModelID = '1090114';
  readonly chefDiamondShopModelID = '1090115';
  readonly chefVideoShopModelID = '1090116';

  get shopData(): UserShopDataModel {
    const save = PlayerManager.instance?.userData;
    if (!save) throw new Error('The store is asked for its goods before there is a save.');
    return save.shopData;
  }

  /** All goods, shop by shop. */
  get modelArrays(): readonly (readonly ShopModel[])[] {
    const shops = groupBy(
      ShopModel.modelsArray.filter(({ type }) => type > 0),
      ({ type }) => type,
    );
    return [...shops].sort(([a], [b]) => a - b).map(([, rows]) => rows);
  }

  /** What each shop has on show. */
  get showModels(): readonly (readonly ShopModel[])[] {
    return this.modelArrays
      .map((rows) => this.getShowModelByType(rows[0]?.type ?? ShopType.None))
      .filter((rows) => rows.length > 0);
  }

  /** The same for the shops that the store itself shows. */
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
    const shown = rows.length > SHELF_SIZE ? this.fillShelf(type, rows) : rows;
    if (!isWhole) for (const { id } of shown) if (this.getIsRefreshById(id)) this.resetGood(id);
    return shown;
  }

  /** The whole shop has to be refreshed, or its shelf has gaps. */
  getIsRefreshByType(type: ShopType): boolean {
    const rows = this.getAllModelArrBuyType(type);
    const hasGaps = rows.length > SHELF_SIZE && this.drawnOf(type, rows).length < SHELF_SIZE;
    return hasGaps || (this.getIsWholeRefresh(rows) && this.isShopDue(rows));
  }

  getIsRefreshById(id: string, ofShop = false): boolean {
    const row = ShopModel.getModelById(id);
    return row !== undefined && isRefreshDue(row, this.refreshedAt(row, ofShop), TickManager.timestamp);
  }

  getRefreshTimeByModel(row: ShopModel, ofShop = true): number {
    return nextRefreshHour(row, this.refreshedAt(row, ofShop));
  }

  /** All goods of the shop come back at the same hours. */
  getIsWholeRefresh(rows: readonly ShopModel[]): boolean {
    return rows.length > 0 && rows.every(({ RefreshTime }) => RefreshTime === rows[0]?.RefreshTime);
  }

  resetGood(id: string, ofShop = false): void {
    const row = ShopModel.getModelById(id);
    if (!row) return;
    const { shopData } = this;
    // Without a number in the tables, whoever sells it knows how many there are.
    if (row.limitNum === 0) shopData.removeGoodsBuyId(id);
    else if (row.limitNum !== -1) shopData.setGoodsBuyNumberById(id, row.limitNum);
    // They count up what was bought, for the price rises with it.
    const countsUp = id === this.diamondShopModelID || id === this.chefDiamondShopModelID;
    if (countsUp) shopData.setGoodsBuyNumberById(id, 0);
    if (row.CDTime > 0) shopData.setCdTimeById(id, 0);
    if (ofShop) shopData.setRefreshTimeByType(row.type, TickManager.timestamp);
    else shopData.setRefreshTimeById(id, TickManager.timestamp);
  }

  /** Whether new goods at once would change anything: some were bought, or there are others than those on show. */
  canRenew(type: ShopType): boolean {
    const isBought = ({ id, limitNum }: ShopModel) =>
      limitNum > 0 && this.shopData.getGoodsBuyNumberById(id, limitNum) < limitNum;
    return this.getShowModelByType(type).some(isBought) || usable(this.getAllModelArrBuyType(type)).length > SHELF_SIZE;
  }

  /** New goods in a shop, all with their full number: at its hours, or for diamonds. Of the old ones some go for sure. */
  resetGoodByModelArray(rows: readonly ShopModel[], old: readonly ShopModel[] = []): readonly ShopModel[] {
    const type = rows[0]?.type ?? ShopType.None;
    let shown = rows;
    if (rows.length > SHELF_SIZE) {
      for (const { id } of this.drawnOf(type, rows)) this.shopData.removeGoodsBuyId(id);
      shown = draw(rows, { old });
      this.shopData.saveShowDataByModels(shown);
    }
    for (const { id } of shown) this.resetGood(id, true);
    return shown;
  }

  /** Seconds until the goods can be bought again; 0 or less when that is now. */
  videoCdCount({ id, CDTime }: ShopModel): number {
    const start = this.shopData.getCdTimeById(id);
    return start < 0 ? -1 : CDTime - (TickManager.timestamp - start);
  }

  getTimeBySecond(seconds: number): string {
    return coolDownText(seconds);
  }

  getResetTimeToString(hour: number): string {
    return clockTo(hour, TickManager.timestamp);
  }

  checkGoodsSame(a: readonly ShopModel[] | undefined, b: readonly ShopModel[] | undefined): boolean {
    return isSame(a, b);
  }

  private refreshedAt({ id, type }: ShopModel, ofShop: boolean): number {
    return ofShop ? this.shopData.getRefreshTimeByType(type) : this.shopData.getRefreshTimeById(id);
  }

  private isShopDue([first]: readonly ShopModel[]): boolean {
    return first !== undefined && this.getIsRefreshById(first.id, true);
  }

  private drawnOf(type: ShopType, rows: readonly ShopModel[]): readonly ShopModel[] {
    const { shopData } = this;
    const ids = shopData.getShowDataByType(type).map((key) => shopData.keyToId(key));
    return ids.flatMap((id) => rows.find((row) => row.id === id) ?? []);
  }

  /** Gaps close as soon as there is something for them. What lies there stays, with what is left of it. */
  private fillShelf(type: ShopType, rows: readonly ShopModel[]): readonly ShopModel[] {
    const drawn = this.drawnOf(type, rows);
    if (drawn.length >= SHELF_SIZE) return drawn;
    const shown = draw(rows, { kept: drawn });
    if (!isSame(drawn, shown)) this.shopData.saveShowDataByModels(shown);
    return shown;
  }
}

/** Only what the player can use already: each goods may ask for items that he has to know. */
function usable(rows: readonly ShopModel[]): readonly ShopModel[] {
  const seen = PlayerManager.instance?.userData.statisticData;
  return rows.filter((row) => canBePaid(row) && row.unlockitems.every((id) => seen?.isNewMergeItemId(id) === false));
}

interface Before {
  readonly kept?: readonly ShopModel[];
  /** One of them makes room where there are others. */
  readonly old?: readonly ShopModel[];
}

function draw(rows: readonly ShopModel[], { kept = [], old = [] }: Before): readonly ShopModel[] {
  const known = usable(rows);
  const choose = (count: number, belongs: (row: ShopModel) => boolean): readonly ShopModel[] => {
    const held = kept.filter(belongs);
    const others = known.filter((row) => belongs(row) && !held.includes(row));
    const leaving = others.length > count ? randomElement(others.filter((row) => old.includes(row))) : undefined;
    const coming = others.filter((row) => row !== leaving);
    return [...held, ...pick(coming, count - held.length)];
  };
  return [...choose(SHELF.first, ({ first }) => first !== 0), ...choose(SHELF.others, ({ first }) => first === 0)];
}
