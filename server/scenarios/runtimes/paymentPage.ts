import { vi } from 'vitest';
import type { Purchase } from '#common/pay/buy';
import type { WallClock } from '#engine/Host';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { ManualClock, MemoryStore } from '#hosts/headless/HeadlessHost';
import type { SocketRequest } from '#net/SocketRequest';
import { decode, encode, make } from '#schema/codec';
import { idOfMessage, schemaOf } from '#schema/messages';
import { type EnMid, NsMessageSchema, type NsUserData, type RewardItem } from '#schema/pb';
import { Refusal } from '../../Refusal';
import type { GameRuntime } from '../GamePage';
import type { PaymentServer } from './PaymentServer';

/** Code of a request whose response was lost. */
const NO_RESPONSE = 10001;
/** The game saves about once a second. */
const FRAMES_PER_OPERATION = 10;

/** What happens to a request and its response. */
export interface Delivery {
  /** Time from the request to the response. */
  readonly seconds: number;
  readonly isRequestLost?: boolean;
  readonly isResponseLost?: boolean;
}

interface PageOptions {
  readonly server: PaymentServer;
  readonly store: MemoryStore;
  /** Clock of the world. It continues when the page is closed. */
  readonly clock: ManualClock;
  readonly machine: GameRuntime;
  /** Controllers of windows, by name. */
  readonly windows?: Readonly<Record<string, object>>;
  /** Called for each request to the game server. */
  readonly sendMessage: () => Delivery;
  /** Called when the game asks the player something. `question` is a text key. Returns true for "yes". */
  readonly answerPrompt: (question: string) => boolean;
}

export type PaymentPage = Awaited<ReturnType<typeof openPaymentPage>>;

/**
 * Opens the game on a phone, with its real code for payments, delivery and the save. There is no screen, and time passes
 * only in `frame`.
 */
