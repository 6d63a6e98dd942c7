/*
 * Runs the game's own payment, delivery and save code against a `CreditServer` in memory, with
 * time and connection in the hands of the test. A request of the game goes to `send`, which passes
 * it to the server after half of the delivery time, and the reply comes back through the page's
 * clock after the other half. The modules must be reset before they are imported, because much of
 * their state is static and each page needs its own. The server and the store come from the
 * caller, so they outlive a page, and a later page can continue from them.
 */
import { vi } from 'vitest';
import type { MemoryStore } from '#hosts/headless/HeadlessHost';
import type { MiniGame } from '#hosts/mini/MiniGame';
import type { QuickGame } from '#hosts/mini/QuickGame';
import type { SocketRequest } from '#net/SocketRequest';
import { decode, encode, make } from '#schema/codec';
import { idOfMessage, schemaOf } from '#schema/messages';
import { type EnMid, NsMessageSchema, type NsUserData } from '#schema/pb';
import { Refusal } from '../../Refusal';
import type { CreditServer } from './CreditServer';
import { miniGame } from './machines';

/** Code of a request whose response was lost. */
const NO_RESPONSE = 10001;

/** What happens to one request: the seconds until it reaches the server, and until the game gets the response. */
export interface Delivery {
  /**
   * Covers both ways: with 3 seconds, the request arrives after 1.5 seconds and the response 1.5
   * seconds later.
   */
  readonly seconds: number;
  /** True if the server does not get the request. */
  readonly isRequestLost?: boolean;
  /**
   * The server has then carried out the request, for example a sale, but the game only sees a
   * timeout.
   */
  readonly isResponseLost?: boolean;
}

interface PageOptions {
  readonly server: CreditServer;
  readonly store: MemoryStore;
  readonly calls: MiniGame & QuickGame;
  /** Runs a function later, also if the page is closed. */
  readonly after: (seconds: number, run: () => void) => () => void;
  /** Unix time in milliseconds. */
  readonly now: () => number;
  /**
   * Called once for each request, so one result decides about both ways.
   */
  readonly deliver: () => Delivery;
  /** Called when the game asks the player something. Returns the player's answer, or undefined for no answer. */
  readonly ask: () => boolean;
}

export type CreditPage = Awaited<ReturnType<typeof openCreditPage>>;

/**
 * Opens the game on WeChat, with its real code for payments, delivery and the save. There is no scene, and the test moves
 * the clock.
 */
