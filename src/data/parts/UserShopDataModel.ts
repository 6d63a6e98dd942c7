/*
 * Keeps purchase counters, cooldowns, refresh times, displayed goods and gift offers in memory and
 * converts them to and from the message in the save. The maps use prefixed string keys built by
 * small helpers, so most methods take plain ids or pages. Offers live in two separate lists, and
 * `withOffer` keeps each id unique within a list. Loading adds to the maps and offer lists without
 * clearing them first, so entries that are already in memory can remain.
 */
import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ShopType } from '../enums/ShopType';
import type { ISerializationModel } from '../models/ISerializationModel';

export interface GiftBoxOffer {
  readonly id: string;
  readonly triggerTime: number;
}

/**
 * The prefixes are part of the saved keys, so after a change to one of them the entries of
 * existing saves would no longer be found. Pages and goods share `t_`, but their times are in
 * different maps and cannot clash.
 */
const pageKey = (page: ShopType | ''): string => `t_${page}`;
const goodsTimeKey = (goodsId: string): string => `t_${goodsId}`;
const cooldownKey = (goodsId: string): string => `cd_${goodsId}`;
const goodsKey = (goodsId: string): string => `g_${goodsId}`;

/** Part 7 of the save: data of the store and of gift packs. */
export class UserShopDataModel implements ISerializationModel<pb.UserShopData> {
  isPaid = false;
  growthFund = create(pb.GrowthFundSchema);
  lifelongLevelFund = create(pb.LifelongLevelFundSchema);
  shortVideoGift = create(pb.ShortVideoGiftSchema);
  hotSaleData = create(pb.HotSaleDataSchema);
  private readonly refreshTimeS = new Map<string, number>();
  private readonly buyTimes = new Map<string, number>();
  private readonly cdTimeS = new Map<string, number>();
  private readonly goodsBuyData = new Map<string, number>();
  private readonly shopShowData = new Map<string, string[]>();
  private hotSaleId: string[] = [];
  private giftBoxs: GiftBoxOffer[] = [];
  private mTriggeredGifts: GiftBoxOffer[] = [];

  /** Gift packs of the main game that are offered now. */
  get showGiftBoxs(): readonly GiftBoxOffer[] {
    return this.giftBoxs;
  }

  /** Gift packs that are no longer offered, and bought packs of live events. */
  get triggeredGifts(): readonly GiftBoxOffer[] {
    return this.mTriggeredGifts;
  }

  get buyData(): ReadonlyMap<string, number> {
    return this.goodsBuyData;
  }

  /** Returns the saved counter for purchases of these goods. If there is none yet, saves and returns `initial`. */
  getGoodsBuyNumberById(goodsId: string, initial: number): number {
    // The first read fixes the start value. Later calls with another `initial` still return the
    // saved number, until `removeGoodsBuyId` deletes the entry.
    return readOrSet(this.goodsBuyData, goodsKey(goodsId), initial);
  }

  setGoodsBuyNumberById(goodsId: string, value: number): void {
    this.goodsBuyData.set(goodsKey(goodsId), value);
  }

  /**
   * Without an entry and with `initial` 5, this saves 5 and then 4. The counter does not stop at 0
   * in memory.
   */
  minusGoodsBuyNumberById(goodsId: string, initial: number): void {
    this.setGoodsBuyNumberById(goodsId, this.getGoodsBuyNumberById(goodsId, initial) - 1);
  }

  addGoodsBuyNumberById(goodsId: string, initial: number): void {
    this.setGoodsBuyNumberById(goodsId, this.getGoodsBuyNumberById(goodsId, initial) + 1);
  }

  removeGoodsBuyId(goodsId: string): void {
    this.goodsBuyData.delete(goodsKey(goodsId));
  }

  /**
   * A read without an entry also stores `initial`, so it adds an entry to the next save.
   */
  getCdTimeById(goodsId: string, initial = 0): number {
    return readOrSet(this.cdTimeS, cooldownKey(goodsId), initial);
  }

  setCdTimeById(goodsId: string, time: number): void {
    this.cdTimeS.set(cooldownKey(goodsId), time);
  }

  /**
   * Returns 0 for goods without an entry and, unlike `getCdTimeById`, stores nothing.
   */
  getRefreshTimeById(goodsId: string): number {
    return this.buyTimes.get(goodsTimeKey(goodsId)) ?? 0;
  }

  setRefreshTimeById(goodsId: string, time: number): void {
    this.buyTimes.set(goodsTimeKey(goodsId), time);
  }

  getRefreshTimeByType(page: ShopType): number {
    return this.refreshTimeS.get(pageKey(page)) ?? 0;
  }

  setRefreshTimeByType(page: ShopType, time: number): void {
    this.refreshTimeS.set(pageKey(page), time);
  }

  getShowDataByType(page: ShopType): readonly string[] {
    return this.shopShowData.get(pageKey(page)) ?? [];
  }

  setShowDataByType(page: ShopType, goods: readonly string[]): void {
    this.setShowDataByKey(pageKey(page), goods);
  }

  setShowDataByKey(key: string, goods: readonly string[]): void {
    // The copy keeps later changes to the caller's array out of the saved data.
    this.shopShowData.set(key, [...goods]);
  }

  /** Saves which goods a shop shows. All rows must belong to the same shop. */
  saveShowDataByModels(rows: readonly { readonly id: string; readonly type: ShopType }[]): void {
    // The key comes from the last row. Without rows it is `t_`, so the empty list goes there and
    // the lists under other keys stay as they were.
    this.setShowDataByKey(
      pageKey(rows.at(-1)?.type ?? ''),
      rows.map((row) => goodsKey(row.id)),
    );
  }

