/*
 * Runs a table of rewards through the same set of failures: refused, lost and delayed responses,
 * cut connections, crashes and a reset of the progress. Each row prepares a page, earns the reward
 * on the page or directly in the server's account, and claims it with `tap`. The tests measure the
 * player's amounts before the claim with `heldBy` and afterwards compare the difference with the
 * row's `gained`. They also count requests on the server, because a claim that is sent again can
 * go unnoticed if the server refuses it. A row must work on a second page where only `tap` is
 * called.
 */
import { expect, test, vi } from 'vitest';
import type { Controllers } from '#framework/classes/Controllers';
import type { PlayedEvent } from '#framework/classes/LiveEvent';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { BaseViewController } from '#framework/views/BaseViewController';
import type { ViewWatcher } from '#framework/views/ViewManager';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { EnActivityType, EnMid, EnRankType, EnStoreCardType, NsUserDataSchema, StoreCardDataSchema } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import type { Account } from '../accounts/Account';
import type { Seat } from '../matches/MatchRun';
import type { HandlerAdapter } from '../RequestProcessor';
import { answerStrictly } from '../testing/answerStrictly';
import { eventually } from '../testing/eventually';
import { changeHandler, grantInResponse } from './changeHandler';
import { cutAt } from './cutAt';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { playEvents } from './playEvents';
import { prepareCommission } from './prepareCommission';

/*
 * Rewards that the server grants. The player must get each of them exactly once, and the game must not offer it again.
 */

const { Coin, Diamond, MeteorPiece, Power, Star } = ResourceType;
/**
 * The jigsaw, the season of cards, the pot, the fireflies, the candy town, the dice trip, the balloon race, the zodiac
 * event, and the event with the raffle.
 */
const EVENTS = '21,28,38,39,42,43,46,48,50';
const DAY = 86_400;
const VIP = EnStoreCardType.STORE_CARD_VIP;
const VIP_REWARD_IN_RESPONSE = 'the daily reward of a VIP card, which is only in the response,';
/** Rewards for which the game sends a second claim, although the server has granted the first one. */
const CLAIMED_AGAIN: readonly string[] = ['the gift of a code', VIP_REWARD_IN_RESPONSE];
const game = freshServer((server) => server.controls.setEvents([...(openEvents(EVENTS) ?? [])]), {
  // A fixed value makes random choices on the server repeatable, so that `gained` can hold exact
  // amounts.
  random: () => 0,
  // Each test uses one of the `servers` below.
  adaptHandler: (handler) => handler,
});

/**
 * A row's two steps on one page. `earn` runs once, while `tap` is called several times and also on
 * a later page without `earn`. It must therefore check by itself whether there is something to
 * claim.
 */
interface Reward {
  /** Gives the player what the reward is for. */
  earn(): unknown;
  /** Claims the reward if the game offers it, as a tap of the player does. */
  tap(): unknown;
}

type Instance = Awaited<ReturnType<typeof playEvents>>;
/**
 * Runs again for each page that a test opens, so it must not give the player the reward itself.
 * That belongs in `earn`.
 */
type Prepare = (page: GamePage, instance: Instance) => Promise<Reward>;

/**
 * `gained` are the amounts that the player gets, see `heldBy`. Some responses do not contain them. Then `tap` also uploads
 * the save, as the game does soon during play. If the server has changed the save, the game fetches it.
 */
