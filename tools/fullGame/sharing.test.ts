import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import type { SaveParts } from '#server/save/saveParts';
import { createPlayerSave } from '../players/playerOptions';
import { GIFT_CARD } from './eveningTroubles';
import { LinkTrial } from './LinkTrial';
import { PhoneNetwork } from './PhoneNetwork';
import type { RuntimeName } from './runtimes';

/* The player shares something with friends. Each step can fail once. */

// Pictures and figures are not drawn, so they need no browser.
vi.mock('#hosts/web/textures', () => ({
  pageOf: ({ width, height }: { readonly width: number; readonly height: number }) => ({ width, height, image: {} }),
  freePage: () => {},
}));
vi.mock('#hosts/web/skeletonOf', () => ({ skeletonOf: ({ json }: { readonly json: unknown }) => json }));

/** With the last spare copy, the player can't give away another one. */
const COPIES = 2;
let played: SaveParts;
let trial: LinkTrial;

beforeEach(async () => {
  played ??= (await createPlayerSave({ level: '18', guides: 'done' })) ?? expect.fail('The options describe no save.');
});

afterEach(() => trial.end());

/** Opens the game for a player who has `COPIES` copies of a card. */
async function open(runtime: RuntimeName): Promise<void> {
  trial = new LinkTrial(runtime, played);
  await trial.begin();
  await trial.open();
  const { CardController } = await import('#cards/CardController');
  const cards = CardController.instance;
  const card = cards?.getCardData(GIFT_CARD);
  card?.addCount(COPIES);
  cards?.getGroupData(card?.groupId ?? '')?.setUnlock();
  await trial.game.upload();
}

/**
 * Opens the enlarged card and taps the button to give it away. After `seconds`, taps `answer` if the game asks something.
 */
async function giveCard(answer = 'ok_btn', seconds = 60): Promise<void> {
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
}

/** What can happen at the first attempt to give away a card. Afterwards, the player tries again. */
const FIRST_ATTEMPTS: Readonly<Record<string, () => Promise<void>>> = {
  'the server refuses': async () => {
    trial.server.controls.refuseNext(EnErrorCode.CODE_NET_BUSY, EnMid.MID_NC_GIVE_CARD);
    await giveCard();
  },
  'the request gets no answer': async () => {
    new PhoneNetwork(trial.game).fail('NC_GIVE_CARD', 'unanswered');
    await giveCard();
  },
  'the phone ends the game before the answer arrives': async () => {
    new PhoneNetwork(trial.game).fail('NC_GIVE_CARD', 'unanswered');
    await giveCard('', 1);
    await trial.open();
  },
  'the phone ends the game before it can share': async () => {
    trial.isEndedBySharing = true;
    await giveCard();
    trial.isEndedBySharing = false;
    await trial.open();
  },
  'the player does not want to tap once more': async () => {
    if (trial.mini.name === 'douyin') await giveCard('close_btn');
  },
  'the player sends it to nobody': async () => {
    if (trial.mini.name !== 'douyin') return;
    trial.mini.agrees = () => false;
    await giveCard();
    trial.mini.agrees = () => true;
  },
};

describe.each(['wechat', 'qq', 'douyin'] as const)('%s', (runtime) => {
  test.each(Object.keys(FIRST_ATTEMPTS))('a friend gets one card, even if %s at first', async (name) => {
    await open(runtime);
    await FIRST_ATTEMPTS[name]?.();
    for (let attempt = 0; attempt < 2; attempt++) await giveCard();
    const [gift, ...others] = trial.server.accounts.find(trial.game.uid)?.cardGifts ?? [];
    expect([others, await trial.countCopies()]).toEqual([[], COPIES - 1]);
    expect(trial.mini.sent).toEqual([expect.stringContaining(`recordId=${gift?.recordId}&`)]);
  });
});

test('douyin: opens the window for sharing at the first tap if no request is needed', async () => {
  await open('douyin');
  const { Entry } = await import('#framework/Entry');
  const { mini, game } = trial;
  await giveCard();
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
