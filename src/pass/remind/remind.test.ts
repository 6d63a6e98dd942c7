/*
 * Tests the offer of unbought tracks and the prompt of PassCardSureViewController on a simulated
 * stage. openOffer registers the prefabs, raises the pass to level 30 and shows the offer. The
 * tests then advance the stage's clock before they read the view, because showing it takes time.
 * The last test opens only the prompt and makes its prefab load slowly, so that the request can be
 * canceled or fail on the way.
 */
import { expect, it, vi } from 'vitest';
import { HotsellModel } from '#config/generated/models';
import bg from '#content/prefabs/remote/-passCard/remind/pass_card_cell_bg';
import count from '#content/prefabs/remote/-passCard/remind/pass_card_cell_count';
import reward from '#content/prefabs/remote/-passCard/remind/pass_card_cell_reward';
import template from '#content/prefabs/remote/-passCard/remind/pass_card_remind_view';
import sure from '#content/prefabs/remote/-passCard/remind/pass_card_sure_view';
import { Label } from '#engine/components/Label';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { delayPromise } from '#framework/utils/GameUtils';
import '#framework/views/ViewAnimators';
import { PriceButton } from '#framework/widgets/PriceButton';
import { make } from '#schema/codec';
import { EnActivityType, EnRewardType, RewardItemSchema } from '#schema/pb';
import { PassReward } from '../PassReward';
import { PassCardSureViewController } from '../popups/PassCardSureViewController';
import '../popups/PassCardSureView';
import { openPass } from '../testing/openPass';
import './PassCardRemindView';
import { PassCardRemindViewController } from './PassCardRemindViewController';

function openOffer() {
  const event = openPass();
  const { stage, reach } = event;
  // The keys are the file names of the prefabs, since the loop below builds the registered paths
  // from them.
  const pieces = { pass_card_cell_bg: bg, pass_card_cell_reward: reward, pass_card_cell_count: count };
  for (const [name, draft] of Object.entries({ ...pieces, pass_card_remind_view: template })) {
    stage.prefab(`remote/-passCard/remind/${name}`, draft);
  }
  const offer = stage.controller(PassCardRemindViewController);
  reach(30);
  offer.showView({ activity: EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD });
  return { ...event, offer };
}

it('shows the current price of both tracks on the button that buys them', async () => {
  const { stage, offer } = openOffer();
  const row = HotsellModel.getModelById('170024') ?? expect.fail();
  // The price is replaced before the clock advances, so the expected ￥28 doesn't depend on the
  // configured price.
  vi.spyOn(row, 'price', 'get').mockReturnValue(28);
  await stage.seconds(1);
  const button = offer.getView()?.getNodeWithName('pay$Button');
  // Labels in hidden nodes are left out, because only the texts that the player can see matter
  // here.
  const visible = button?.getComponentsInChildren(Label).filter(({ node }) => node.activeInHierarchy);
  expect(visible?.map(({ text }) => text)).toEqual(['两张都要', '￥28']);
  expect(button?.getComponent(PriceButton)).toBeDefined();
});

it('claims the rewards of a track bought in the offer, but nothing after a purchase of another pass', async () => {
  const { stage, rules, registry, offer } = openOffer();
  await stage.seconds(1);
  const sums = () => offer.getPassCardReward(PassReward.Middle);
  expect([offer.offer, sums()]).toEqual([PassReward.Double, sums()]);

  // The event alone unlocks no track of this pass, so nothing may be claimed and the offer must
  // stay open.
  stage.entry.getManager(EventManager)?.dispatchEvent(EventName.PASSCAED_BUY_SUCCESS, PassReward.Middle);
  await stage.seconds(1);
  expect([rules.getClaimedIdsByType(PassReward.Middle), offer.isViewVisible]).toEqual([[], true]);

  // Taking the item unlocks the middle track. Its 30 reached levels are then claimed and the offer
  // closes, while the rewards of the normal track stay unclaimed.
  registry.takePassCard(make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_NATIONAL_PASS, itemId: '170007' }));
  await stage.seconds(1);
  expect([
    rules.getClaimedIdsByType(PassReward.Middle).length,
    rules.getClaimedIdsByType(PassReward.Normal),
    offer.isViewVisible,
  ]).toEqual([30, [], false]);
});

// The first text also selects the behavior of the mocked loader below, so it must match the string
// compared there. The second is the expected result: "stays" if the signal resolves, "goes" if it
// rejects.
it.each([
  ['is canceled by another touch', 'stays'],
  ["can't be loaded", 'goes'],
])('an offer whose prompt %s %s', async (fate, offer) => {
  const { stage } = openPass();
  const question = stage.controller(PassCardSureViewController);
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  // The real method is bound before the spy replaces it. Otherwise the mock would call itself.
  const load = assets.loadPrefabAsync.bind(assets);
  stage.prefab('remote/-passCard/remind/pass_card_sure_view', sure);
  vi.spyOn(assets, 'loadPrefabAsync').mockImplementation(async (path) => {
    // The delay of one second keeps the load pending when the requests are canceled after 0.3
    // seconds.
    await delayPromise(1);
    if (fate === "can't be loaded") throw new Error('offline');
    return load(path);
  });
  stage.tap();
  // Both outcomes become plain words right away, so a rejection during the wait below is already
  // handled.
  const asked = question.showViewSignal().then(
    () => 'stays',
    () => 'goes',
  );
  await stage.seconds(0.3);
  question.viewManager?.windowRequests.cancelAll();
  await stage.seconds(3);
  expect(await asked).toBe(offer);
});