const rewards: readonly [what: string, EnMid, Prepare, gained: Readonly<Record<string, number>>][] = [
  [
    "the reward of an event's ranking",
    EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_REWARD,
    async (page) => {
      // Loaded for its effect: `addRankAwards` looks the window's class up by name, which needs
      // the module first.
      await import('#rank/prizePopups');
      const awards = await addRankAwards(page, 'MainRankAwardViewController');
      await openWithoutScreen(awards, () => awards.onGoOnHandle());
      // Stands in for the dialog and presses its green button in a later timer turn, after
      // `showView` has returned.
      page.controllers.set('CommonViewController', {
        showView: ({ greenBtnCall }: { greenBtnCall(): void }) => setTimeout(greenBtnCall),
      });
      return {
        earn: () => settle(page, EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD, awards),
        tap: () => awards.showRankAwards(),
      };
    },
    { [Power]: 60, [Diamond]: 15, 10227: 1 },
  ],
  [
    'the chest of the league',
    EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_REWARD,
    async (page) => {
      await import('#league/TabRankRewardViewController');
      const awards = await addRankAwards(page, 'TabRankRewardViewController');
      await openWithoutScreen(awards, (opening) => awards.onGoOnHandle((opening as { record: never }).record));
      return {
        earn: () => settle(page, EnActivityType.ACTIVITY_TYPE_NEW_RANK, awards),
        tap: () => awards.settle({ x: 0, y: 0 }),
      };
    },
    { [Power]: 60, [Diamond]: 15, 10227: 1 },
  ],
  [
    'the reward for an invited friend',
    EnMid.MID_NC_GET_FRIEND_INVITE_REWARD,
    async (page) => {
      const { InviteViewController } = await import('#social/invite/InviteViewController');
      const invites = new InviteViewController();
      invites.init();
      await invites.requestInviteRewardDatas();
      return {
        earn: async () => {
          // `change` replaces whole fields of the account. The other social data must be copied,
          // or it would be gone.
          await change(page, (account) => ({ social: { ...account.social, guests: ['1'] } }));
          await invites.requestInviteRewardDatas();
        },
        tap: () => invites.canReward() && invites.requestGetInviteRewards([invites.inviteDatas[0]?.id ?? '']),
      };
    },
    { [Power]: 50, [Diamond]: 20 },
  ],
  [
    'the prize of a raffle',
    EnMid.MID_NC_RECEIVE_REWARD_VALENTINE,
    async (page, instance) => {
      const { LoverRaffleController } = await import('#events/raffle/LoverRaffleController');
      const { LoverRaffleViewController } = await import('#events/raffle/LoverRaffleViewController');
      const raffle = instance.addController(LoverRaffleController);
      page.controllers.set('LoverRaffleController', raffle);
      raffle.gameStart();
      await raffle.loadState(true);
      return {
        earn: async () => {
          // The ticket goes straight into the account. The clock then moves 8.5 days ahead, and
          // the state is loaded again because the page still has the one from before the ticket.
          const tickets = [{ number: 1, source: '' }];
          await change(page, () => ({ raffles: [{ activityId: String(raffle.activity?.id), tickets, prize: -1 }] }));
          game.server.controls.forwardClock(8.5 * DAY);
          await raffle.loadState(true);
        },
        tap: () => new LoverRaffleViewController().claim(),
      };
    },
    { [Power]: 20 },
  ],
  [
    'the reward for a group of zodiac signs',
    EnMid.MID_NC_RECEIVE_BORN_REWARD,
    async (page, instance) => {
      const { YearsEveController } = await import('#events/yearseve/YearsEveController');
      const prayer = instance.addController(YearsEveController);
      page.controllers.set('YearsEveController', prayer);
      prayer.gameStart();
      return {
        earn: () => {
          for (const sign of ['2110001', '2110009']) prayer.addZodiacById(sign);
        },
        tap: () => prayer.exchangeRewardByGroup('2120002', []),
      };
    },
    { [Power]: 50 },
  ],
  [
    "a friend's jigsaw piece",
    EnMid.MID_NC_RECEIVE_JIGSAW,
    async (page, instance) => {
      const { JigsawController } = await import('#events/jigsaw/JigsawController');
      const { openedLinks } = await import('#platform/openedLinks');
      const jigsaw = instance.addController(JigsawController);
      page.controllers.set('JigsawController', jigsaw);
      // Stands in for the window that shows a gift and accepts the piece at once.
      page.controllers.set('GiveJigsawViewController', {
        showReceived: (_: number, id: string) => jigsaw.gifts.receive(id),
      });
      jigsaw.gameStart();
      const { accounts } = game.server;
      return {
        earn: () => {
          // The gift lies in the account of another player, whose uid is the first part of the
          // record's id.
          const giver = accounts.create();
          const recordId = `${giver.uid}-secret${jigsaw.activity?.id}`;
          return accounts.keep({ ...giver, jigsawGifts: [{ recordId, point: 4, time: 0 }] });
        },
        tap: () => {
          // Looks the gift up in the accounts instead of keeping it from `earn`, because a page
          // opened after a crash has no such variable filled. Each tap adds the link again, as if
          // the player had opened it once more.
          const [gift] = accounts.all().flatMap(({ jigsawGifts }) => jigsawGifts);
          openedLinks.add({ recordId: gift?.recordId ?? '', point: '4', activity: 'jigsaw' });
          return jigsaw.gifts.openLinks();
        },
      };
    },
    { 'piece 4': 1 },
  ],
  [
    'the energy of a new card',
    EnMid.MID_NC_RECEIVE_CARD_UNLOCK_REWARD,
    async (page, instance) => {
      const { cards, CardController } = await openAlbums(page, instance);
      const id = '1300101';
      return {
        earn: () => cards.addCard(id),
        tap: () => cards.getCardData(id)?.canReward() && CardController.requestCardUnlockReward(id, true),
      };
    },
    { [Power]: 2 },
  ],
  [
    'the reward of a complete group of cards',
    EnMid.MID_NC_RECEIVE_CARD_GROUP_GATHER_REWARD,
    async (page, instance) => {
      const { cards, CardController, collect } = await openAlbums(page, instance);
      const id = '1310001';
      return {
        earn: () => collect(id),
        tap: () => cards.getGroupData(id)?.canReward() && CardController.requestCardGroupGatherReward(id, true),
      };
    },
    { [Power]: 20, [Diamond]: 10, 10217: 1 },
  ],
  [
    'the card of a wish',
    EnMid.MID_NC_CARD_WISH,
    async (page, instance) => {
      const { cards, collect } = await openAlbums(page, instance);
      const { CardDivinationViewController } = await import('#cards/wish/CardDivinationViewController');
      const wishes = new CardDivinationViewController();
      return {
        // Gives two copies of each card in the group except the wished one. The wish takes one
        // copy of three cards, so one of each remains.
        earn: () => collect('1310001', ['1300106']),
        tap: async () => {
          const ids = ['1300106', '1300101', '1300102', '1300103'];
          // The first id is the wished card and the other three are the price. Ids without card
          // data are dropped.
          const [card, ...spares] = ids.flatMap((id) => cards.getCardData(id) ?? []);
          // Once the wished card is there, its count is no longer 0 and further taps send no wish.
          if (card?.count === 0) await wishes.wishCard(card, spares);
          page.game.PlayerManager.forceSync();
        },
      };
    },
    { 'card 1300101': -1, 'card 1300102': -1, 'card 1300103': -1, 'card 1300106': 1 },
  ],
  [
    'diamonds and group rewards for a past season',
    EnMid.MID_NC_CARD_MATCH_SATTLE,
    async (page, instance) => {
      const { cards, collect } = await openAlbums(page, instance);
      const { CardIntroduceViewController } = await import('#cards/season/CardIntroduceViewController');
      const windows = new CardIntroduceViewController();
      return {
        earn: () => {
          // `collect` adds two copies of each card, so the settlement finds spare cards to pay for
          // as well as a complete group.
          collect(cards.curMatchData?.groupDatas[0]?.id ?? '');
          game.server.controls.setEvents([]);
          // The page must also regard the season as over. Without events the server has ended it,
          // but this controller was started while it was running.
          vi.spyOn(cards, 'curMatchId', 'get').mockReturnValue('');
        },
        tap: () =>
          cards.getNeedSettleMatchData() !== undefined &&
          windows.requestCardSeasonSettle(cards.getNeedSettleMatchData()?.matchId ?? ''),
      };
    },
    { [Power]: 40, [Diamond]: 20, 10217: 1 },
  ],
  [
    'the rewards of a commission order',
    EnMid.MID_NC_COMPLETE_TASK,
    prepareCommission,
    { [Star]: 13, [Diamond]: 3, 10006: -1, 10015: -1 },
  ],
  [
    'the prize of the candy town with a bought gift',
    EnMid.MID_NC_RECEIVE_CANDY_ADVENTURE_REWARD,
    async (page, instance) => {
      const { rules, town, data } = await openTown(page, instance);
      return {
        earn: async () => {
          // The bought gift is entered as an earlier claim of the match, so that the prize
          // includes it.
          await play(page, rules, { match: 0, score: 7, place: 1 }, ['building 1']);
          // Brings the page's record to the end of the match, in line with the 7 points that the
          // server has for the seat.
          Object.assign(data, { matchState: 3, currentBuild: 7 });
        },
        tap: () => town.isFinished && town.takeReward(),
      };
    },
    { [Power]: 50, [Diamond]: 10 },
  ],
  [
    'a big gift of the candy town',
    EnMid.MID_NC_OCCUPY_CANDY_ADVENTURE_ROOM,
    async (page, instance) => {
      const { rules, town, data } = await openTown(page, instance);
      return {
        earn: async () => {
          await play(page, rules, { match: 0, score: 2 });
          Object.assign(data, { matchState: 2, currentBuild: 2, candyNum: 100 });
          // The server must know the 100 candies and the position before the town is loaded again.
          // The purchase then takes 32 and leaves 68.
          await page.game.PlayerManager.upload();
          await town.refreshMathData();
        },
        // After the purchase the building has an occupant, so later taps do not buy it again.
        tap: () => town.building(2)?.occupyUser === '' && town.occupyRoom(2),
      };
    },
    { candies: -32 },
  ],
  [
    'the prize of the dice trip',
    EnMid.MID_NC_RECEIVE_RICH_MAN_REWARD,
    async (page, instance) => {
      const { ChristmasController } = await import('#events/dicetrip/ChristmasController');
      const rules = instance.addController(ChristmasController);
      rules.gameStart();
      return {
        earn: async () => {
          await play(page, rules, { match: 1, score: 99, place: 1 });
          // The server's seat and the page's record are set separately and have to agree: both
          // have 99 points.
          Object.assign(rules.trip.record, { matchStatus: 3, rewardCnt: 1, matchScore: 99 });
        },
        tap: () => rules.trip.state === 'over' && rules.trip.claim(),
      };
    },
    { [Power]: 40, [Diamond]: 6 },
  ],
  [
    'the prize of the fireflies',
    EnMid.MID_NC_RECEIVE_FIREFLY_FOREST_REWARD,
    async (page, instance) => {
      const { FireflyController } = await import('#events/firefly/FireflyController');
      const { FireflyMatchController } = await import('#events/firefly/FireflyMatchController');
      const rules = instance.addController(FireflyController);
      const match = instance.addController(FireflyMatchController);
      page.controllers.set('FireflyController', rules);
      for (const each of [rules, match]) each.gameStart();
      return {
        earn: async () => {
          await play(page, rules, { match: 0, stage: 1, score: 20, place: 1 });
          // The same 20 points as in the server's seat, now on the page, which then regards the
          // match as over.
          Object.assign(rules.record ?? {}, { matchStatus: 4, matchValue: 20 });
        },
        tap: () => match.getIsGameOver && match.receiveReward(),
      };
    },
    { [Power]: 10, [Diamond]: 2 },
  ],
  [
    'the reward of a broken pot',
    EnMid.MID_NC_RECEIVE_HALLOWEEN_REWARD,
    async (page, instance) => {
      const { HalloweenController } = await import('#events/halloween/HalloweenController');
      const pots = instance.addController(HalloweenController);
      pots.gameStart();
      await pots.match.updatePlayers();
      return {
        earn: async () => {
          await play(page, pots, { match: 0, points: Array<number>(99).fill(0) });
          Object.assign(pots.record ?? {}, { status: 3, score: 6 });
          // The players were loaded before the seat was changed, so they are fetched a second
          // time.
          await pots.match.updatePlayers();
        },
        tap: () => pots.hasReward && pots.requestGetReward(),
      };
    },
    { [Coin]: 20, [Power]: 30, [Diamond]: 3 },
  ],
  [
    'a wish in the balloon race',
    EnMid.MID_NC_COMMIT_TASK_SKY,
    async (page, instance) => {
      const { SkyController } = await import('#events/skyrace/SkyController');
      const { SkyTaskController } = await import('#events/skyrace/SkyTaskController');
      const rules = instance.addController(SkyController);
      const notes = instance.addController(SkyTaskController);
      page.controllers.set('SkyController', rules);
      rules.gameStart();
      await notes.refresh();
      return {
        earn: async () => {
          await play(page, rules, { match: 1 });
          // Exactly the price of one wish. The gain of -30 leaves none of the pieces.
          page.save.userResData.setResourceByType(MeteorPiece, 30);
        },
        tap: () => notes.wishTask && notes.commit(notes.wishTask),
      };
    },
    { [MeteorPiece]: -30, wish: 1 },
  ],
  [
    'the gift of a mail',
    EnMid.MID_NC_TAKE_EMAIL,
    async (page) => {
      const { MailViewController } = await import('#social/mail/MailViewController');
      const mails = new MailViewController();
      mails.init();
      return {
        earn: () => game.server.controls.writeMail(page.uid, { title: 'Gift', content: '', rewards: '1202301' }),
        tap: async () => {
          await mails.updateMail();
          const gift = mails.mailDatas.filter(({ title }) => title === 'Gift');
          // Read before the claim below, so it is true only when an earlier tap has claimed the
          // mail or the list no longer has it. `every` also gives true for an empty list.
          const isClaimed = gift.every((mail) => mail.isReward());
          await mails.claimMails(gift);
          page.game.PlayerManager.forceSync();
          const listed = () => game.server.accounts.find(page.uid)?.social.mails.map(({ title }) => title);
          // The game reports the claim after an upload. If the server refuses this, it tries again with the next list.
          const isReported = () => mails.updateMail().then(() => expect(listed()).not.toContain('Gift'));
          if (isClaimed) await eventually(isReported);
        },
      };
    },
    { [Power]: 50, [Diamond]: 20 },
  ],
  [
    'the gift of a code',
    EnMid.MID_NC_CD_KEY_REWARD,
    async (page) => {
      const { ExchangeCodeViewController } = await import('#social/code/ExchangeCodeViewController');
      const codes = new ExchangeCodeViewController();
      // Filled by `earn`. A page that is opened after a crash has no code to enter, so its taps
      // only bring the save up to date.
      let code = '';
      codes.invokeViewMethod = (...[, refusal]: readonly unknown[]) => {
        // The refusal for a used code means that the gift was granted before. The player stops
        // entering it.
        if (refusal === EnErrorCode.CODE_CD_KEY_USE_REPEAT) code = '';
        return undefined;
      };
      return {
        earn: () => {
          code = 'GIFT';
          game.server.controls.writeCode(code, { rewards: '1202301' });
        },
        tap: async () => {
          // Forgets the code only after a successful request. After a lost response it stays, and
          // the next tap sends it again.
          if (code && (await codes.requestCdKeyReward(code))) code = '';
          page.game.PlayerManager.forceSync();
        },
      };
    },
    { [Power]: 50, [Diamond]: 20 },
  ],
  ['the daily reward of a VIP card', EnMid.MID_NC_GET_STORE_CARD_REWARD, openVipCard, { [Power]: 30, [Diamond]: 8 }],
  [
    VIP_REWARD_IN_RESPONSE,
    EnMid.MID_NC_GET_STORE_CARD_REWARD,
    (page) => {
      // Wraps the handler that is in place at this moment. The server variant chosen by the test
      // therefore stays active underneath.
      changeHandler(EnMid.MID_NC_GET_STORE_CARD_REWARD, grantInResponse);
      return openVipCard(page);
    },
    { [Power]: 30, [Diamond]: 8 },
  ],
];

