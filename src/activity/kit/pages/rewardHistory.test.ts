/*
 * Runs the reward history window on a headless stage, from stored entries to the label texts a
 * player would read. The window and the test share one `RewardHistory`, whose entries live in a
 * module variable, so whatever the test adds appears when the window next opens. The window is
 * opened empty, closed, filled and opened again, and then turned to its second page.
 */
import { expect, it, vi } from 'vitest';
import { prizeBook } from '#content/prefabs/kit/prizeBook';
import { Label } from '#engine/components/Label';
import type { Node } from '#engine/Node';
import { classByName, type NewClass } from '#framework/classes/registry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import '#framework/views/ViewAnimators';
import { Stage } from '#hosts/headless/Stage';
import { make } from '#schema/codec';
import { EnRewardType, RewardItemSchema } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { RewardHistory } from './RewardHistory';
import { registerRewardHistory } from './rewardHistoryPage';

interface Won {
  readonly amounts: readonly number[];
  readonly time: number;
}

let won: readonly Won[] = [];
/**
 * `add` writes a new array instead of changing the old one, so `entries` must read `won` again on
 * each call.
 */
const book = new RewardHistory<Won>({ entries: () => won, write: (entries) => (won = entries), most: 20 });
registerRewardHistory<Won>('FairRecordView', {
  folder: 'fair',
  book: () => book,
  createRow: ({ amounts, time }) => ({
    time,
    rewards: amounts.map((amount) => make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_DIAMOND, amount })),
    showsAllRewards: amounts.length > 1,
  }),
});

/**
 * Texts of the visible labels in a row. Hidden labels are left out, so a single prize of 1 yields
 * only its time.
 */
const told = (row: Node): string[] =>
  ['thing_0/count', 'thing_1/count', 'time'].flatMap((path) => {
    const label = row.child(path);
    return label?.activeInHierarchy ? (label.getComponent(Label)?.text ?? []) : [];
  });

it('shows the newest prizes first, page by page', async () => {
  const stage = new Stage();
  stage.prefab('fair/fair_record_view', prizeBook('fair_record_view', { title: '奖品', rows: 5 }));
  const shown = vi.spyOn(RewardManager, 'showReward').mockReturnValue();
  const controller = stage.controller(classByName('FairRecordViewController') as NewClass<BaseViewController>);
  const open = async () => {
    controller.showView();
    await stage.seconds(1);
    return controller.getView() ?? expect.fail();
  };
  const read = (view: Awaited<ReturnType<typeof open>>) => ({
    rows: view
      .getNodeWithName('rows')
      ?.children.filter(({ active }) => active)
      .map(told),
    page: view.getNodeWithName('page')?.getComponent(Label)?.text,
    arrows: ['left_btn', 'right_btn'].map((name) => view.getNodeWithName(name)?.active),
  });
  const empty = await open();
  // With no entries the page index is clamped to 0, which gives "1/0". The window hides this
  // label, but `read` doesn't check that.
  expect(read(empty)).toEqual({ rows: [], page: '1/0', arrows: [false, false] });
  controller.hideView();
  await stage.seconds(1);

  // Built in local time, as the window formats it, so the expected texts hold in any time zone.
  const at = (month: number, day: number, hours: number, minutes: number) =>
    new Date(2026, month - 1, day, hours, minutes).getTime() / 1000;
  for (let day = 1; day <= 5; day++) book.add({ amounts: [1], time: at(3, day, 23, 59) });
  // Seven entries on five rows make two pages, with days 2 and 1 on the second.
  book.add({ amounts: [3], time: at(3, 8, 9, 5) }, { amounts: [1, 20], time: at(3, 8, 9, 5) });
  const view = await open();
  const first = read(view);
  expect(first).toMatchObject({ page: '1/2', arrows: [false, true] });
  expect(first.rows?.slice(0, 3)).toEqual([['×3', '3.8  09:05'], ['×1', '×20', '3.8  09:05'], ['3.5  23:59']]);
  view.getNodeWithName('right_btn')?.emit('click');
  expect(read(view)).toEqual({ rows: [['3.2  23:59'], ['3.1  23:59']], page: '2/2', arrows: [true, false] });
  expect(shown).toHaveBeenCalled();
});