  /**
   * Returns the part after the first underscore: `g_205` gives `205`. A key without an underscore
   * gives `1`.
   */
  keyToId(key: string): string {
    return key.split('_')[1] ?? '1';
  }

  addBuyId(id: string): void {
    this.hotSaleId.push(id);
  }

  getIsBuydById(id: string): boolean {
    return this.hotSaleId.includes(id);
  }

  addGiftBoxById(id: string, triggerTime: number): void {
    this.giftBoxs = withOffer(this.giftBoxs, { id, triggerTime });
  }

  /**
   * Removes the offer first, because `addGiftBoxById` ignores an id that is already listed and
   * would keep the old time. The renewed offer moves to the end of the list.
   */
  setGiftBoxById(id: string, triggerTime: number): void {
    this.removeGiftBoxById(id);
    this.addGiftBoxById(id, triggerTime);
  }

  removeGiftBoxById(id: string): void {
    this.giftBoxs = this.giftBoxs.filter((offer) => offer.id !== id);
  }

  /**
   * This list is independent of `giftBoxs`, so moving an offer here also takes a call to
   * `removeGiftBoxById`.
   */
  addTriggeredGifts(id: string, triggerTime: number): void {
    this.mTriggeredGifts = withOffer(this.mTriggeredGifts, { id, triggerTime });
  }

  removeTriggeredGifts(id: string): void {
    this.mTriggeredGifts = this.mTriggeredGifts.filter((offer) => offer.id !== id);
  }

  getHasTriggeredGifs(id: string): boolean {
    return this.mTriggeredGifts.some((offer) => offer.id === id);
  }

  /**
   * Writes negative counters and trigger times as 0, so a counter of -1 is 0 after the next load.
   */
  serialization(): pb.UserShopData {
    return create(pb.UserShopDataSchema, {
      refreshTimeS: toTimeMaps(this.refreshTimeS),
      buyTimeS: toTimeMaps(this.buyTimes),
      cdTimeS: toTimeMaps(this.cdTimeS),
      goodsBuyData: [...this.goodsBuyData].map(([id, count]) => ({ id, buyNumber: Math.max(count, 0) })),
      shopShowData: [...this.shopShowData].map(([type, goods]) => ({ type, goods: goods.map((id) => ({ id })) })),
      hotSaleId: this.hotSaleId.map((id) => ({ id })),
      giftBoxIds: this.giftBoxs.map(toGiftItem),
      triggeredGifts: this.mTriggeredGifts.map(toGiftItem),
      isPaid: this.isPaid,
      growthFund: this.growthFund,
      lifelongLevelFund: this.lifelongLevelFund,
      shortVideoGift: this.shortVideoGift,
      hotSaleData: this.hotSaleData,
    });
  }

  deserialization(message: pb.UserShopData | undefined): this {
    // Without saved data, all fields keep their present values.
    if (!message) return this;
    readTimes(this.refreshTimeS, message.refreshTimeS);
    readTimes(this.buyTimes, message.buyTimeS);
    readTimes(this.cdTimeS, message.cdTimeS);
    for (const { id = '', buyNumber = 0 } of message.goodsBuyData) this.goodsBuyData.set(id, buyNumber);
    for (const { type = '', goods } of message.shopShowData) {
      // The set drops repeated ids and keeps the first position of each: a, b, a becomes a, b.
      this.shopShowData.set(type, [...new Set(goods.map(({ id = '' }) => id))]);
    }
    this.hotSaleId = [...new Set(message.hotSaleId.map(({ id = '' }) => id))];
    // Starts from the present list, so an offer in memory wins over a saved one with the same id.
    this.giftBoxs = message.giftBoxIds.map(offer).reduce(withOffer, this.giftBoxs);
    this.mTriggeredGifts = message.triggeredGifts.map(offer).reduce(withOffer, this.mTriggeredGifts);
    this.isPaid = message.isPaid ?? false;
    this.growthFund = message.growthFund ?? create(pb.GrowthFundSchema);
    this.lifelongLevelFund = message.lifelongLevelFund ?? create(pb.LifelongLevelFundSchema);
    this.shortVideoGift = message.shortVideoGift ?? create(pb.ShortVideoGiftSchema);
    this.hotSaleData = message.hotSaleData ?? create(pb.HotSaleDataSchema);
    return this;
  }
}

/**
 * Only a missing entry gets `initial`. A stored 0 is kept, so a counter that has reached 0 does
 * not jump back.
 */
function readOrSet(map: Map<string, number>, key: string, initial: number): number {
  const value = map.get(key) ?? initial;
  map.set(key, value);
  return value;
}

/**
 * Never changes the given array, so a list that a getter returned earlier stays as it was. For a
 * known id the first trigger time wins.
 */
function withOffer(offers: GiftBoxOffer[], offer: GiftBoxOffer): GiftBoxOffer[] {
  return offers.some(({ id }) => id === offer.id) ? offers : [...offers, offer];
}

const toTimeMaps = (times: ReadonlyMap<string, number>) => [...times].map(([id, time]) => ({ id, time }));

/**
 * If a key occurs twice in the save, the last time wins.
 */
function readTimes(times: Map<string, number>, stored: readonly pb.TimeMap[]): void {
  for (const { id = '', time = 0 } of stored) times.set(id, time);
}

const toGiftItem = ({ id, triggerTime }: GiftBoxOffer) => ({ id, triggerTime: Math.max(triggerTime, 0) });

const offer = ({ id = '', triggerTime = 0 }: pb.GiftItem): GiftBoxOffer => ({ id, triggerTime });
