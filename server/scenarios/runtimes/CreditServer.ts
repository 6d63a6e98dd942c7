import type { Message } from '@bufbuild/protobuf';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnMid,
  EnRewardType,
  type NcIapBuy,
  type NcIapFinishBuy,
  type NcUserSaveData,
  NsIapBuySchema,
  NsIapFinishBuySchema,
  NsIapNeedPaySchema,
  NsIapSearchBillOrderSchema,
  UserDataSchema,
} from '#schema/pb';
import { type Account, noRecords } from '../../accounts/Account';
import { Refusal } from '../../Refusal';
import { applyUpload } from '../../save/applyUpload';
import { splitSave } from '../../save/saveParts';
import { servedSave } from '../../save/servedSave';

interface Order {
  readonly orderId: string;
  readonly pointType: number;
  readonly pid: string;
  /** Unix time in seconds. */
  readonly soldAt: number;
  isFinished: boolean;
}

const DIAMOND = { type: EnRewardType.REWARD_TYPE_DIAMOND, itemId: '', amount: 80 };
const UID = 'u';

/**
 * The simplest game server that can sell on WeChat. It does not know for which goods a player has paid: the money is
 * credit, and pays the next goods that the game requests.
 */
export class CreditServer {
  /** In yuan. */
  credit = 0;
  readonly orders: Order[] = [];
  /** True if the server refuses a request for goods after a payment, instead of asking for money. */
  refusesWithoutCredit = false;
  /** Seconds from a sale until the order is listed. */
  listingDelay = 0;
  private orderCount = 0;
  private account: Account = {
    ...{ ...noRecords, uid: UID, token: 't', channelKey: '', created: 0, lastSeen: 0, claimed: [] },
    save: { version: 0, sign: '', parts: splitSave(make(UserDataSchema, { playerData: { userId: UID, level: 9 } })) },
  };

  /** `prices` are in yuan, by the id of the goods. */
  constructor(private readonly prices: Readonly<Record<string, number>>) {}

  /** Returns the parts of the response. Throws a `Refusal` if the server refuses the request. */
  answer(id: EnMid, message: unknown, now: number): readonly Message[] {
    switch (id) {
      case EnMid.MID_NC_USER_SAVE_DATA:
        this.account = applyUpload(this.account, message as NcUserSaveData, now).account;
        return [];
      case EnMid.MID_NC_USER_DATA:
        return [this.save];
      case EnMid.MID_NC_IAP_BUY:
        return [this.sell(message as NcIapBuy, now)];
      case EnMid.MID_NC_IAP_SEARCH_BILL_ORDER:
        return [make(NsIapSearchBillOrderSchema, { orders: this.openOrdersAt(now) })];
      case EnMid.MID_NC_IAP_FINISH_BUY:
        return [this.finish(message as NcIapFinishBuy)];
      default:
        return [];
    }
  }

  get save() {
    return servedSave(this.account);
  }

  private openOrdersAt(now: number) {
    return this.orders
      .filter(({ isFinished, soldAt }) => !isFinished && now - soldAt >= this.listingDelay)
      .map(({ orderId, pointType, pid }) => ({ orderId, pointType, pid, rewards: [DIAMOND], amount: 1 }));
  }

  private sell({ pid, pointType, afterPay }: NcIapBuy, now: number): Message {
    const price = this.prices[pid] ?? 0;
    if (this.credit < price) {
      if (afterPay && this.refusesWithoutCredit) throw new Refusal(EnErrorCode.CODE_FAIL, 'no money yet');
      return make(NsIapNeedPaySchema, { needBuy: 100 * price, offerId: 'credit' });
    }
    this.credit -= price;
    const orderId = `order ${++this.orderCount}`;
    this.orders.push({ orderId, pointType, pid, soldAt: now, isFinished: false });
    return make(NsIapBuySchema, { orderId, pid, pointType, amount: 100 * price });
  }

  private finish({ orderId }: NcIapFinishBuy): Message {
    const order = this.orders.find((each) => each.orderId === orderId);
    if (!order) throw new Refusal(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND, orderId);
    order.isFinished = true;
    return make(NsIapFinishBuySchema, { linkOrder: '' });
  }
}