async function openVipCard(page: GamePage): Promise<Reward> {
  const { StoreHotSaleController } = await import('#store/cards/StoreHotSaleController');
  const cards = new StoreHotSaleController();
  cards.onInit();
  return {
    earn: async () => {
      // The card is valid for one day from the server's present time and has no claimed days yet.
      const now = game.server.world.clock.now();
      const card = { cardType: VIP, startTime: now, endTime: now + DAY, claimDates: [] };
      await change(page, () => ({ storeCards: [card] }));
      // `change` reaches only the server's account. The page gets the same card here, otherwise
      // `tap` would not see a valid one.
      cards.updateStoreCards([make(StoreCardDataSchema, card)], false);
    },
    // Without a valid card, or after today's claim, the chain ends before a request is sent.
    tap: () => cards.isVipValid() && !cards.isVipDailyRewardClaimedToday() && cards.requestGetStoreCardReward(VIP),
  };
}

async function openTown({ controllers }: GamePage, instance: Instance) {
  const { CandyController } = await import('#events/candy/CandyController');
  const rules = instance.addController(CandyController);
  controllers.set('CandyController', rules);
  rules.gameStart();
  await rules.town.refreshMathData();
  return { rules, town: rules.town, data: rules.record ?? expect.fail('no record') };
}

