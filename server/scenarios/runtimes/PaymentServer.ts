import { isMessage, type Message } from '@bufbuild/protobuf';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnActivityType,
  EnMid,
  type NcIapBuy,
  type NcUserSaveData,
  NsGameConfigSchema,
  NsIapBuySchema,
  NsIapNeedPaySchema,
  NsIapSearchBillOrderSchema,
  UserDataSchema,
} from '#schema/pb';
import { type Account, noRecords, type Order } from '../../accounts/Account';
import { GameTables } from '../../GameTables';
import { withCredit, withPayment } from '../../orders/payment';
import { Refusal } from '../../Refusal';
import { purchases } from '../../requests/purchases';
import type { Request } from '../../requests/Request';
import { receipts } from '../../requests/receipts';
import { applyUpload } from '../../save/applyUpload';
import { splitSave } from '../../save/saveParts';
import { servedSave } from '../../save/servedSave';
import { eventRun } from '../../testing/eventRun';

const UID = 'u';
const handlers = new Map([...purchases, ...receipts]);
const MINE = eventRun('1', EnActivityType.ACTIVITY_TYPE_GAME_STONE, 36_500);

/**
 * Sells with the handlers of the game server, but without files and connections, to one player. On WeChat, it does not know
 * for which goods the player has paid: the money is credit, and pays the next goods that the game requests.
 */
export class PaymentServer {
  /** True if the server refuses a request for goods after a payment, instead of asking for money. */
  refusesWithoutCredit = false;
  /** Seconds from a sale until the order is listed. */
  listingDelay = 0;
  /** True if the server adds the goods of all paid orders to the save at once. */
  deliversAll = false;
  /** False if the event is over whose tools the store sells. */
  isEventOpen = true;
  /** Unix time in seconds until which the server refuses to sell, because it is busy. */
  busyUntil = 0;
  /** Unix times in seconds from which on the orders are listed, by their ids. */
  private readonly listingTimes = new Map<string, number>();
  /** Ids of all orders that the server has listed. */
  readonly listedIds = new Set<string>();
  private now = 0;
  private config = make(NsGameConfigSchema);
  private readonly tables = new GameTables(undefined, () => this.config);
  private account: Account = {
    ...{ ...noRecords, uid: UID, token: 't', channelKey: '', created: 0, lastSeen: 0, claimed: [] },
    save: { version: 0, sign: '', parts: splitSave(make(UserDataSchema, { playerData: { userId: UID, level: 9 } })) },
  };

  /** In yuan. */
  get credit(): number {
    return this.account.credit.fen / 100;
  }

  get orders(): readonly Order[] {
    return this.account.orders;
  }

  get save() {
    return servedSave(this.account);
  }

  /** Called when the payment service reports a paid order. */
  pay(orderId: string): void {
    this.account = withPayment(this.account, orderId, { tables: this.tables, now: this.now });
  }

  /** Adds money that the player has paid to WeChat. */
  topUp(fen: number, paymentId: string): void {
    this.account = withCredit(this.account, fen, paymentId);
  }

  /** Changes the price of a pack. */
  setPrice(packId: string, yuan: number): void {
    const gifts = this.tables
      .rows('gifts')
      .map(({ id, props, price }) => ({ id, props, price: id === packId ? yuan : price }));
    this.config = make(NsGameConfigSchema, { gifts });
  }

  /** Returns the parts of the response. Throws a `Refusal` if the server refuses the request. */
  answer(id: EnMid, message: unknown, now: number): readonly Message[] {
    this.now = now;
    if (id === EnMid.MID_NC_USER_DATA) return [this.save];
    if (id === EnMid.MID_NC_USER_SAVE_DATA) {
      this.account = applyUpload(this.account, message as NcUserSaveData, now).account;
      return [];
    }
    if (id === EnMid.MID_NC_IAP_BUY && now < this.busyUntil) throw new Refusal(EnErrorCode.CODE_NET_BUSY, 'busy');
    const isList = id === EnMid.MID_NC_IAP_SEARCH_BILL_ORDER;
    const hidden = isList ? this.orders.filter(({ orderId }) => (this.listingTimes.get(orderId) ?? 0) > now) : [];
    const orders = this.orders.filter((order) => !hidden.includes(order));
    const result = handlers.get(id)?.(this.requestOf(message as Message, { ...this.account, orders }));
    if (!result) return [];
    const { parts, account } = result;
    for (const part of parts) {
      if (isMessage(part, NsIapSearchBillOrderSchema))
        for (const { orderId } of part.orders) this.listedIds.add(orderId);
    }
    if (this.refusesWithoutCredit && (message as NcIapBuy).afterPay && isMessage(parts[0], NsIapNeedPaySchema))
      throw new Refusal(EnErrorCode.CODE_FAIL, 'no money yet');
    if (!account) return parts;
    this.account = { ...account, orders: [...account.orders, ...hidden] };
    if (isMessage(parts[0], NsIapBuySchema)) this.listingTimes.set(parts[0].orderId, now + this.listingDelay);
    // The handler delivers one order with each list.
    return isList && this.deliversAll ? [...this.answer(id, message, now).slice(0, 1), this.save] : parts;
  }

  private requestOf(body: Message, account: Account): Request {
    const request = {
      account,
      body,
      tables: this.tables,
      random: () => 0,
      world: { clock: { now: () => this.now }, events: this.isEventOpen ? [MINE] : [], playMoney: true },
      players: { hasReceipt: () => false },
      rankings: { raffles: { withPackTickets: (bought: Account) => bought } },
    };
    // The handlers of purchases need nothing else.
    return request as unknown as Request;
  }
}
