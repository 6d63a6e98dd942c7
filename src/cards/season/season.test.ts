/*
 * Tests the windows of a card season against a simulated event: the settlement and introduction of
 * seasons, the picture book and the pass. Each test opens its own event, registers the prefabs it
 * needs and lets simulated seconds pass, because animations, timeouts and requests finish only
 * over time. Results are read from the visible nodes, the saved data and the callbacks. Several
 * tests also check that no input mask is left behind, since that would block the game.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import booklet from '#content/prefabs/remote/-card/intro/card_intro_view';
import introduction from '#content/prefabs/remote/-card/introduce/prefab/card_introduce_view';
import rules from '#content/prefabs/remote/-card/ruleview/card_rule_view';
import screen from '#content/prefabs/remote/-passcard/cardbattlepass/prefab/card_battlepass_view';
import rows from '#content/prefabs/remote/-passcard/cardbattlepass/prefab/rows';
import { engine } from '#engine/Engine';
import { classByName, type NewClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { PassCardController } from '#pass/PassCardController';
import { PassReward } from '#pass/PassReward';
import { make } from '#schema/codec';
import { EnRewardType, RewardItemSchema } from '#schema/pb';
import { introduceSeasons } from '../album/introduceSeasons';
import { CardController } from '../CardController';
import { CardGroupSelectType } from '../CardDefine';
import '../UserCardDataModel';
import './CardIntroduceView';
import './CardIntroView';
import { CardIntroduceViewController } from './CardIntroduceViewController';
import { CardIntroViewController } from './CardIntroViewController';
import { passRulesSeen } from './passRulesSeen';
import { seasonPassProgress } from './seasonPoints';
import './register';

/**
 * A container or mask that does not exist counts as not masked.
 */
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;

