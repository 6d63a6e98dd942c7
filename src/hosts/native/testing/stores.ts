/*
 * Simulates the stores behind the native apps, so that tests can log in, pay and watch ads without
 * a device. Each entry of `STORES` turns a `StoreBehaviour` into answers for an `AppDouble`, and
 * `storeDouble` builds the app from them. Most answers are functions that read the behaviour when
 * the game calls them, so a test can change the same object between calls. Payments go through
 * `showPaymentWindow`, and Apple's double also writes its open purchases back into the behaviour.
 */
import type { ANDROID_STORES } from '../androidStores';
import type { DnBridge } from '../DnBridge';
import { type Answer, AppDouble } from './AppDouble';

/** Steps of a payment. A test may call each of them late, twice or never. */
export interface PaymentWindow {
  /**
   * Pays the order. The store then reports it to the game server. Apple's store keeps a receipt for the game instead.
   */
  pay(): void;
  /**
   * Sends the store's answer to the game. `errCode` is WeChat's code for a failure. By default, the player has cancelled.
   */
  answer(isPaid: boolean, errCode?: number): void;
  /** The order that `pay` pays. Only set if it can be an earlier one, which the store continues. */
  readonly orderId?: string | undefined;
}

/** What the player and the store do in a test. */
export interface StoreBehaviour {
  /**
   * Only 'cancelled' and 'silent' are checked, so the login succeeds if this is missing.
   */
  login?: 'in' | 'cancelled' | 'silent';
  /** The player's id at the store. On iOS, it is the player's code from WeChat. */
  player?: string;
  /**
   * Only `false` forbids playing; a missing value allows it. The doubles `nb` and `DN` do not read
   * this.
   */
  mayPlay?: boolean;
  /**
   * 'broken off' still reports the end of the video, but no reward. A missing value counts as
   * watched.
   */
  video?: 'watched' | 'broken off' | 'silent';
  /**
   * Read only by Apple's double, when the game checks the pay limit.
   */
  maySpend?: boolean;
  pay?: 'paid' | 'cancelled' | 'silent';
  /** If set, the test controls the payment window step by step, and `pay` has no effect. */
  onPayWindow?(window: PaymentWindow): void;
  /** Called when the store tells the game server that an order was paid. Apple's store does not do that. */
  onPaid?(orderId: string): void;
  /** Called when the game closes itself. */
  onExit?(): void;
  /** Purchases at Apple that the game has not confirmed yet. */
  unconfirmedPurchases?: readonly ApplePurchase[];
}

/**
 * Purchases are told apart by object identity, not by `pid`, because a player can buy the same
 * product twice.
 */
interface ApplePurchase {
  readonly pid: unknown;
  /** True if the App Store has told the game of this purchase. */
  isReported: boolean;
}

export interface StoreDouble {
  readonly app: AppDouble;
  readonly dn?: DnBridge;
}

type Calls = Readonly<Record<string, Answer>>;
/**
 * A missing `os` means Android. `dn` receives the app, because the bridge records its calls there.
 */
type Store = (behaviour: StoreBehaviour) => {
  readonly os?: 'iOS';
  readonly calls: Calls;
  readonly dn?: (app: AppDouble) => DnBridge;
};

/** Sends the result of a login as an event, or nothing if the login is 'silent'. */
const sendLoginResult =
  (behaviour: StoreBehaviour, event: string, player: string | object, failure: string | object): Answer =>
  (app) => {
    if (behaviour.login !== 'silent') app.sendEvent(event, behaviour.login === 'cancelled' ? failure : player);
  };

const sendVideoEvents =
  (behaviour: StoreBehaviour, events: readonly [start: string, reward: string, end: string]): Answer =>
  (app) => {
    if (behaviour.video === 'silent') return;
    // The order of the three names matters: start, reward, end. By default each event gets its own
    // timer with the same delay, so the game hears them in this order.
    const [start, reward, end] = events;
    app.sendEvent(start);
    if (behaviour.video !== 'broken off') app.sendEvent(reward, 1);
    app.sendEvent(end);
  };