export async function openCreditPage({ server, store, calls, after, now, deliver, ask }: PageOptions) {
  let isClosed = false;
  // Drops callbacks that become due after the page is closed. The check happens when the callback
  // runs, not when it is scheduled.
  const whileOpen = (run: () => void) => () => void (isClosed || run());
  vi.resetModules();
  const { connectPorts } = await import('#framework/host/ports');
  const app = miniGame('wechat', { calls });
  const clock = { now, after: (ms: number, run: () => void) => after(ms / 1000, whileOpen(run)) };
  // Prints only if PAY_LOG is set. Errors appear with their message and cause, other objects as an
  // empty string.
  const log = process.env.PAY_LOG
    ? (_level: unknown, ...words: unknown[]) =>
        console.log(
          '   ',
          ...words.map((w) =>
            w instanceof Error ? w.message + (w.cause ? ` <- ${w.cause}` : '') : typeof w === 'object' ? '' : String(w),
          ),
        )
    : () => {};
  connectPorts({ store, clock, log, runtime: app.runtime });
  await app.prepare();

  // These imports must follow `resetModules`. Imported at the top, the classes would be shared by
  // all pages, together with their static state.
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
  const { fillSaveTables } = await import('#data/testing/testTables');
  const { SDKManager } = await import('#platform/SDKManager');
  const { WorkManager } = await import('#platform/WorkManager');
  const { DeliveryController } = await import('#store/delivery/DeliveryController');
  const { buy } = await import('#common/pay/buy');

  const respond = (id: EnMid, message: object | undefined) => {
    try {
      const parts = server.answer(id, message, Math.floor(now() / 1000));
      // Each part carries the id of its own type, so a request to buy can be answered with a
      // demand for money. A refusal carries the id of the request.
      return parts.map((part) => ({ mid: idOfMessage(part), body: encode(schemaOf(part), part) }));
    } catch (error) {
      // `Refusal` is imported at the top, so it is the class that the server throws. Imported
      // after the reset, it would be a different class, and this check would fail.
      if (error instanceof Refusal) return [{ mid: id, errCode: error.code, errMsg: error.message }];
      throw error;
    }
  };
  const send = (request: SocketRequest) =>
    new Promise<InstanceType<typeof SocketResponse>>((resolve, reject) => {
      request.beforeSending?.();
      const { cmd, rawData } = request;
      // Encoding and decoding gives the server its own copy, as a real connection would. Later
      // changes by the game can't reach it.
      const message = rawData && decode(schemaOf(rawData), encode(schemaOf(rawData), rawData));
      const { seconds, isRequestLost, isResponseLost } = deliver();
      // Scheduled before anything can get lost, because a lost request or response ends only
      // through this timeout.
      request.scheduleTimeout(() => reject({ code: NO_RESPONSE, error: 'request timeout' }));
      if (isRequestLost) return;
      // Uses `after` and not `clock.after`: a request that is under way reaches the server even if
      // the page closes in the meantime. The response below uses the page's clock and is dropped
      // in that case.
      after(seconds / 2, () => {
        const bodies = respond(cmd, message);
        if (isResponseLost) return;
        clock.after(500 * seconds, () => {
          // A late response must not change a request that has already ended. The server keeps
          // what it has done nevertheless.
          if (request.isComplete) return;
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
      // The player is asked when the second is over, not when the tip appears. A page that closes
      // before then gets no answer.
      showTip: (_text: string, yes?: () => void, no?: () => void) => clock.after(1000, () => (ask() ? yes : no)?.()),
    },
  };
  // Accepts a name or a class. For all controllers except the one above, the game gets undefined.
  vi.spyOn(Entry, 'getController').mockImplementation(
    ((wanted: string | (new () => object)) =>
      controllers[typeof wanted === 'string' ? wanted : (nameOf(wanted) ?? '')]) as never,
  );
  fillSaveTables();
  NetworkManager.setupDefaultBaseURL('');
  NetworkManager.session.socketProxy = true;
  NetworkManager.session.room = {
    config: new SocketConfig(),
    createRequest: (cmd, message) => SocketRequest.create(cmd, message),
    send,
  };
  NetworkManager.registerInterpolators();
  TickManager.syncTimestamp(Math.floor(now() / 1000));
  new WorkManager().initSDK();
  PlayerManager.userDataState = { player: { userInfo: { uid: 'u', token: 't' } } };
  // The page starts from what the server has stored, so progress that was not uploaded before the
  // last page closed is missing here.
  PlayerManager.latestUserData = server.save as NsUserData;
  const entry = new Entry();
  entry.addManager(EventManager);
  const save = entry.addManager(PlayerManager);
  SDKManager.Pay.serverPayFlag = true;
  new DeliveryController().onGameStart();
  SDKManager.Pay.warmUp();
  // Not awaited, because the response needs the clock, which the test moves only after it has got
  // the page.
  void SDKManager.Pay.queryOrder();

  let frames = 0;
  return {
    buy,
    save,
    PlayerManager,
    Pay: SDKManager.Pay,
    /** Runs a frame that lasts so many seconds. */
    frame(seconds: number): void {
      TickManager.syncTimestamp(Math.floor(now() / 1000));
      lifecycle.scheduler.step(seconds, (error) => log('', error));
      // Starts at most one queued task every ten frames, so once a second with frames of 0.1
      // seconds.
      if (++frames % 10 === 0) RunLoop.serialQueue.dequeue()?.start();
    },
    close(hasTime: boolean): void {
      // Must come before `isClosed` is set, while the page's timers still work. Without time, the
      // game is cut off and can't save.
      if (hasTime) save.onAppEnterBackground();
      isClosed = true;
    },
  };
}