describe('the window about a season', () => {
  let event: OpenEvent<CardController>;
  let page: CardIntroduceViewController;
  const over = { type: CardGroupSelectType.MATCH, matchId: 's0001' };
  // A node counts as seen only if its parents are active too. A closed window or an unknown name
  // gives false.
  const isSeen = (name: string) => page.getView()?.node?.find(name)?.activeInHierarchy ?? false;
  const press = (name: string) => page.getView()?.node?.find(name)?.emit('click');

  beforeEach(() => {
    event = openEvent(CardController);
    // expect.fail throws, so the album is defined from here on.
    const album = event.rules.getMatchData('s0001') ?? expect.fail();
    // Together with the cards below, this makes 's0001' a season that has to be settled.
    album.setJoin();
    // Gives the player all cards of the first group, so that its reward can be claimed.
    for (const card of album.groupDatas[0]?.cardDatas ?? []) card.addCount();
    event.stage.prefab('remote/-card/introduce/prefab/card_introduce_view', introduction);
    page = event.stage.controller(CardIntroduceViewController);
  });

  it('stays open until the server has settled the season, sends one request at a time, and then calls back', async () => {
    const closed = vi.fn();
    page.onCloseHandle = closed;
    void page.showViewWithData(over);
    await event.stage.seconds(2);
    expect([isSeen('match_over_prompt_container'), isSeen('reward_btn')]).toEqual([true, false]);
    // Nine seconds in all, enough for four lines of 1.5 seconds and one second for the button.
    await event.stage.seconds(7);
    // Marks the album as the real request does on success, because the window leaves that to the
    // request.
    const settle = async (id: string) => {
      event.rules.getMatchData(id)?.setSettled();
      return id;
    };
    // The first request is refused and later ones settle the season.
    const ask = vi.spyOn(page, 'requestCardSeasonSettle').mockResolvedValueOnce(undefined).mockImplementation(settle);
    press('reward_btn');
    // This press comes while the first is still being handled, so it must not send a second
    // request.
    press('reward_btn');
    await event.stage.seconds(1);
    // After the refusal the button is still there and the season is still due.
    expect([ask.mock.calls.length, isSeen('reward_btn'), event.rules.getNeedSettleMatchData()?.matchId]).toEqual([
      1,
      true,
      's0001',
    ]);
    // Calls the third argument at once, as if the player had closed the reward box, so the window
    // can go on to close itself.
    const box = vi
      .spyOn(FunctionsUtils, 'showFullScreenRewardViewReOrder')
      .mockImplementation((...[, , done]) => done?.());
    press('reward_btn');
    await event.stage.seconds(2);
    // Only the first group is complete, so the box is expected to hold the rewards of that group
    // alone.
    const gift = FunctionsUtils.convertConfigPropsToPbDatas(
      event.rules.getMatchData('s0001')?.groupDatas[0]?.rewardPropId ?? '',
    );
    expect(box.mock.calls.map(([rewards]) => rewards?.length)).toEqual([gift.length]);
    // The callback came exactly once, with false because the player did not leave for the board.
    expect([closed.mock.calls, event.rules.getNeedSettleMatchData(), isMasked()]).toEqual([
      [[false]],
      undefined,
      false,
    ]);
  });

  it('skips a season in which the player has no cards', async () => {
    // Joined but without cards, unlike 's0001'.
    event.rules.getMatchData('s0002')?.setJoin();
    const openedSeasons: (string | undefined)[] = [];
    // Replaces the window: it settles the due album and calls back at once, so introduceSeasons
    // can go on to the next season.
    vi.spyOn(page, 'showViewWithData').mockImplementation(async ({ due }) => {
      if (due) openedSeasons.push(due.matchId);
      due?.setSettled();
      page.onCloseHandle?.(false);
    });
    await introduceSeasons();
    // 's0002' was never opened, yet no season is left to settle.
    expect([openedSeasons, event.rules.getNeedSettleMatchData()]).toEqual([['s0001'], undefined]);
  });

  it('does not open after the player has left the album page, but at the next visit', async () => {
    // With both seasons settled, no summary is due and the introduction of the current season is
    // next.
    for (const id of ['s0001', 's0002']) event.rules.getMatchData(id)?.setSettled();
    for (const leaves of [true, false]) {
      void introduceSeasons();
      // Cancels the request before the window has opened, as when the player leaves the page.
      if (leaves) page.viewManager?.windowRequests.cancelAll();
      await event.stage.seconds(2);
      // cardCollect is set when the window opens. It stays 0 after the cancelled visit, which is
      // why the second visit still shows the introduction.
      expect([page.isViewVisible, event.rules.userCardData?.cardCollect]).toEqual(leaves ? [false, 0] : [true, 1]);
    }
  });

  it("calls back even if it can't open", async () => {
    // Without its prefab the window can't be shown, so the callback has to come from the finally
    // block of showViewWithData.
    event.stage.makeUnavailable('remote/-card/introduce/prefab/card_introduce_view');
    const closed = vi.fn();
    page.onCloseHandle = closed;
    void page.showViewWithData(over);
    // Longer than the 6 seconds that the pictures may take.
    await event.stage.seconds(12);
    expect([closed.mock.calls, isMasked()]).toEqual([[[false]], false]);
  });
});

it('gives a reward when the introduction is closed for the first time, but not again', async () => {
  const { stage, save } = openEvent(CardController);
  stage.prefab('remote/-card/intro/card_intro_view', booklet);
  const book = stage.controller(CardIntroViewController);
  const energy = () => save.resData.getResourceByType(ResourceType.Power);
  // Collects three amounts: before the first reading, after it and after the second.
  const owned = [energy()];
  for (let reading = 0; reading < 2; reading++) {
    book.showView();
    await stage.seconds(1);
    book.hideView();
    // Leaves time for the reward and the delay of 0.3 seconds during which input is blocked.
    await stage.seconds(2);
    owned.push(energy());
  }
  // The first closing adds 30. The second adds nothing, because hadGuide is already set in the
  // save.
  expect([owned[1] === (owned[0] ?? 0) + 30, owned[2] === owned[1], isMasked()]).toEqual([true, true, false]);
});

