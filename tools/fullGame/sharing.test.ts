import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import type { SaveParts } from '#server/save/saveParts';
import { openEvents } from '../openEvents';
import { createPlayerSave } from '../players/playerOptions';
import { GIFT_CARD } from './eveningTroubles';
import { LinkTrial } from './LinkTrial';
import type { RuntimeName } from './runtimes';

/* The player shares something with friends. Each step can fail once. */

// Pictures and figures are not drawn, so they need no browser.
vi.mock('#hosts/web/textures', () => import('./undrawnTextures'));
vi.mock('#hosts/web/skeletonOf', () => ({ skeletonOf: ({ json }: { readonly json: unknown }) => json }));

/** What players give to friends. */
interface GiftKind {
  /** Number of copies of this card or piece that the player needs to give one of them away. */
  readonly needed: number;
  readonly request: 'GIVE_CARD' | 'GIVE_JIGSAW';
  prepare(): Promise<void>;
  /** Gives one to a friend. If the game asks a question, taps the button `answer` after `seconds`. */
  give(answer?: string, seconds?: number): Promise<void>;
  /** Returns the number of copies that the player has now. */
  count(): Promise<number | undefined>;
  readonly given: readonly { readonly recordId: string }[];
}

const PIECE = 4;
let played: SaveParts;
let trial: LinkTrial;

beforeEach(async () => {
  played ??= (await createPlayerSave({ level: '18', guides: 'done' })) ?? expect.fail('The options describe no save.');
});

afterEach(() => trial.end());

const account = () => trial.server.accounts.find(trial.game.uid) ?? expect.fail('The player has no account.');

const CARD: GiftKind = {
  needed: 2,
  request: 'GIVE_CARD',
  async prepare() {
    const { CardController } = await import('#cards/CardController');
    const cards = CardController.instance;
    const card = cards?.getCardData(GIFT_CARD);
    card?.addCount(this.needed);
    cards?.getGroupData(card?.groupId ?? '')?.setUnlock();
  },
  async give(answer = 'ok_btn', seconds = 60) {
    const { CardController } = await import('#cards/CardController');
    const { Entry } = await import('#framework/Entry');
    const card = CardController.instance?.getCardData(GIFT_CARD) ?? expect.fail('There is no such card.');
    const window = Entry.getController('GiveCardViewController');
    window?.showCard(card, { x: 375, y: 667 }, () => {});
    await trial.game.wait(3);
    if (await trial.tap('give_btn')) await trial.game.wait(seconds);
    if (await trial.tap(answer)) await trial.game.wait(3);
    window?.hideView();
    await trial.game.wait(1);
  },
  count: () => trial.countCopies(),
  get given() {
    return account().cardGifts;
  },
};

const rules = async () => (await import('#framework/Entry')).Entry.getController('JigsawController');

/** Taps the buttons to give away a piece, and waits. Returns a function that closes the windows. */
async function tapGivePiece(seconds: number): Promise<() => Promise<void>> {
  const { Entry } = await import('#framework/Entry');
  const { WindowOpener } = await import('./WindowOpener');
  const windows = new WindowOpener(trial.game);
  // Closes the automatic windows first, because they would cover the page.
  await windows.close();
  Entry.getController('JigsawViewController')?.showView(1);
  await trial.game.wait(3);
  if (await trial.tap('bnt_give')) await trial.game.wait(3);
  if (await trial.tap('give_btn')) await trial.game.wait(seconds);
  return () => windows.close();
}

/** Only WeChat has buttons to give away pieces. */
const JIGSAW_PIECE: GiftKind = {
  needed: 1,
  request: 'GIVE_JIGSAW',
  async prepare() {
    (await rules())?.addJigsawRes(PIECE, this.needed);
  },
  async give(_answer, seconds = 60) {
    const close = await tapGivePiece(seconds);
    await close();
  },
  count: async () => (await rules())?.countOf(PIECE),
  get given() {
    return account().jigsawGifts;
  },
};

async function open(runtime: RuntimeName, kind = CARD): Promise<void> {
  trial = new LinkTrial(runtime, played);
  await trial.begin();
  const { controls, world } = trial.server;
  controls.setEvents(openEvents('21', world.clock.now()));
  await trial.open();
  await kind.prepare();
  await trial.game.upload();
}

