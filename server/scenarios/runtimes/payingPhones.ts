import type { Publisher } from '#hosts/mini/douyin/Publisher';
import type { OrderNotice } from '#hosts/mini/douyin/PublisherPayments';
import type { MiniGame } from '#hosts/mini/MiniGame';
import type { QuickGame } from '#hosts/mini/QuickGame';
import {
  type PaymentWindow,
  STORE_NAMES,
  type StoreBehaviour,
  type StoreName,
  storeDouble,
} from '#hosts/native/testing/stores';
import type { LaunchOptions } from '#platform/LaunchOptions';
import type { PurchaseLinkInfo } from '#store/pay/IosPurchaseViewController';
import type { GameRuntime } from '../GamePage';
import { type MiniGameName, miniGame, nativeApp } from './machines';
import { miniStores } from './miniStores';

/** What happens outside of the game when a player pays. */
export interface PaymentWorld {
  /** Called when the store reports a paid order to the game server. */
  payOrder(orderId: string): void;
  /** Called when WeChat reports a payment to the game server. 100 fen are one yuan. */
  topUp(fen: number, paymentId: string): void;
  /** Creates an order, as WeChat's customer service does in a chat. Returns its id. */
  createOrder(pid: string, pointType: number): string | Promise<string>;
  /** Called when the player can pay. */
  show(window: PaymentWindow): void;
  /** Called when the player returns to the game from a browser, if only the game notices it. */
  onReturn(): void;
}

/** What a phone runs after a start of the game. */
export interface RunningPhone {
  readonly machine: GameRuntime;
  /** Controllers of the game's own windows, by name. */
  readonly windows?: Readonly<Record<string, object>>;
}

/** Buys a phone with one store. Each call of the returned function starts the game. The store remembers the purchases. */
export type Phone = (world: PaymentWorld) => () => RunningPhone;

const IPHONE = { windowWidth: 375, windowHeight: 667, platform: 'ios' };

const miniPhone =
  (name: MiniGameName): Phone =>
  (world) => {
    const { calls, publisher } = miniStores(world);
    return () => ({ machine: miniGame(name, { calls, publisher }) });
  };

/** An iPhone on which the player gets a link, and pays in a browser. */
const browserPhone =
  (name: 'qq' | 'douyin'): Phone =>
  (world) =>
  () => {
    let hearNotice: (notice: OrderNotice) => void = () => {};
    const publisher: Publisher = {
      dynamicConfig: async () => ({ iOSPayFilter: true }),
      pay: async ({ orderId }) => ({ channelType: 'wxnative', codeUrl: `play-money:${orderId}` }),
      onOrderNotifySuccess: (hear) => {
        hearNotice = hear;
      },
    };
    const showView = ({ payUrl, onCopy }: PurchaseLinkInfo) => {
      onCopy();
      const orderId = payUrl.replace('play-money:', '');
      world.show({
        pay: () => world.payOrder(orderId),
        answer(paid) {
          if (name === 'qq') world.onReturn();
          else if (paid) hearNotice({ orderId, paid, notified: true });
        },
      });
    };
    const machine = miniGame(name, { calls: { getSystemInfoSync: () => IPHONE }, publisher });
    return { machine, windows: { IosPurchaseViewController: { showView } } };
  };

/** An iPhone on which the player buys from WeChat's customer service in a chat. */
const chatPhone: Phone = (world) => () => {
  const returns: ((options: LaunchOptions) => void)[] = [];
  const calls: MiniGame & QuickGame = {
    getSystemInfoSync: () => IPHONE,
    onShow: (hear) => void returns.push(hear),
    async openCustomerServiceConversation({ sessionFrom }) {
      const { pid, type } = JSON.parse(String(sessionFrom).replace('store-buy:', ''));
      const orderId = await world.createOrder(pid, Number(type));
      const answer = () => {
        for (const hear of returns) hear({});
      };
      world.show({ pay: () => world.payOrder(orderId), answer });
    },
  };
  const PayViewController = { showViewWithCallback: async (agree: () => void) => agree() };
  return { machine: miniGame('wechat', { calls }), windows: { PayViewController } };
};

const appPhone =
  (name: StoreName): Phone =>
  (world) => {
    const behaviour: StoreBehaviour = {
      onPayWindow: (window) => world.show(window),
      onPaid: (orderId) => world.payOrder(orderId),
    };
    return () => {
      const { app, dn } = storeDouble(name, behaviour);
      // Without real time, because the test sets the clock by hand.
      app.deliver = (text, hear) => void Promise.resolve().then(() => hear(text));
      const machine = nativeApp(app, async () => {
        const { nativeHost } = await import('#hosts/native/NativeBridge');
        if (dn) nativeHost.dn = dn;
        const { ServerConfigManager } = await import('#net/ServerConfigManager');
        ServerConfigManager.configData = { enableIosReview: false } as never;
        await import('#hosts/native/everything');
      });
      return { machine };
    };
  };

/** Phones with mini games and quick games, by name. */
export const MINI_PHONES: Readonly<Record<string, Phone>> = {
  wechat: miniPhone('wechat'),
  qq: miniPhone('qq'),
  douyin: miniPhone('douyin'),
  huawei: miniPhone('huawei'),
  vivo: miniPhone('vivo'),
  oppo: miniPhone('oppo'),
  'wechat on an iPhone': chatPhone,
  'qq on an iPhone': browserPhone('qq'),
  'douyin on an iPhone': browserPhone('douyin'),
};

/** All phones and stores on which the game sells, by name. */
export const PAYING_PHONES: Readonly<Record<string, Phone>> = {
  ...MINI_PHONES,
  ...Object.fromEntries(STORE_NAMES.map((name) => [`${name} app`, appPhone(name)])),
};

/** These stores give the game a receipt, and only the game sends it to the server. */
export const WITH_RECEIPT: readonly string[] = ['huawei', 'apple app'];

/** In these stores, the player pays on a web page or in a chat, so the game never learns whether they have paid. */
export const WITHOUT_ANSWER: readonly string[] = [
  'wechat on an iPhone',
  'qq on an iPhone',
  'douyin on an iPhone',
  'taptap app',
  'hykb app',
];

/**
 * In these stores, the test sends no late answers: WeChat covers the game until it answers, and the answers of the other
 * stores name no order.
 */
export const WITHOUT_LATE_ANSWER: readonly string[] = [
  ...WITHOUT_ANSWER,
  'wechat',
  'mpg233 app',
  'none app',
  'apple app',
];