/**
 * Simulates the player in the payment window. If `behaviour.onPayWindow` is missing, `behaviour.pay` decides what
 * happens.
 */
export function showPaymentWindow(behaviour: StoreBehaviour, pay: () => void, answer: (paid: boolean) => void): void {
  // The test gets the bare steps and may run them in any order, so nothing may happen here on its
  // own.
  if (behaviour.onPayWindow) {
    behaviour.onPayWindow({ pay, answer });
    return;
  }
  if (behaviour.pay === 'silent') return;
  const isPaid = behaviour.pay !== 'cancelled';
  // Pays before answering, so that the server or Apple's list already knows the payment when the
  // game hears of it.
  if (isPaid) pay();
  answer(isPaid);
}

/**
 * Converts the value to text, so an `orderId` of 7 gives "7", and a missing one gives "undefined"
 * instead of an error.
 */
const textIn = (json: unknown, name: string): string => String(JSON.parse(String(json))[name]);

const TOBID = ['TOBID_START_PLAY_REWARD_AD', 'TOBID_WATCH_REWARD_AD_FINISH', 'TOBID_WATCH_REWARD_AD_CLOSE'] as const;
const MPG = ['MPG_START_PLAY_REWARD_AD', 'MPG_WATCH_REWARD_AD_FINISH', 'MPG_WATCH_REWARD_AD_CLOSE'] as const;

const toBid = (behaviour: StoreBehaviour): Calls => ({
  setTobidParameter: undefined,
  loadRewardAd: (app) => app.sendEvent('TOBID_REWARD_AD_LOAD_RESULT', 1),
  showRewardAd: sendVideoEvents(behaviour, TOBID),
});

/**
 * `channel` is all that differs between `taptap` and `hykb`. After a payment, the event
 * NativeQueryOrder is the same whether the player has paid or cancelled; only `onPaid` shows the
 * difference. The player's id is read when the double is created, so a later change to it has no
 * effect.
 */
const mqaw =
  (channel: string): Store =>
  (behaviour) => ({
    calls: {
      ...toBid(behaviour),
      'Utils.isTapTap': channel,
      'sdk/MqawSdkUtil.login': sendLoginResult(
        behaviour,
        'loginCall',
        { userId: behaviour.player ?? 'm1', userName: 'Mia', token: 'mt' },
        'closed',
      ),
      'sdk/MqawSdkUtil.channelID': '77',
      'sdk/MqawSdkUtil.setGameRoleInfo': undefined,
      'sdk/MqawSdkUtil.exit': () => behaviour.onExit?.(),
      'sdk/MqawSdkUtil.payReport': (app, order) =>
        showPaymentWindow(
          behaviour,
          () => behaviour.onPaid?.(textIn(order, 'orderId')),
          () => app.sendEvent('NativeQueryOrder'),
        ),
      'sdk/MqawSdkUtil.realName': (app) => app.sendEvent('TAP_TAP_ANTI_CHECK', behaviour.mayPlay === false ? 0 : 1),
      'sdk/HykbHelper.setUserId': (app) => app.sendEvent('TAP_TAP_ANTI_CHECK', behaviour.mayPlay === false ? 0 : 1),
      'NativeUtils.exit': () => behaviour.onExit?.(),
      'Utils.getPrivacyUrl': 'https://app/privacy',
      'Utils.getUserUrl': '',
    },
  });

const quick =
  (channel: string): Store =>
  (behaviour) => ({
    calls: {
      ...toBid(behaviour),
      shwoVideoAd: sendVideoEvents(behaviour, MPG),
      'Utils.isTapTap': channel,
      setParameter: undefined,
      setGameRoleInfo: undefined,
      // In PAY_CALL, 0 means paid and 1 not paid, the reverse of NB_PAY_RESULT.
      pay: (app, order) =>
        showPaymentWindow(
          behaviour,
          () => behaviour.onPaid?.(textIn(order, 'orderId')),
          (paid) => app.sendEvent('PAY_CALL', paid ? 0 : 1),
        ),
      // Does not use `sendLoginResult`, because a successful login sends a second event, which
      // says whether the player may play.
      onLogin: (app) => {
        if (behaviour.login === 'silent') return;
        if (behaviour.login === 'cancelled') {
          app.sendEvent('loginCall', { success: false, code: -1 });
          return;
        }
        app.sendEvent('loginCall', {
          success: true,
          userId: behaviour.player ?? 'q1',
          token: 'qt',
          name: 'Quinn',
          channelCode: 12,
        });
        app.sendEvent('realNameCall', { realName: true, resumeGame: behaviour.mayPlay !== false });
      },
      'NativeUtils.exit': () => behaviour.onExit?.(),
    },
  });