export async function openPaymentPage(options: PageOptions) {
  const { server, store, clock: world, machine, windows, sendMessage, answerPrompt } = options;
  let isClosed = false;
  const clock: WallClock = {
    now: () => world.now(),
    after: (milliseconds, run) => world.after(milliseconds, () => void (isClosed || run())),
  };
  const seconds = () => Math.floor(world.now() / 1000);
  vi.resetModules();
  const { connectPorts } = await import('#framework/host/ports');
  connectPorts({ store, clock, log: () => {}, runtime: machine.runtime });
  await machine.prepare();

  const { lifecycle } = await import('#engine/lifecycle');
  const { RunLoop } = await import('#framework/async/RunLoop');
  const { Entry } = await import('#framework/Entry');
  const { EventManager } = await import('#framework/hooks/EventManager');
  const { TickManager } = await import('#framework/time/TickManager');
  const { nameOf } = await import('#framework/classes/registry');
  const { NetworkManager } = await import('#net/NetworkManager');
  const { NetworkResponse } = await import('#net/NetworkResponse');
  const { SocketConfig } = await import('#net/SocketConfig');
  const { SocketRequest } = await import('#net/SocketRequest');
  const { SocketResponse } = await import('#net/SocketResponse');
  const { PlayerManager } = await import('#data/PlayerManager');
  const { activityRecord } = await import('#data/parts/UserActivityDataModel');
  const { SkyData } = await import('#events/skyrace/SkyData');
  const { fillSaveTables } = await import('#data/testing/testTables');
  const { SDKManager } = await import('#platform/SDKManager');
  const { WorkManager } = await import('#platform/WorkManager');
  const { DeliveryController } = await import('#store/delivery/DeliveryController');
  const { buy } = await import('#common/pay/buy');
  const { AppRouter } = await import('#social/launch/AppRouter');

  const respond = (id: EnMid, message: object | undefined) => {
    try {
      const parts = server.answer(id, message, seconds());
      return parts.map((part) => ({ mid: idOfMessage(part), body: encode(schemaOf(part), part) }));
    } catch (error) {
      if (error instanceof Refusal) return [{ mid: id, errCode: error.code, errMsg: error.message }];
      throw error;
    }
  };
  const send = (request: SocketRequest) =>
    new Promise<InstanceType<typeof SocketResponse>>((resolve, reject) => {
      request.beforeSending?.();
      const { cmd, rawData } = request;
      const message = rawData && decode(schemaOf(rawData), encode(schemaOf(rawData), rawData));
      const delivery = sendMessage();
      request.scheduleTimeout(() => reject({ code: NO_RESPONSE, error: 'request timeout' }));
      if (delivery.isRequestLost) return;
      world.after(500 * delivery.seconds, () => {
        const bodies = respond(cmd, message);
        if (delivery.isResponseLost) return;
        clock.after(500 * delivery.seconds, () => {
          request.cancelTimeout();
          const reply = decode(NsMessageSchema, encode(NsMessageSchema, make(NsMessageSchema, { bodies })));
          const response = SocketResponse.from(NetworkResponse.parseMessage(cmd, reply, true));
          request.response = response;
          if (response.isSuccess) resolve(response);
          else reject({ code: response.code, error: response.serverMessage });
        });
      });
    });

  const controllers: Readonly<Record<string, object>> = {
    CommonViewController: {
      showTip: (text: string, yes?: () => void, no?: () => void) =>
        clock.after(1000, () => (answerPrompt(text) ? yes : no)?.()),
    },
    ...windows,
  };
  // Not with `vi.spyOn`, which would keep the modules of all pages in memory.
  Object.assign(Entry, {
    getController: (wanted: string | (new () => object)) =>
      controllers[typeof wanted === 'string' ? wanted : (nameOf(wanted) ?? '')],
  });
  fillSaveTables();
  activityRecord('skyData', () => new SkyData());
  NetworkManager.setupDefaultBaseURL('');
  NetworkManager.session.socketProxy = true;
  NetworkManager.session.room = {
    config: new SocketConfig(),
    createRequest: (cmd, message) => SocketRequest.create(cmd, message),
    send,
  };
  NetworkManager.registerInterpolators();
  TickManager.syncTimestamp(seconds());
  new WorkManager().initSDK();
  PlayerManager.userDataState = { player: { userInfo: { uid: 'u', token: 't' } } };
  PlayerManager.latestUserData = server.save as NsUserData;
  const entry = new Entry();
  entry.addManager(EventManager);
  const save = entry.addManager(PlayerManager);
  SDKManager.Pay.serverPayFlag = true;
  new DeliveryController().onGameStart();
  AppRouter.warmUp();
  SDKManager.Pay.warmUp();
  void SDKManager.Pay.orders.check();

  let frameCount = 0;
  return {
    /** Buys goods, as the button with their price does. */
    buy: (goods: Omit<Purchase, 'name'>) => buy({ ...goods, name: goods.id }),
    /** Starts or ends a wish of the balloon race. */
    setWish: (bundle: string, rewards: RewardItem[]) =>
      Object.assign(save.userData.activityData.skyData ?? {}, { wishPropId: bundle, rewards }),
    /** Changes the number of diamonds in the piggy bank. */
    setSavings: (value: number) => Object.assign(save.userData.activityData.bankData, { value }),
    amount: (type: ResourceType) => save.userResData.getResourceByType(type),
    /** The game looks for paid orders each time the player opens a board. */
    openBoard: () => void SDKManager.Pay.orders.check(),
    uploadProgress(): void {
      save.userResData.addResource(ResourceType.Coin, 1);
      PlayerManager.forceSync();
    },
    frame(duration: number): void {
      TickManager.syncTimestamp(seconds());
      lifecycle.scheduler.step(duration, () => {});
      if (++frameCount % FRAMES_PER_OPERATION === 0) RunLoop.serialQueue.dequeue()?.start();
    },
    /** If `hasTime` is false, the game ends without saving. */
    close(hasTime: boolean): void {
      if (hasTime) save.onAppEnterBackground();
      isClosed = true;
    },
  };
}
