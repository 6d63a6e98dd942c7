import { expect, it } from 'vitest';
import bg from '#content/prefabs/remote/-passCard/remind/pass_card_cell_bg';
import count from '#content/prefabs/remote/-passCard/remind/pass_card_cell_count';
import reward from '#content/prefabs/remote/-passCard/remind/pass_card_cell_reward';
import template from '#content/prefabs/remote/-passCard/remind/pass_card_remind_view';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import '#framework/views/ViewAnimators';
import { make } from '#schema/codec';
import { EnActivityType, EnRewardType, RewardItemSchema } from '#schema/pb';
import { PassReward } from '../PassReward';
import { openPass } from '../testing/openPass';
import './PassCardRemindView';
import { PassCardRemindViewController } from './PassCardRemindViewController';

it('the last offer claims what its own track pays, and nothing when another pass has sold something', async () => {
  const { stage, rules, registry, reach } = openPass();
  const pieces = { pass_card_cell_bg: bg, pass_card_cell_reward: reward, pass_card_cell_count: count };
  for (const [name, draft] of Object.entries({ ...pieces, pass_card_remind_view: template })) {
    stage.prefab(`remote/-passCard/remind/${name}`, draft);
  }
  const offer = stage.controller(PassCardRemindViewController);
  reach(30);
  offer.showView({ activity: EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD });
  await stage.seconds(1);
  const sums = () => offer.getPassCardReward(PassReward.Middle);
  expect([offer.offer, sums()]).toEqual([PassReward.Double, sums()]);

  stage.entry.getManager(EventManager)?.dispatchEvent(EventName.PASSCAED_BUY_SUCCESS, PassReward.Middle);
  await stage.seconds(1);
  expect([rules.getClaimedIdsByType(PassReward.Middle), offer.isViewVisible]).toEqual([[], true]);

  registry.takePassCard(make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_NATIONAL_PASS, itemId: '170007' }));
  await stage.seconds(1);
  expect([
    rules.getClaimedIdsByType(PassReward.Middle).length,
    rules.getClaimedIdsByType(PassReward.Normal),
    offer.isViewVisible,
  ]).toEqual([30, [], false]);
});