/** Lets the player take part in a match of an event. `gifts` are other rewards of the match that the player has. */
function play(page: GamePage, { activity }: Pick<PlayedEvent, 'activity'>, seat: Partial<Seat>, gifts: string[] = []) {
  const { matches } = game.server.rankings;
  const id = String(activity?.id);
  return change(page, (account) => {
    // Creates the seat with the server's own function, then overwrites its fields below with the
    // wanted score and place. Without a match number the seat belongs to match 0.
    const joined = matches.withSeat(account, matches.openRunOf(account, id), seat.match ?? 0, seat.stage);
    const play = joined.matches.map((run) => ({
      ...run,
      seats: run.seats.map((each) => ({ ...each, opens: 0, room: 'room', ...seat })),
    }));
    // Earlier claims are kept and the gifts are added in the server's notation: `building 1` in
    // match 0 of the event 42 becomes `match:42:0:building 1`.
    return {
      matches: play,
      claimed: [...account.claimed, ...gifts.map((gift) => `match:${id}:${seat.match}:${gift}`)],
    };
  });
}

async function openAlbums({ controllers, save }: GamePage, instance: Instance) {
  await import('#cards/UserCardDataModel');
  const { CardController } = await import('#cards/CardController');
  save.userData.playerData.level = 20;
  const cards = instance.addController(CardController);
  controllers.set('CardController', cards);
  cards.gameStart();
  const collect = (groupId: string, missing: readonly string[] = []) => {
    const ids = cards.getGroupCardIds(groupId).filter((id) => !missing.includes(id));
    // Two copies of each card: one completes the group, the other is a spare that can be spent on
    // a wish or sold after the season.
    for (const id of ids) for (let copy = 0; copy < 2; copy++) cards.addCard(id);
  };
  return { cards, CardController, collect };
}

