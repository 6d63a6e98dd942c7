/*
 * Runs each claim in `claims` on three separate pages and compares what the players hold at the
 * end. The first page claims undisturbed and supplies the expected state, the second loses the
 * response, and the third is cut off at the request. Each table row names the message to disturb
 * and prepares a page, then returns the function that sends the claim, so the test decides when it
 * is sent and how often. Every page gets a new store, and the random source is fixed at 0, so the
 * three runs start alike and can be compared with `heldBy`.
 */
import { expect, test } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnMid } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { eventually } from '../testing/eventually';
import { cutAt } from './cutAt';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { playEvents } from './playEvents';

/* Claims without a response. Afterwards, the player must have the same as if all responses had arrived. */

const game = freshServer((server) => server.controls.setEvents([...(openEvents('28,46') ?? [])]), { random: () => 0 });
type Instance = Awaited<ReturnType<typeof playEvents>>;

/** The cards of the first group. The player has three copies of each, except of the last one. */
const CARDS = ['1300101', '1300102', '1300103', '1300104', '1300105', '1300106'] as const;

/**
 * Adds 5 × 3 = 15 cards. '1300106' is left out, so the wish has a card that the player lacks.
 */
async function openAlbum({ controllers }: GamePage, instance: Instance) {
  const { CardController } = await import('#cards/CardController');
  const { CardDivinationViewController } = await import('#cards/wish/CardDivinationViewController');
  await import('#cards/UserCardDataModel');
  const cards = instance.addController(CardController);
  controllers.set('CardController', cards);
  for (const id of CARDS.slice(0, -1)) for (let copy = 0; copy < 3; copy++) cards.addCard(id);
  const card = (id: string) => cards.getCardData(id) ?? expect.fail(`There is no card ${id}.`);
  return { CardController, card, wishes: new CardDivinationViewController() };
}

/** Prepare a page, and return a function that sends the claim. */
const claims: readonly [what: string, EnMid, (page: GamePage, instance: Instance) => Promise<() => unknown>][] = [
  [
    'a wish in the balloon race',
    EnMid.MID_NC_COMMIT_TASK_SKY,
    async ({ controllers, save }, instance) => {
      const { SkyController } = await import('#events/skyrace/SkyController');
      const { SkyTaskController } = await import('#events/skyrace/SkyTaskController');
      const sky = instance.addController(SkyController);
      const notes = instance.addController(SkyTaskController);
      controllers.set('SkyController', sky);
      sky.gameStart();
      await sky.match.join();
      await notes.refresh();
      save.userResData.setResourceByType(ResourceType.MeteorPiece, 70);
      // Without an open wish task this sends nothing, so the test can call it again after the
      // grant.
      return () => notes.wishTask && notes.commit(notes.wishTask);
    },
  ],
  [
    'the energy of a new card',
    EnMid.MID_NC_RECEIVE_CARD_UNLOCK_REWARD,
    async (page, instance) => {
      const { CardController } = await openAlbum(page, instance);
      return () => CardController.requestCardUnlockReward(CARDS[0], true);
    },
  ],
  [
    'the card of a wish',
    EnMid.MID_NC_CARD_WISH,
    async (page, instance) => {
      const { card, wishes } = await openAlbum(page, instance);
      const spares = CARDS.slice(0, 3).map(card);
      // A count above zero ends the expression before `wishCard`. A repeated claim therefore
      // spends no more spare cards once the wished card has arrived.
      return () => card(CARDS[5]).count || wishes.wishCard(card(CARDS[5]), spares);
    },
  ],
];

/** Everything that the claims change. */
function heldBy({ save: { userData } }: GamePage) {
  const { resourceData, propertyData, activityData, cardData } = userData.userDataModel;
  // Keyed by type, the amounts compare regardless of their order in the list, and the test can
  // raise a single one.
  const amounts = Object.fromEntries(resourceData?.resMap.map(({ type, value }) => [type, value]) ?? []);
  const wish = activityData?.skyData?.wishPropId;
  return { amounts, items: propertyData?.unclaimedDatas, wish, albums: cardData?.mainDatas, luck: cardData?.luckNum };
}

test.each(claims)('grants %s once if the response or the request is lost', async (_what, mid, prepare) => {
  const open = async () => {
    const page = await game.openPage(new MemoryStore());
    const instance = await playEvents(page, game.server);
    page.amount(ResourceType.Power);
    return { page, claim: await prepare(page, instance) };
  };
  const usual = await open();
  const before = heldBy(usual.page);
  const result = await usual.claim();
  const expected = heldBy(usual.page);
  // The claim must change something, or the comparisons below would pass without any grant.
  expect(expected).not.toEqual(before);

  const unanswered = await open();
  const storedVersion = () => game.server.accounts.find(unanswered.page.uid)?.save.version ?? 0;
  // Read before the claim is sent. A higher version later shows that the server has stored a
  // change, although the page has received no answer.
  const version = storedVersion();
  game.server.controls.loseNextResponse(mid);
  // Not awaited, because the other reward has to arrive while this claim is still pending.
  const claim = unanswered.claim();
  await eventually(() => expect(storedVersion()).toBeGreaterThan(version));
  // The player gets another reward before the game knows of the claim.
  unanswered.page.save.userResData.addResource(ResourceType.Power, 3);
  expect(await claim).toEqual(result);
  const { amounts } = expected;
  // If the undisturbed claim ends with 20 energy, 23 are expected here: the claim must neither
  // overwrite the 3 nor be granted twice.
  const withReward = {
    ...expected,
    amounts: { ...amounts, [ResourceType.Power]: (amounts[ResourceType.Power] ?? 0) + 3 },
  };
  await eventually(() => expect(heldBy(unanswered.page)).toEqual(withReward));
  await unanswered.claim();
  expect(heldBy(unanswered.page)).toEqual(withReward);

  const unheard = await open();
  cutAt(game.server, unheard.page, mid, false);
  // The player tries again until the connection works.
  await eventually(async () => {
    // Each attempt claims again on the same page. A second grant would overshoot `expected`, and
    // the check would then fail until it times out.
    await unheard.claim();
    expect(heldBy(unheard.page)).toEqual(expected);
  });
});
