/*
 * Plays a purchase, a gift code, a rank reward, given goods and an upload through a server whose
 * messages lose the fields listed in `additions` in both directions. Before each test,
 * `RequestProcessor.process` is wrapped so that requests are stripped before the real method runs
 * and responses after it, while `removed` collects the names of stripped fields that held a value.
 * The test keeps its own expected amounts, compares them with the page after each step, and checks
 * them again on a newly opened page.
 */
import { type DescMessage, isMessage } from '@bufbuild/protobuf';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GetType } from '#data/enums/GetType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { additions } from '#schema/additions';
import { decode, encode } from '#schema/codec';
import { messageClassFrom } from '#schema/messages';
import { EnMid, type NcMessage, NcMessageSchema, type NsBody } from '#schema/pb';
import { RequestProcessor } from '../RequestProcessor';
import { eventually } from '../testing/eventually';
import { claimRank } from './claimRank';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { buy, preparePurchases } from './preparePurchases';
import { typeCode } from './typeCode';

/* The game with a server that does not know the fields in schema/additions.ts. */

const { Coin, Diamond, Power } = ResourceType;
const game = freshServer();
/** Names of the removed fields. */
let removed: Set<string>;

function removeAdditions(schema: DescMessage, message: object): void {
  for (const { localName, message: type } of schema.fields) {
    const value: unknown = Reflect.get(message, localName);
    // A listed field is cleared as a whole. Other message fields are searched deeper:
    // `[value].flat()` treats a single message and a list alike, and `isMessage` skips an unset
    // field.
    if (additions[schema.name]?.includes(localName) && value) {
      Reflect.set(message, localName, typeof value === 'string' ? '' : undefined);
      removed.add(`${schema.name}.${localName}`);
    } else if (type) for (const each of [value].flat()) if (isMessage(each)) removeAdditions(type, each);
  }
}

/** Returns an encoded request or response without the additions. */
function withoutAdditions(mid: EnMid, body: Uint8Array = new Uint8Array()): Uint8Array {
  const schema = messageClassFrom(mid);
  // Without a message class the body cannot be decoded, so it passes unchanged.
  if (!schema) return body;
  const message = decode(schema, body);
  removeAdditions(schema, message);
  return encode(schema, message);
}

beforeEach(() => {
  removed = new Set();
  // Taken before the spy replaces it. Looked up later, it would be the spy itself and call itself
  // forever.
  const { process } = RequestProcessor.prototype;
  vi.spyOn(RequestProcessor.prototype, 'process').mockImplementation(async function (
    this: RequestProcessor,
    bytes,
    uid,
  ) {
    const request: NcMessage = decode(NcMessageSchema, bytes);
    // The body is encoded bytes inside the outer message, so it needs a decoding of its own.
    if (request.body) request.body.body = withoutAdditions(request.body.mid, request.body.body);
    const response = await process.call(this, encode(NcMessageSchema, request), uid);
    const bodies = response.message.bodies.map(
      (part): NsBody => ({ ...part, body: withoutAdditions(part.mid, part.body) }),
    );
    return { ...response, message: { ...response.message, bodies } };
  });
});
afterEach(() => vi.restoreAllMocks());

const account = (page: GamePage) => game.server.accounts.find(page.uid) ?? expect.fail('no account');

/** Uploads the save, closes the page, and opens the game again. */
async function reload(page: GamePage): Promise<GamePage> {
  await eventually(async () => expect(await page.game.PlayerManager.upload()).toBe(true));
  page.close();
  const next = await game.openPage();
  await preparePurchases(next);
  return next;
}

test.each([
  ['arrive', () => {}],
  ['are lost', (mid: EnMid) => game.server.controls.loseNextResponse(mid)],
])('loses and doubles nothing if the responses %s', async (_what, loseResponse) => {
  const { controls } = game.server;
  let page = await game.openPage();
  const { isInRookieChecker } = await import('#data/saveMoments');
  isInRookieChecker.attach('test', () => true);
  page.save.userData.playerData.level = 9;
  page.game.EventManager.instance?.dispatchEvent(EventName.GUIDE_END, { force: false });
  page = await reload(page);
  expect(page.save.userData.level).toBe(9);

  controls.writeCode('GIFT', { rewards: '1202301' });
  const settlement = { activityType: 40, rankType: 2, rank: 1, score: 9, propsId: '1200101' };
  controls.settleRanking(page.uid, { ...settlement, sRecordId: 'r1' });
  // Reads `page` at the time of the call, so after a reload it shows the new page.
  const amounts = () => [Coin, Diamond, Power].map((type) => page.amount(type));
  let expected = amounts();
  // Gains are in the order of `amounts`: coins, diamonds, power.
  const steps: readonly [EnMid, () => unknown, gains: readonly number[]][] = [
    [EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, () => buy(page, '180018'), [0, 80, 0]],
    [EnMid.MID_NC_CD_KEY_REWARD, () => typeCode('GIFT'), [0, 20, 50]],
    [EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_REWARD, () => claimRank('r1'), [0, 0, 20]],
    [EnMid.MID_NC_USER_DATA, () => controls.giveGoods(page.uid, { [Diamond]: 5 }), [0, 5, 0]],
    [EnMid.MID_NC_USER_SAVE_DATA, () => page.game.PlayerManager.upload(), [0, 0, 0]],
  ];
  for (const [mid, step, gains] of steps) {
    // Play that is not uploaded yet.
    page.save.userResData.addResource(Coin, 7, GetType.Task);
    page.save.userResData.minusResource(Power, 3);
    // Must come before the step, because it affects the next response of this kind.
    loseResponse(mid);
    // A lost response may reject the step. That is ignored, since the amounts decide.
    await Promise.resolve(step()).catch(() => {});
    // For the gift code this adds 7 coins, 20 diamonds and 50 - 3 = 47 power.
    expected = expected.map((amount, i) => amount + ([7, 0, -3][i] ?? 0) + (gains[i] ?? 0));
    await eventually(() => expect(amounts(), EnMid[mid]).toEqual(expected));
  }
  // A purchase that was repeated as a second order would add another entry here.
  await eventually(() => expect(account(page).orders.map(({ state }) => state)).toEqual(['finished']));
  page = await reload(page);
  expect(amounts()).toEqual(expected);
  // Shows that stripping took place, and fails as soon as these steps carry another added field
  // with a value.
  expect([...removed]).toEqual(['PayOrder.time']);
});