/**
 * Creates an award window by its registered name and puts it on the page before `RankAwards`
 * starts. The module with the class must have been imported by the caller.
 */
async function addRankAwards<Name extends 'MainRankAwardViewController' | 'TabRankRewardViewController'>(
  page: GamePage,
  name: Name,
) {
  const { classByName } = await import('#framework/classes/registry');
  const { RankAwards } = await import('#game/rankAwards');
  const Awards = classByName(name) as new () => Controllers[Name];
  const awards = new Awards();
  page.controllers.set(name, awards);
  new RankAwards().start(() => undefined);
  return awards;
}

/** Lets a window open and close without a screen. The player taps it twice. */
async function openWithoutScreen(page: BaseViewController, tap: (opening: unknown) => Promise<void>): Promise<void> {
  const { ViewAction } = await import('#framework/views/ViewManager');
  let watcher: ViewWatcher | undefined;
  const setVisible = (isVisible: boolean) => {
    page.isViewVisible = isVisible;
  };
  // Replaces the view manager with the few functions that the window uses. Showing and hiding only
  // change `isViewVisible`.
  page.viewManager = {
    observeOnViewAction: (_: unknown, onAction: ViewWatcher) => {
      watcher = onAction;
    },
    observeOffViewAction: () => {},
    isShowing: () => page.isViewVisible,
    showView: (_: unknown, opening: unknown, done: () => void) => {
      setVisible(true);
      done();
      // The second tap starts when the first has finished, for example to close the window after
      // the claim. `showView` itself returns at once, without waiting for the taps.
      void tap(opening).then(() => tap(opening));
    },
    hideViewForViewController: () => {
      setVisible(false);
      // Reports the closing to the registered watcher, as code that waits for the window to
      // disappear would otherwise never continue.
      watcher?.(page, ViewAction.Hide, () => {});
    },
  } as never;
}