/** What can happen at the first attempt to give something away. Afterwards, the player tries again. */
const FIRST_ATTEMPTS: Readonly<Record<string, (kind: GiftKind) => Promise<void>>> = {
  'the server refuses': async ({ request, give }) => {
    trial.server.controls.refuseNext(EnErrorCode.CODE_NET_BUSY, EnMid[`MID_NC_${request}`]);
    await give();
  },
  'the request gets no answer': async ({ request, give }) => {
    trial.network.fail(`NC_${request}`, 'unanswered');
    await give();
  },
  'the phone ends the game before the answer arrives': async ({ request, give }) => {
    trial.network.fail(`NC_${request}`, 'unanswered');
    await give('', 1);
    await trial.open();
  },
  'the phone ends the game before it can share': async ({ give }) => {
    trial.isEndedBySharing = true;
    await give();
    trial.isEndedBySharing = false;
    await trial.open();
  },
};

/** Only Douyin asks for another tap, and reports whether the player has shared anything. */
const FIRST_ATTEMPTS_ON_DOUYIN: typeof FIRST_ATTEMPTS = {
  ...FIRST_ATTEMPTS,
  'the player closes the question': async ({ give }) => {
    await give('close_btn');
    expect(trial.messages).toEqual(['gift_not_shared']);
    // Now the gift exists, so the next tap shares it at once.
    await give('');
    expect(trial.mini.sent.length).toBe(1);
  },
  'the player chooses no friend': async ({ give }) => {
    trial.mini.agrees = () => false;
    await give();
    trial.mini.agrees = () => true;
  },
};

describe.each([
  ['wechat', 'card', CARD, FIRST_ATTEMPTS],
  ['wechat', 'jigsaw piece', JIGSAW_PIECE, FIRST_ATTEMPTS],
  ['qq', 'card', CARD, FIRST_ATTEMPTS],
  ['douyin', 'card', CARD, FIRST_ATTEMPTS_ON_DOUYIN],
] as const)('%s: each %s that the player gives away reaches a friend', (runtime, _kind, kind, firstAttempts) => {
  test.each(Object.entries(firstAttempts))('even if %s at first', async (_what, attempt) => {
    await open(runtime, kind);
    await attempt(kind);
    if (!trial.mini.sent.length) await kind.give();
    const [gift, ...others] = kind.given;
    expect([others, await kind.count()]).toEqual([[], kind.needed - 1]);
    expect(trial.mini.sent).toEqual([expect.stringContaining(`recordId=${gift?.recordId}&`)]);
  });
});

test('douyin: opens the window for sharing at the first tap if no request is needed', async () => {
  await open('douyin');
  const { Entry } = await import('#framework/Entry');
  const { mini, game } = trial;
  await CARD.give();
  const windows = [
    ['ChangeListViewController', 'give_btn'],
    ['InviteViewController', 'share_btn'],
  ] as const;
  for (const [index, [name, button]] of windows.entries()) {
    const window = Entry.getController(name);
    window?.showView();
    await game.wait(3);
    await trial.tap(button);
    expect(mini.sent.length).toBe(index + 2);
    await game.wait(1);
    window?.hideView();
    await game.wait(1);
  }
});

test('douyin: says that a card was not shared only if no friend can have got it', async () => {
  await open('douyin');
  const { Entry } = await import('#framework/Entry');
  const { mini, game } = trial;
  await CARD.give();
  Entry.getController('ChangeListViewController')?.showView();
  await game.wait(3);
  mini.agrees = () => false;
  await trial.tap('give_btn');
  await game.wait(1);
  expect([mini.sent.length, trial.messages]).toEqual([1, []]);
});

test('wechat: does not offer to cancel a gift while it is created', async () => {
  await open('wechat', JIGSAW_PIECE);
  trial.network.fail('NC_GET_JIGSAW_EXCHANGE_RECORD', 'late');
  trial.network.fail('NC_GIVE_JIGSAW', 'late');
  await tapGivePiece(1);
  for (const seconds of [12, 20]) {
    expect([await trial.tap('cancel_btn'), trial.mini.sent]).toEqual([false, []]);
    await trial.game.wait(seconds);
  }
  expect(trial.mini.sent.length).toBe(1);
});

test.each([
  ['shares it', 'ok_btn', 50],
  ['closes the question', 'close_btn', 0],
])('douyin: after a recording, the player %s: %s gives %i energy', async (_what, answer, energy) => {
  await open('douyin');
  const { Entry } = await import('#framework/Entry');
  const { game, mini } = trial;
  const before = game.save.resData.getResourceByType(ResourceType.Power);
  const main = Entry.getController('MainViewController');
  main?.startRecord();
  // Game time does not change the clock of the phone, but only recordings of more than three seconds can be shared.
  const { now } = Date;
  vi.spyOn(Date, 'now').mockImplementation(() => now() + 10_000);
  main?.stopRecord();
  await game.wait(2);
  await trial.tap(answer);
  await game.wait(2);
  expect([mini.sent, game.save.resData.getResourceByType(ResourceType.Power) - before]).toEqual([
    energy ? ['video.mp4'] : [],
    energy,
  ]);
});
