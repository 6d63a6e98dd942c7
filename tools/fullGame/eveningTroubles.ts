import { randomBytes } from 'node:crypto';
import { EnErrorCode } from '#schema/apiMsg';
import { TestPlayer } from '#server/testing/TestPlayer';
import type { GameEnvironment } from './GameEnvironment';
import type { HeadlessGame } from './HeadlessGame';
import type { MiniGamePhone } from './MiniGamePhone';
import type { Phone } from './Phone';
import { type PhoneNetwork, REQUEST_FAULTS } from './PhoneNetwork';
import { CALL_FAULTS } from './RuntimeCalls';
import type { RuntimeName } from './runtimes';

const MINUTE = 60;
/** The server ends a session this many seconds after the connection was lost. */
const SESSION_SECONDS = 10 * MINUTE;
/** A card that all players of the evenings can own. */
export const GIFT_CARD = '1300101';
/** Runtimes in which players can send links. */
const SHARING: readonly RuntimeName[] = ['wechat', 'qq', 'douyin'];
/** Windows for reminders, the desktop icon, the side bar and the like. */
const OFFERS: Partial<Record<RuntimeName, readonly string[]>> = {
  wechat: ['SubscribeViewController'],
  qq: ['QqCollectionViewController', 'QqSignsViewController', 'QqSubscribeViewController', 'QqShareViewController'],
  douyin: ['SidebarRewardViewController', 'DySubscribeViewController', 'addDesktop'],
  huawei: ['addDesktop'],
};
const REFUSALS = [
  EnErrorCode.CODE_NET_BUSY,
  EnErrorCode.CODE_SYSTEM_ERROR,
  EnErrorCode.CODE_FAIL,
  EnErrorCode.CODE_SERVER_CLOSED,
  EnErrorCode.CODE_CLIENT_NEED_HOT_UPDATE,
  EnErrorCode.CODE_DATA_VERIFY_FAIL,
];
const ERROR_PAGES = ['{"error":"busy"}', '<html>503 Service Unavailable</html>', ''];

/** What a trouble can use and change. */
export interface EveningState {
  readonly phone: Phone;
  /** undefined in browsers and apps. */
  readonly mini: MiniGamePhone | undefined;
  readonly game: HeadlessGame;
  readonly network: PhoneNetwork;
  readonly random: () => number;
  /** Ids of the gifts whose links the player has opened. */
  readonly openedGifts: string[];
  /** True while downloads of files fail. Mini games have `changeReply` instead. */
  isFileServerDown: boolean;
}

export interface Trouble {
  readonly name: string;
  readonly isPossible?: (state: EveningState) => boolean;
  /** Returns details for the log. "closed" means that the phone has closed the game. */
  happen(state: EveningState): Promise<string | undefined> | string | undefined;
}

/** Returns a random whole number. */
export const between = (random: () => number, least: number, most: number): number =>
  Math.round(least + (most - least) * random());
/** Returns one of the values at random. */
export const pick = <Value>(random: () => number, values: readonly Value[]): Value => {
  const value = values[Math.floor(random() * values.length)];
  if (value === undefined) throw new Error('There is nothing to choose from.');
  return value;
};

export function hide({ mini, game }: EveningState): void {
  if (mini) mini.hide();
  else game.hide();
}

function show({ mini, game }: EveningState, options?: Parameters<MiniGamePhone['show']>[0]): void {
  if (mini) mini.show(options);
  else game.host.events.emit('show');
}

/** Hides the game for some seconds. Its timers run only afterwards, because the phone suspends it. */
export async function leaveFor(
  state: EveningState,
  seconds: number,
  options?: Parameters<typeof show>[1],
): Promise<void> {
  const { game, phone } = state;
  const { server, clock } = phone.environment;
  hide(state);
  await game.wait(0.1);
  if (seconds > MINUTE) server.controls.cutConnection(game.uid);
  if (seconds > SESSION_SECONDS) await server.controls.endSession(game.uid);
  clock.sleep(seconds * 1000);
  show(state, options);
}

/**
 * True if the player can open another gift. The server allows only a few on a day. With a full storage, the game forgets
 * the link if it restarts, and the player has to open it again.
 */
const canOpenGift = ({ phone, mini, openedGifts }: Pick<EveningState, 'phone' | 'mini' | 'openedGifts'>): boolean =>
  SHARING.includes(phone.name) && openedGifts.length < 3 && !mini?.isTextStorageFull;

/** Creates a friend who gives away a card. Returns the parameters of the link. */
export async function createGift({ server }: GameEnvironment) {
  const friend = await new TestPlayer(server.address).join();
  await friend.room?.leave();
  const account = server.accounts.find(friend.uid);
  if (!account) throw new Error('The friend has no account.');
  const recordId = `${friend.uid}-${randomBytes(6).toString('hex')}|0`;
  const gift = { recordId, cardId: GIFT_CARD, time: server.world.clock.now() };
  await server.accounts.keep({ ...account, cardGifts: [gift] });
  return { recordId, cardId: GIFT_CARD, activity: 'card', inviteUid: friend.uid };
}

/** Lets the player open the link of a gift while the game is loading, in some of the starts. */
export async function openLinkDuringStart({ phone, mini, game, random, openedGifts }: EveningState): Promise<void> {
  if (!mini || !canOpenGift({ phone, mini, openedGifts }) || random() < 0.7) return;
  const query = await createGift(phone.environment);
  game.host.clock.after(between(random, 100, 3000), () => {
    openedGifts.push(query.recordId);
    mini.hide();
    mini.show({ query });
  });
}