/** Adds the result of an ended ranking, with a reward. Resolves when the page has received it. */
async function settle(
  { uid }: GamePage,
  activityType: EnActivityType,
  awards: { readonly rankBalance: readonly unknown[] },
): Promise<void> {
  game.server.controls.settleRanking(uid, {
    ...{ activityType, rankType: EnRankType.RANK_TYPE_WEEK, rank: 1, score: 9 },
    ...{ sRecordId: 'r1', propsId: '1202001' },
  });
  // The result arrives on the page some time after the server has stored it. A tap before that
  // would find nothing to claim.
  await eventually(() => expect(awards.rankBalance).toHaveLength(1));
}

/**
 * Merges the returned fields into the account one level deep and stores it. Nested data such as
 * `social` must be returned complete. The page is not told of the change.
 */
function change({ uid }: GamePage, make: (account: Account) => Partial<Account>): Promise<void> {
  const { accounts } = game.server;
  const account = accounts.find(uid) ?? expect.fail('no account');
  return accounts.keep({ ...account, ...make(account) });
}

/** Servers that follow the same agreement, but do less than this one. */
const servers = {
  'refuses repeated requests': (handler) => handler,
  'grants each request': (handler) => {
    // Collects the claims made through this handler. They are hidden from later requests, so a
    // repeated request is granted again, while claims from before, such as bought gifts, stay
    // visible.
    const forgotten = new Set<string>();
    return (request) => {
      const claimed = request.account.claimed.filter((claim) => !forgotten.has(claim));
      // If the account has claim A and the first request adds B, the second request sees only A
      // and adds B again. A game that claims twice therefore gets a wrong amount.
      const result = handler({ ...request, account: { ...request.account, claimed } });
      const { account } = result;
      for (const claim of account?.claimed ?? []) if (!claimed.includes(claim)) forgotten.add(claim);
      // The stored account still gets the complete list, A and B. The handler's result lacks the
      // hidden ones, and saving it unchanged would lose them.
      const all = new Set([...request.account.claimed, ...(account?.claimed ?? [])]);
      return { ...result, ...(account && { account: { ...account, claimed: [...all] } }) };
    };
  },
  'sends no save with its response': (handler) => (request) => {
    // Removes just the save from the response. The account in the result is untouched, so the
    // server stores the grant and the page has to fetch it.
    const result = handler(request);
    return { ...result, parts: result.parts.filter(({ $typeName }) => $typeName !== NsUserDataSchema.typeName) };
  },
  // GAME_SERVER.md asks for this, except in the zodiac event.
  'sends only its save': answerStrictly,
} satisfies Readonly<Record<string, HandlerAdapter>>;

/** Opens a page of the same player. */
async function open(prepare: Prepare) {
  const page = await game.openPage();
  const instance = await playEvents(page, game.server);
  // Adds the starting amounts to the save.
  for (const type of [Power, Diamond]) page.amount(type);
  return { page, ...(await prepare(page, instance)) };
}

/** Opens a page with a player who can claim the reward. */
async function openWithReward(prepare: Prepare) {
  // Earns the reward and uploads it before the amounts are taken. What `earn` itself adds, such as
  // cards, is thus not counted as a gain, and a later page starts from the same state.
  const player = await open(prepare);
  await player.earn();
  await player.page.game.PlayerManager.upload();
  return { player, before: heldBy(player.page) };
}

