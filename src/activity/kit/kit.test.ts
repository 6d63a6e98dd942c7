import { beforeEach, expect, it } from 'vitest';
import { eventCell, eventWindow } from '#content/prefabs/kit/event';
import { icon } from '#content/prefabs/kit/picture';
import { rulePage } from '#content/prefabs/kit/rules';
import { savedRecord } from '#data/savedRecord';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { node } from '#engine/prefab/builder';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BaseManager } from '#framework/BaseManager';
import { Entry } from '#framework/Entry';
import { classByName, type NewClass, registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import type { BaseViewController } from '#framework/views/BaseViewController';
import '#framework/views/ViewAnimators';
import { EnActivityType, RankDataSchema } from '#schema/pb';
import { BaseActivityController } from '../BaseActivityController';
import { popupByName } from '../popups/Popup';
import { type OpenEvent, openEvent } from '../testing/openEvent';
import { EventCell } from './EventCell';
import { EventPageController } from './EventPageController';
import { registerOpeningPage } from './openingPage';
import { registerRulePage } from './rulePage';
import { SeenInRun } from './SeenInRun';

/* A small live event made of the kit: a fair. */

const EVENT = EnActivityType.ACTIVITY_TYPE_BINGO;

class Fair extends BaseActivityController {
  readonly activityType = EVENT;
  readonly record = new (savedRecord(RankDataSchema, { activityId: '', hasSelectedGroup: false }))();
}

registerClass('FairView')(
  class extends BaseView {
    viewPrefabDirectory = () => 'fair';
  },
);
@registerClass('FairViewController')
class FairPage extends EventPageController<BaseView> {
  protected get rules(): Fair | undefined {
    return Entry.getController(Fair);
  }
}

class FairCell extends EventCell {
  protected readonly template = 'fair/fair_cell';
  protected readonly rules = Entry.getController(Fair);
  protected openPage = () => page.showView();
  protected refresh = () => this.setText('score', '3/4');
}

const opened = new SeenInRun('fair_opened', EVENT);
registerOpeningPage('FairOpenView', {
  folder: 'fair',
  event: EVENT,
  popup: 'FairOpenTask',
  opens: { seen: opened, isDue: () => event.rules.isPlayable },
  ends: { seen: new SeenInRun('fair_over', EVENT), isDue: () => event.rules.isActivityEnd, shows: () => ({ won: 7 }) },
});
registerRulePage('FairRuleView', { folder: 'fair', seen: new SeenInRun('fair_rules', EVENT) });

@registerClass('TabBarManager')
class Tabs extends BaseManager {
  readonly isInMainModule = true;
  readonly visits: string[] = [];
  readonly currentTabViewController = { isInTabBarStage: () => false };
  jumpToMainBoard = () => this.visits.push('board');
}

let event: OpenEvent<Fair>;
let page: FairPage;
let tabs: Tabs;
const isDue = () => popupByName('FairOpenTask')?.isDue();
const open = async (name: string) => {
  const controller = event.stage.controller(classByName(name) as NewClass<BaseViewController>);
  controller.showView();
  await event.stage.seconds(1);
  return { controller, view: controller.getView() ?? expect.fail() };
};

beforeEach(() => {
  event = openEvent(Fair);
  tabs = event.stage.entry.addManager(Tabs);
  const { stage } = event;
  stage.prefab('fair/fair_view', node('fair_view'));
  stage.prefab('fair/fair_cell', eventCell('fair_cell', { shows: icon('prize', 80) }));
  const result = [node('won', {}, [])];
  stage.prefab(
    'fair/fair_open_view',
    eventWindow('fair_open_view', { title: '集市', stage: [], words: '', go: '去', result }),
  );
  const steps = ['一', '二', '三'].map((words) => ({ shows: [], words }));
  const go = { name: 'go_btn', label: '好' };
  stage.prefab('fair/fair_rule_view', rulePage('fair_rule_view', { title: '规则', mask: 'all_mask', go, steps }));
  page = stage.controller(FairPage);
  page.gameStart();
});

it('introduces itself once in a run, leads to the board, and looks back when it is over', async () => {
  expect(isDue()).toBe(true);
  const { view } = await open('FairOpenViewController');
  view.getNodeWithName('goto_btn')?.emit('click');
  await event.stage.seconds(1);
  expect([isDue(), tabs.visits]).toEqual([false, ['board']]);
  await event.at(49);
  expect(isDue()).toBe(true);
  const { view: over } = await open('FairOpenViewController');
  expect([over.getNodeWithName('off_line_layer')?.active, isDue()]).toEqual([true, false]);
  event.begin(2);
  expect(isDue()).toBe(true);
});

it('explains its rules one after another once in a run; a tap brings the rest, the next one closes', async () => {
  const { controller, view } = await open('FairRuleViewController');
  const sizes = () => view.getNodeWithName('nodes')?.children.map(({ scaleX }) => scaleX) ?? [];
  const tap = () => view.getNodeWithName('all_mask')?.emit('click');
  expect(sizes()).toEqual([1, expect.any(Number), 0]);
  tap();
  expect([sizes(), controller.isViewVisible]).toEqual([[1, 1, 1], true]);
  tap();
  await event.stage.seconds(1);
  expect(controller.isViewVisible).toBe(false);
  controller.showView();
  await event.stage.frames(2);
  expect(sizes()).toEqual([1, 1, 1]);
});

it('lets nobody in too early, too low or too late, and sees everybody out at its end', async () => {
  const tries = async () => {
    page.showView();
    await event.stage.seconds(1);
    return page.getView()?.isActive() ?? false;
  };
  event.save.playerData.level = 9;
  expect(await tries()).toBe(false);
  event.save.playerData.level = 10;
  expect(await tries()).toBe(true);
  await event.at(49);
  expect([page.getView()?.isActive(), await tries()]).toEqual([false, false]);
});

it('stands among the orders, with its time, and leads to its page', async () => {
  const template = await Entry.getManager(AssetsManager)?.loadPrefabAsync('fair/fair_cell');
  const cell = new FairCell();
  const made = instantiate(template ?? expect.fail());
  engine.root.addChild(made);
  cell.bindNode(made);
  await event.at(1);
  const read = (name: string) => made.find(name)?.getComponent(Label)?.text;
  expect([read('score'), read('time_label'), cell.getViewRect().width]).toEqual(['3/4', '1天22时', 132]);
  made.find('click_btn')?.emit('click');
  await event.stage.seconds(1);
  expect(page.getView()?.isActive()).toBe(true);
});