export const TROUBLES: readonly Trouble[] = [
  {
    name: 'hidden',
    async happen(state) {
      const seconds = between(state.random, 1, 90);
      await leaveFor(state, seconds);
      return `${seconds} s`;
    },
  },
  {
    name: 'long pause',
    async happen(state) {
      const minutes = between(state.random, 5, 90);
      await leaveFor(state, minutes * MINUTE);
      return `${minutes} min`;
    },
  },
  {
    name: 'call',
    async happen(state) {
      const { mini, phone, random } = state;
      const seconds = between(random, 5, 50);
      if (mini) {
        mini.beginCall();
        phone.environment.clock.sleep(seconds * 1000);
        mini.endCall();
      } else await leaveFor(state, seconds);
      return `${seconds} s`;
    },
  },
  {
    name: 'offline',
    happen({ network, mini, random, phone }) {
      const seconds = between(random, 1, 80);
      network.cutAfter(network.steps.length + 1, seconds);
      if (random() < 0.5) {
        mini?.setNetwork('none');
        phone.environment.clock.after(seconds * 1000, () => mini?.setNetwork(pick(random, ['wifi', '4g'])));
      }
      return `${seconds} s`;
    },
  },
  {
    name: 'server restart',
    async happen({ phone }) {
      await phone.environment.server.restart();
      return undefined;
    },
  },
  {
    name: 'failing request',
    happen({ network, random }) {
      const inRoom = random() < 0.8;
      const request = pick(random, [...network.requests[inRoom ? 'room' : 'http'], 'NC_USER_SAVE_DATA']);
      const fault = pick(random, inRoom ? (['unanswered', 'late'] as const) : REQUEST_FAULTS);
      network.fail(request, fault);
      return `${request}: ${fault}`;
    },
  },
  {
    name: 'refused request',
    happen({ phone, random }) {
      const code = pick(random, REFUSALS);
      phone.environment.server.controls.refuseNext(code);
      return EnErrorCode[code];
    },
  },
  {
    name: 'failing call of the runtime',
    isPossible: ({ phone }) => phone.calls.made.size > 0,
    happen({ phone, random }) {
      const call = pick(random, [...phone.calls.made]);
      const fault = pick(random, CALL_FAULTS);
      phone.calls.fail(call, fault);
      return `${call}: ${fault}`;
    },
  },
  {
    name: 'other videos',
    happen({ phone, random }) {
      phone.behaviour.video = pick(random, ['watched', 'broken off', 'silent']);
      return phone.behaviour.video;
    },
  },
  {
    name: 'wrong files',
    happen(state) {
      const { phone, mini, random } = state;
      const seconds = between(random, 5, 60);
      const page = new TextEncoder().encode(pick(random, ERROR_PAGES));
      if (mini) mini.changeReply = () => ({ status: pick(random, [200, 503]), bytes: page });
      else state.isFileServerDown = true;
      phone.environment.clock.after(seconds * 1000, () => {
        if (mini) mini.changeReply = (reply) => reply;
        state.isFileServerDown = false;
      });
      return `${seconds} s`;
    },
  },
  {
    name: 'deleted files',
    isPossible: ({ mini }) => mini !== undefined,
    happen({ mini }) {
      mini?.files.clear();
      return undefined;
    },
  },
  {
    name: 'full storage',
    isPossible: ({ mini }) => mini !== undefined,
    happen({ mini, phone, random }) {
      const seconds = between(random, 10, 120);
      const storage = pick(random, ['isFileStorageFull', 'isTextStorageFull'] as const);
      if (mini) mini[storage] = true;
      phone.environment.clock.after(seconds * 1000, () => {
        if (mini) mini[storage] = false;
      });
      return `${storage} for ${seconds} s`;
    },
  },
  {
    name: 'link',
    isPossible: canOpenGift,
    async happen(state) {
      const query = await createGift(state.phone.environment);
      state.openedGifts.push(query.recordId);
      const seconds = between(state.random, 2, 20 * MINUTE);
      await leaveFor(state, seconds, { query });
      return `after ${seconds} s`;
    },
  },
  {
    name: 'coupon link',
    isPossible: ({ phone }) => SHARING.includes(phone.name),
    async happen(state) {
      await leaveFor(state, 5, { query: { act: 'coupons' } });
      return undefined;
    },
  },
  {
    name: 'offer of the platform',
    isPossible: ({ phone }) => phone.name in OFFERS,
    async happen({ phone, random }) {
      const { Entry } = await import('#framework/Entry');
      const { BaseViewController } = await import('#framework/views/BaseViewController');
      const { PlatformManager } = await import('#platform/PlatformManager');
      const name = pick(random, OFFERS[phone.name] ?? []);
      if (name === 'addDesktop') PlatformManager.instance.platform?.addDesktop();
      else Entry.getControllerByName(name, BaseViewController)?.showView();
      return name;
    },
  },
  {
    name: 'side bar',
    isPossible: ({ phone }) => phone.name === 'douyin',
    async happen(state) {
      await leaveFor(state, 5, { scene: '021036', launch_from: 'homepage', location: 'sidebar_card' });
      return undefined;
    },
  },
  {
    name: 'desktop icon',
    isPossible: ({ phone }) => phone.name === 'qq',
    async happen(state) {
      await leaveFor(state, 5, { scene: 1023 });
      return undefined;
    },
  },
  {
    name: 'closed by the phone',
    async happen(state) {
      hide(state);
      await state.game.wait(0.1);
      return 'closed';
    },
  },
];

/** Troubles that happen often in an evening. Nothing may grow each time. */
export const REPEATED_TROUBLES = TROUBLES.filter(({ name }) => ['hidden', 'call'].includes(name));