/** Amounts of resources, items, jigsaw pieces, cards and candies. `wish` is 1 during a wish in the balloon race. */
function heldBy({ save: { userData } }: GamePage): ReadonlyMap<string, number> {
  const { resourceData, propertyData, activityData, boardData } = userData.userDataModel;
  // The same item can lie on the board, in the warehouse or among the unclaimed items. The places
  // are added up, so it does not matter where a reward lands: one on the board and two unclaimed
  // give 3.
  const places = [...(boardData?.grids ?? []), ...(propertyData?.warehouseGrids ?? [])];
  const amounts = new Map<string, number>();
  const add = (name = '', amount = 0) => amounts.set(name, (amounts.get(name) ?? 0) + amount);
  for (const { type, value } of resourceData?.resMap ?? []) add(String(type), value);
  for (const { itemId, count } of propertyData?.unclaimedDatas ?? []) add(itemId, count);
  for (const { item } of places) if (item) add(item.id, 1);
  for (const { point, value } of activityData?.jigsawData?.blocks ?? []) add(`piece ${point}`, value);
  for (const { id, count } of userData.cardData?.cardDataMap.values() ?? []) add(`card ${id}`, count);
  add('candies', activityData?.candyMatchData?.candyNum);
  add('wish', activityData?.skyData?.wishPropId ? 1 : 0);
  return amounts;
}

function gainedSince(before: ReadonlyMap<string, number>, page: GamePage): Readonly<Record<string, number>> {
  // Goes through the names that the page lists now, so a loss appears only if the name is still
  // listed with a smaller amount. 100 energy before and 160 now give 60, and unchanged amounts are
  // left out to match `gained`.
  const gains = [...heldBy(page)].map(([name, amount]) => [name, amount - (before.get(name) ?? 0)] as const);
  return Object.fromEntries(gains.filter(([, gain]) => gain !== 0));
}

/** Counts the requests of this type that the server receives from now on. */
function countRequests(mid: EnMid): () => number {
  // Reads the calls of a function that the server asks about refusals for each request, with the
  // type as first argument. The spy leaves its behaviour as it is. Spying again continues the same
  // list, so `first` skips the calls made before.
  const checks = vi.spyOn(game.server.faults, 'takeRefusal').mock.calls;
  const first = checks.length;
  return () => checks.slice(first).filter(([each]) => each === mid).length;
}

/**
 * Combines each reward with each server: 21 rewards and 4 servers give 84 tests.
 */
const cases = rewards.flatMap(([what, ...reward]) =>
  Object.entries(servers).map(([kind, change]) => [what, kind, change, ...reward] as const),
);

test.each(cases)('grants %s once if the server %s', async (_what, _kind, change, mid, prepare, gained) => {
  changeHandler(mid, change);
  const { player, before } = await openWithReward(prepare);
  // The first tap is refused with a system error, so the second one has to make the claim. The
  // refusal must not be taken for a granted reward.
  game.server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, mid);
  for (let tap = 0; tap < 2; tap++) await player.tap();
  await eventually(() => expect(gainedSince(before, player.page)).toEqual(gained));

  // Counts from here, when the reward has arrived. Neither another tap nor a tap on a new page may
  // send a request. The count is taken on the server and so covers both pages.
  const requests = countRequests(mid);
  await player.tap();
  // Puts the finished claim into the stored save. The next page must learn from it that nothing is
  // left to claim.
  await player.page.game.PlayerManager.upload();
  player.page.crash();
  const again = await open(prepare);
  await again.tap();
  expect([gainedSince(before, again.page), requests()]).toEqual([gained, 0]);
});

// Except for the rows in `CLAIMED_AGAIN`, the server here grants repeated requests. A second claim
// by the game would show up as a doubled amount instead of being hidden by a refusal.
test.each(rewards)('grants %s once if the response is lost', async (what, mid, prepare, gained) => {
  // The game sends no second claim for a reward that is in the save. It does not know the reward of a gift code, so the
  // player can enter the code again.
  if (!CLAIMED_AGAIN.includes(what)) changeHandler(mid, servers['grants each request']);
  const { player, before } = await openWithReward(prepare);
  const requests = countRequests(mid);
  game.server.controls.loseNextResponse(mid);
  const claim = player.tap();
  // Goes on when the server has received the claim, while the page does not yet know the outcome.
  await eventually(() => expect(requests()).toBe(1));
  // The player gets another reward before the game knows of the claim.
  player.page.save.userResData.addResource(Star, 3);
  // The 3 stars must survive next to the reward. The commission order gives 13 stars, so 16 are
  // expected there, and 3 in a row without stars.
  const expected = { ...gained, [Star]: 3 + (gained[Star] ?? 0) };
  await claim;
  await player.tap();
  await eventually(() => expect(gainedSince(before, player.page)).toEqual(expected));
  // Recovering may have taken more than one request. From now on, with the amounts correct, a
  // further tap must not send another.
  const sent = requests();
  await player.tap();
  expect([gainedSince(before, player.page), requests()]).toEqual([expected, sent]);
});