/** Test doubles of the stores of native apps, by name. */
export const STORES = {
  taptap: mqaw('taptap'),
  hykb: mqaw('hykb'),
  mpg233: quick('mpg233'),
  none: quick(''),
  nb: (behaviour) => ({
    calls: {
      ...toBid(behaviour),
      'Utils.isTapTap': 'nb',
      'nb/NBActivity.init': true,
      'nb/NBMainActivity.login': sendLoginResult(
        behaviour,
        'NB_LOGIN_RESULT',
        { result: 1, uid: behaviour.player ?? 'n1', token: 'nt' },
        { result: 0 },
      ),
      'nb/NBActivity.exit': () => behaviour.onExit?.(),
      'nb/NBActivity.pay': (app, order) => {
        // Read before the window opens, so that late steps of the test still concern this order.
        // The game writes `order_id`, but the answer says `orderId`.
        const orderId = textIn(order, 'order_id');
        showPaymentWindow(
          behaviour,
          () => behaviour.onPaid?.(orderId),
          (paid) => app.sendEvent('NB_PAY_RESULT', { result: paid ? 1 : 0, orderId }),
        );
      },
      'nb/NBActivity.agreementUrls': JSON.stringify({ user: 'https://nb/user', privacy: 'https://nb/privacy' }),
    },
  }),
  // Apart from two calls, this store talks to the game through the `dn` bridge, with callbacks
  // instead of events.
  DN: (behaviour) => ({
    calls: { 'Utils.isTapTap': 'DN', 'TA/TAAnalytics.trackEvent': undefined },
    dn: (app) => ({
      Social: {
        getLoginType: () => 10,
        login(_type, done) {
          const isIn = behaviour.login !== 'cancelled';
          // Goes through `deliver` with an unused text, so that the callback is as late as an
          // event, and a test that replaces `deliver` controls it too.
          if (behaviour.login !== 'silent') app.deliver('', () => done(isIn));
        },
        getUserInfo: (_type, done) =>
          done(true, JSON.stringify({ openid: behaviour.player ?? 'd1', nickname: 'Dan', token: 'dt' })),
      },
      Ad: {
        isAdReady: (place) => place === 'SignIn',
        openAd: (_place, done) => void (behaviour.video === 'silent' || done(behaviour.video !== 'broken off')),
      },
      Pay: {
        isSupportExit: () => true,
        openExitGame() {
          // Bridge calls bypass `callStatic`, so they must be recorded by hand for `app.calls` to
          // find them.
          app.recordCall('Pay.openExitGame');
          behaviour.onExit?.();
        },
        orderPay6: (_flag, order, done) => {
          // The order id is the third part of `custom`: "a|b|o7" gives "o7". With fewer parts it
          // is an empty text.
          const [, , orderId = ''] = textIn(JSON.stringify(order), 'custom').split('|');
          showPaymentWindow(
            behaviour,
            () => behaviour.onPaid?.(orderId),
            (paid) => done(paid ? 1 : 2),
          );
        },
      },
      Tj: {
        finishLevel: (level, score) => app.recordCall('Tj.finishLevel', level, score),
        tJCustomEventHashMap: (name, json) => app.recordCall('Tj.tJCustomEventHashMap', name, json),
      },
      Core: {
        getConfigValue: (key) => (key === 'Email' ? 'help@dn' : ''),
        openPrivacyPolicy: () => app.recordCall('Core.openPrivacyPolicy'),
        openUserAgreement: () => app.recordCall('Core.openUserAgreement'),
      },
    }),
  }),
  // Paying does not call `onPaid` here. The purchase stays in `unconfirmedPurchases` until the
  // game consumes it.
  apple: (behaviour) => ({
    os: 'iOS',
    calls: {
      'ToBidHelper.loadRewardAdWithPlacementId:userId:': (app) => app.sendEvent('TOBID_REWARD_AD_LOAD_RESULT', 1),
      'ToBidHelper.isRewardAdReadyWithPlacementId:userId:': true,
      'ToBidHelper.showRewardAdWithPlacementId:': sendVideoEvents(behaviour, TOBID),
      'WXLogin.initWX:link:': undefined,
      'WXLogin.isWechatInstalled': true,
      'WXLogin.startAuthRequest': sendLoginResult(
        behaviour,
        'WECHAT_LOGIN_RESULT',
        { result: 0, code: behaviour.player ?? 'w1' },
        { result: -2 },
      ),
      'AppleLogin.isAvailable': true,
      'AppleLogin.login': sendLoginResult(behaviour, 'APPLE_LOGIN_RESULT', '1', '0'),
      'TapTapHelper.setUserId:': (app) => app.sendEvent('TAP_TAP_ANTI_CHECK', behaviour.mayPlay === false ? 0 : 1),
      'TapTapHelper.checkPayLimit:': (app) =>
        app.sendEvent('TAP_TAP_PAY_LIMIT_CHECK', behaviour.maySpend === false ? 0 : 1),
      'TapTapHelper.submitPayAmount:': undefined,
      'ApplePay.buyWithPid:': (app, pid) => {
        // The random number gives each purchase its own receipt, even for the same product.
        const purchase = { result: true, pid, receipt: `paid with play money ${Math.random()}`, isReported: false };
        showPaymentWindow(
          behaviour,
          () => {
            // Takes this purchase out before adding it, so that a test which pays twice does not
            // list it twice.
            const others = behaviour.unconfirmedPurchases?.filter((other) => other !== purchase) ?? [];
            behaviour.unconfirmedPurchases = [...others, purchase];
          },
          (paid) => {
            // Changes the object that is also in the list. If the game was not told of a payment,
            // the purchase cannot be consumed until `readyToHandleReceipt` reports it.
            purchase.isReported = paid;
            app.sendEvent('APPLE_PAY_RESULT', paid ? purchase : {});
          },
        );
        return true;
      },
      'ApplePay.readyToHandleReceipt': (app) => {
        for (const purchase of behaviour.unconfirmedPurchases ?? []) {
          purchase.isReported = true;
          app.sendEvent('APPLE_PAY_RESULT', purchase);
        }
      },
      'ApplePay.cosumeTransactionWithPid:': (_app, product) => {
        const purchases = behaviour.unconfirmedPurchases ?? [];
        // Consumes one purchase per call, the oldest reported one. After two reported purchases of
        // a product, the second stays in the list. Without a match, nothing is removed.
        const confirmed = purchases.find(({ pid, isReported }) => isReported && pid === product);
        behaviour.unconfirmedPurchases = purchases.filter((purchase) => purchase !== confirmed);
      },
      'TAAnalytics.track:parameters:': undefined,
      'GravityAnalytics.payWithPrice:unit:orderId:': undefined,
      'NativeUtils.requestIDFA': undefined,
      'NativeUtils.setClipboard:': undefined,
      'NativeUtils.exit': () => behaviour.onExit?.(),
    },
  }),
} satisfies Record<keyof typeof ANDROID_STORES | 'none' | 'apple', Store>;

export type StoreName = keyof typeof STORES;
export const STORE_NAMES = Object.keys(STORES) as StoreName[];

export function storeDouble(name: StoreName, behaviour: StoreBehaviour = {}): StoreDouble {
  // The cast is needed because `satisfies` keeps the exact type of each entry, and most of them
  // have no `os` or `dn`.
  const { os = 'Android', calls, dn } = (STORES[name] as Store)(behaviour);
  const app = new AppDouble(os, calls);
  return dn ? { app, dn: dn(app) } : { app };
}
