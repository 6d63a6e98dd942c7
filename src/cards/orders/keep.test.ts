/*
 * Tests the prompt that extends an order for diamonds, from the click on its button to the amount
 * that is left. A new event, prompt and order are set up before each test, and the view is already
 * shown when the test begins. The tests set the diamonds, click, and compare the amount, the calls
 * of the callback and the visibility of the prompt.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { LimitCardBoxTaskModel } from '#config/generated/models';
import keepView from '#content/prefabs/remote/-card/taskkeep/card_task_keep_view';
import { TaskState } from '#data/enums/TaskState';
import { Button } from '#engine/components/Button';
import { ResourceType } from '#framework/constants/ResourceDefine';
import '#framework/views/ViewAnimators';
import { CardController } from '../CardController';
import '../UserCardDataModel';
import './CardTaskKeepView';
import { CardTaskKeepViewController } from './CardTaskKeepViewController';
import { MatchCardTask } from './MatchCardTask';

let event: OpenEvent<CardController>;
let prompt: CardTaskKeepViewController;
let order: MatchCardTask;
const onPaid = vi.fn();
const diamonds = () => event.save.resData.getResourceByType(ResourceType.Diamond);
const confirm = () => prompt.getView()?.getComponentWithName('ensure_btn', Button)?.node.emit('click');

beforeEach(async () => {
  onPaid.mockReset();
  event = openEvent(CardController);
  event.stage.prefab('remote/-card/taskkeep/card_task_keep_view', keepView);
  prompt = event.stage.controller(CardTaskKeepViewController);
  order = new MatchCardTask(LimitCardBoxTaskModel.modelsArray[0] ?? expect.fail());
  order.taskState = TaskState.DoTasking;
  prompt.setDealTask(order);
  prompt.onDealBtnClick = onPaid;
  prompt.showView();
  await event.stage.seconds(1);
});

// The price is 8 diamonds: 20 leave 12, exactly 8 are enough and leave 0, and 7 stay untouched
// while the prompt remains open.
it.each([
  [20, 20 - 8, 1],
  [8, 0, 1],
  [7, 7, 0],
])('with %i diamonds, leaves %i and extends the order %i times', (held, left, times) => {
  event.save.resData.setResourceByType(ResourceType.Diamond, held);
  confirm();
  expect([diamonds(), onPaid.mock.calls.length, prompt.isViewVisible]).toEqual([left, times, times === 0]);
});

// The 20 diamonds would be enough, so only the end of the season can stop the payment. Here the
// prompt closes, unlike when there are too few diamonds.
it('takes no diamonds if the season has ended while the prompt was open', async () => {
  event.save.resData.setResourceByType(ResourceType.Diamond, 20);
  await event.at(49);
  confirm();
  expect([diamonds(), onPaid.mock.calls.length, prompt.isViewVisible]).toEqual([20, 0, false]);
});