describe("the season's pass", () => {
  let event: OpenEvent<BasePassCardViewController>;
  const pass = () => event.rules;
  const isSeen = (name: string) => pass().getView()?.node?.find(name)?.activeInHierarchy ?? false;

  // Sets the total directly and then adds 0 points, so that the level is worked out anew from that
  // total.
  const earn = (points: number) => {
    pass().passCardData.exp = points;
    pass().addExpAndUplevel(0);
  };

  beforeEach(() => {
    // Found by its registered name, because the import of './register' creates the entry and this
    // test has no class to import.
    event = openEvent(classByName('CardBattlepassViewController') as NewClass<BasePassCardViewController>);
    event.stage.controller(classByName('CardRuleViewController') as NewClass<BasePassCardViewController>);
    event.stage.prefab('remote/-card/ruleview/card_rule_view', rules);
    const folder = 'remote/-passcard/cardbattlepass/prefab';
    // The window and its rows lie in the same folder, so they are registered together.
    for (const [name, draft] of Object.entries({ ...rows, card_battlepass_view: screen })) {
      event.stage.prefab(`${folder}/${name}`, draft);
    }
    pass().gameStart();
  });

  // The share counts from the start of the season, levelProgress from the start of the level. With
  // 35 points the share is 35/50 = 0.7, but the level runs from 20 to 50, so its progress is 15/30
  // = 0.5. No points still show 0.01, and 1200 of 1000 is cut to 1.
  it.each([
    [0, 1, '0/20', 0.01, 0.01],
    [35, 2, '35/50', 0.7, 0.5],
    [1200, 20, '1200/1000', 1, 1],
  ])('with %i points is at level %i', (points, level, words, share, inLevel) => {
    earn(points);
    const standing = seasonPassProgress(pass());
    expect([pass().reachedLevels, standing.text, standing.share, standing.levelProgress]).toEqual([
      level,
      words,
      share,
      inLevel,
    ]);
  });

  it('shows its help window once in a season, then claims the new rewards', async () => {
    earn(85);
    pass().showView();
    await event.stage.seconds(8);
    // The rules are open and already marked as seen, while the rewards are still unclaimed:
    // claiming waits for the rules to close.
    expect([passRulesSeen.isSeen, pass().isHasUnGeted()]).toEqual([true, true]);
    // Closes the rules, after which the claim can start.
    engine.root.find('all_mask')?.emit('click');
    await event.stage.seconds(10);
    // The pass was not bought, so its price stays visible. With nothing left to claim, the button
    // for all rewards is hidden.
    expect([pass().isHasUnGeted(), isMasked(), isSeen('pay_btn_node'), isSeen('get_all_node')]).toEqual([
      false,
      false,
      true,
      false,
    ]);
  });

  it('sells nothing after the season, but still grants the rewards that were reached', async () => {
    earn(85);
    // Marked beforehand, so the rules do not hold up the claim.
    passRulesSeen.mark();
    // Moves the clock past the end of the season, as isOver confirms below.
    await event.at(49);
    pass().showView();
    await event.stage.seconds(12);
    expect([pass().isOver, pass().isHasUnGeted(), isSeen('pay_btn_node')]).toEqual([true, false, false]);
  });

  it('unlocks the season for which it was bought, even if the purchase is confirmed after its end', async () => {
    const registry = event.stage.controller(PassCardController);
    registry.gameStart();
    earn(85);
    // The confirmed purchase, which reaches the registry only after the next season has been
    // announced.
    const order = make(RewardItemSchema, {
      type: EnRewardType.REWARD_TYPE_NATIONAL_PASS,
      itemId: '170015',
      amount: 1,
    });
    await event.at(49);
    // A new purchase is refused after the end, although the pass itself has not been bought yet.
    expect([await pass().buyPassCard('170015'), pass().canBuy('170015')]).toEqual([false, true]);
    const now = TickManager.timestamp;
    // Already announced, but it starts later. The old season is therefore no longer the current
    // one when the order arrives.
    const next = { startShowTime: now, startTime: now + 3600, endTime: now + 7200, endShowTime: now + 9000 };
    const type = pass().activityType;
    // Same type, new id: only the id tells the two seasons apart.
    ActivityManager.data = [{ activityId: '2', type, ...next }];
    event.stage.entry.getManager(ActivityManager)?.onInit();
    expect(registry.takePassCard(order)).toBe(true);
    const [last, ...others] = event.save.passCardData.passCardDatas;
    // The order unlocks the old season '1' and also claims its four rewards on the high track.
    expect([last?.activityId, last?.heightPaied, last?.highClaimedIds.length]).toEqual(['1', true, 4]);
    // Neither another saved season nor the current pass may profit from the late order.
    expect(others.some(({ heightPaied }) => heightPaied)).toBe(false);
    expect(pass().getUnlockStateByType(PassReward.High)).toBe(false);
  });
});