test.each(rewards)(
  'grants %s once if the game fetches the save before the server has stored the claim',
  async (_what, mid, prepare, gained) => {
    const { player, before } = await openWithReward(prepare);
    // `game` is renamed because the name already belongs to the server of this file.
    const { save, game: modules } = player.page;
    // The uploaded save is older than the one in the claim.
    save.userResData.addResource(Diamond, 3);
    const requests = countRequests(mid);
    game.server.controls.delayStorage(200);
    const claim = player.tap();
    await eventually(() => expect(requests()).toBe(1));
    // Fetches the save while the claim is still waiting to be stored. The page receives a state
    // without the reward and must not lose the later grant or the 3 diamonds because of it.
    await modules.PlayerManager.queryLatestUserData(true);
    // Ends the delay before the claim is awaited, so the second tap and the final check run at
    // normal speed.
    game.server.controls.delayStorage(0);
    await claim;
    await player.tap();
    const expected = { ...gained, [Diamond]: 3 + (gained[Diamond] ?? 0) };
    await eventually(() => expect(gainedSince(before, player.page)).toEqual(expected));
  },
);

/**
 * Doubles the rows: with 0 stars the server's save stays as it was, with 3 it changes while the
 * page is cut off.
 */
const lostRequests = rewards.flatMap(([what, ...reward]) => [0, 3].map((stars) => [what, stars, ...reward] as const));

test.each(lostRequests)(
  'grants %s once if the connection is lost before the request, and the server adds %i stars meanwhile',
  async (_what, stars, mid, prepare, gained) => {
    const { player, before } = await openWithReward(prepare);
    cutAt(game.server, player.page, mid, false);
    const claim = player.tap();
    // The gift changes the save on the server while the page still has the old one. Both the stars
    // and the claim must end up in the result.
    if (stars) game.server.controls.giveGoods(player.page.uid, { [Star]: stars });
    await claim;
    const expected = stars ? { ...gained, [Star]: stars + (gained[Star] ?? 0) } : gained;
    // The player tries again until the connection works.
    await eventually(async () => {
      // Repeated taps must settle at the expected amounts. A second grant would exceed them, and
      // the check would then keep failing until its time is up.
      await player.tap();
      expect(gainedSince(before, player.page)).toEqual(expected);
    });
  },
);

test.each(rewards)('grants %s once if the page crashes before the response', async (_what, mid, prepare, gained) => {
  changeHandler(mid, answerStrictly);
  const { player, before } = await openWithReward(prepare);
  const requests = countRequests(mid);
  game.server.controls.loseNextResponse(mid);
  // Not awaited, since the response is lost and the page crashes before the claim can finish.
  void player.tap();
  await eventually(() => expect(requests()).toBe(1));
  player.page.crash();
  const again = await open(prepare);
  // The new page may still offer the reward, depending on the save it got. Two taps give it the
  // chance to recover, and the third must send nothing more.
  for (let tap = 0; tap < 2; tap++) await again.tap();
  const sent = requests();
  await again.tap();
  expect([gainedSince(before, again.page), requests()]).toEqual([gained, sent]);
});

/**
 * Rewards whose progress can be earned anew after a reset: groups of cards, the settled season and
 * the commission order. A claim from before the reset must not block them.
 */
const repeatable = rewards.filter(([, mid]) =>
  [EnMid.MID_NC_RECEIVE_CARD_GROUP_GATHER_REWARD, EnMid.MID_NC_CARD_MATCH_SATTLE, EnMid.MID_NC_COMPLETE_TASK].includes(
    mid,
  ),
);

test.each(repeatable)(
  'grants %s again after the player has reset the progress',
  async (_what, _mid, prepare, gained) => {
    const { player, before } = await openWithReward(prepare);
    const { save, game: modules } = player.page;
    save.userData.playerData.level = 20;
    await player.tap();
    await eventually(() => expect(gainedSince(before, player.page)).toEqual(gained));
    await modules.PlayerManager.upload();
    save.resetData();
    // The reset counts only once the server has accepted it, so the upload is repeated until it
    // returns true. A crash before that would bring the old progress back.
    await eventually(async () => expect(await modules.PlayerManager.upload()).toBe(true));
    player.page.crash();
    // The row for a past season has removed the events in `earn`. The second round needs them to
    // build up its progress again.
    game.server.controls.setEvents([...(openEvents(EVENTS) ?? [])]);
    // Takes a new starting point, because the reset has also changed the amounts. The gain must
    // then equal that of the first round.
    const again = await openWithReward(prepare);
    await again.player.tap();
    await eventually(() => expect(gainedSince(again.before, again.player.page)).toEqual(gained));
  },
);
