/*
 * Claims rewards for actions on the player's platform, and checks that the diamonds are granted
 * once per player, not once per claim, start or phone. Each entry of `REWARDS` brings its own
 * claim, which prepares the condition and then calls the game's controller; one shared test
 * repeats it on several pages. These pages log in as the same player, and the save on the server
 * connects them. A separate test reads game club actions through the server.
 */
import { expect, test } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { WxGameClubType } from '#platform/PlatformEnum';
import { eventually } from '#server/testing/eventually';
import { freshServer } from '../freshServer';
import type { GamePage } from '../GamePage';
import { preparePurchases } from '../preparePurchases';
import { yes } from './answers';
import { type MiniGameName, miniGame } from './machines';

const world = freshServer(undefined, { trustChannels: true });

/** Does what the reward needs, and then claims it. */
type Claim = (page: GamePage) => Promise<unknown>;

const REWARDS: readonly (readonly [what: string, game: MiniGameName, diamonds: number, claim: Claim])[] = [
  [
    'all reminders',
    'wechat',
    50,
    async ({ save }) => {
      const { SubscribeViewController } = await import('#social/wechat/SubscribeViewController');
      // Writes the accepted reminders straight into the save, since nobody can accept them here.
      save.userData.subscribeData.subscribeIds = [1, 2, 3, 4, 5, 6];
      new SubscribeViewController().claimReward();
    },
  ],
  [
    'the side bar',
    'douyin',
    10,
    async () => {
      const { SidebarRewardViewController } = await import('#social/douyin/SidebarRewardViewController');
      const { lastLaunch } = await import('#social/douyin/entries');
      // Pretends that the player came from the side bar. This has to be in place before the
      // controller starts.
      Object.assign(lastLaunch, { launchFrom: 'homepage', location: 'sidebar_card' });
      const sidebar = withoutScreen(new SidebarRewardViewController());
      sidebar.init();
      // Gives work started by `init` time to finish before the click.
      await new Promise((resolve) => setTimeout(resolve, 10));
      sidebar.clickReceiveReward();
    },
  ],
  [
    'a coupon link',
    'qq',
    10,
    async () => {
      const { NewYearGiftViewController } = await import('#social/coupons/NewYearGiftViewController');
      withoutScreen(new NewYearGiftViewController()).take();
    },
  ],
  [
    'the desktop icon',
    'qq',
    10,
    async () => {
      const { QqCollectionViewController } = await import('#social/qq/offers');
      new QqCollectionViewController().checkGetAddReward('1023');
    },
  ],
];

/** Closes the window at once, because there is no screen. */
function withoutScreen<Controller extends { hideView(closed?: () => void): void }>(controller: Controller): Controller {
  // Runs the callback at once, so that whatever the controller does after closing still happens.
  // Changes the controller itself and returns it.
  controller.hideView = (closed) => closed?.();
  return controller;
}

test.each(REWARDS)(
  'grants the reward for %s once, even after a crash and on a second phone',
  async (_what, name, diamonds, claim) => {
    // Both logins name the same player, whichever the runtime uses, so all pages of a case belong
    // to one account.
    const calls = { login: yes({ code: 'a player' }), checkScene: yes({ isExist: true }) };
    const publisher = { login: async () => ({ userToken: 'a player' }) };
    const open = async (phone?: MemoryStore) => {
      const page = await world.openPage(phone, miniGame(name, { calls, publisher }));
      await preparePurchases(page);
      return page;
    };
    const first = await open();
    // The base for all later pages too, because they continue the same account.
    const before = first.amount(ResourceType.Diamond);
    await claim(first);
    // Claims again at once, before the page has restarted.
    await claim(first);
    // The crash must not come before the server has the latest save, or the second phone could not
    // know that the reward was taken.
    await eventually(() =>
      expect(world.server.accounts.find(first.uid)?.save.version).toBe(first.save.userData.version),
    );
    first.crash();
    // First the phone used before, then one with an empty store, which can learn of the reward
    // from the server alone.
    for (const phone of [undefined, new MemoryStore()]) {
      const page = await open(phone);
      expect(page.uid).toBe(first.uid);
      await claim(page);
      // After four claims in total, the gain is still one reward: 50 for the reminders, not 100 or
      // 200.
      expect(page.amount(ResourceType.Diamond) - before).toBe(diamonds);
    }
  },
);

test("reads the player's actions in the game club through the server", async () => {
  const actions = { dataList: [{ dataType: { type: WxGameClubType.DailyLike }, value: 3 }] };
  // Plain JSON in base64 takes the place of the platform's data.
  const encryptedData = Buffer.from(JSON.stringify(actions)).toString('base64');
  const calls = {
    login: yes({ code: 'a player' }),
    getSetting: yes({ authSetting: { 'scope.gameClubData': true } }),
    getGameClubData: yes({ encryptedData }),
  };
  const { save } = await world.openPage(undefined, miniGame('wechat', { calls }));
  const { CircleTaskController } = await import('#social/wechat/club/CircleTaskController');
  save.userData.circleTaskData.groupId = '1';
  // The nested type is flattened: `{ dataType: { type }, value: 3 }` comes back as `{ dataType,
  // value: 3 }`.
  expect(await new CircleTaskController().getGameClubData()).toEqual([
    { dataType: WxGameClubType.DailyLike, value: 3 },
  ]);
});
