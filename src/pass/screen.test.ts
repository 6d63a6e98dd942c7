/*
 * Tests the page of the main pass by playing it on a simulated stage. Before each test a new pass
 * is opened, the prefabs are registered and the scroll of the first opening is switched off. A
 * test then usually reaches some levels, opens the page, lets time pass, and reads nodes, scroll
 * offsets and claimed rewards. The helpers look up the current view at each call, because the pass
 * is replaced between tests.
 */
import { beforeAll, beforeEach, expect, it } from 'vitest';
import ground from '#content/prefabs/remote/-passCard/-mainPassCard/passCard/Prefab/bgitem';
import ground2 from '#content/prefabs/remote/-passCard/-mainPassCard/passCard/Prefab/bgitem2';
import item from '#content/prefabs/remote/-passCard/-mainPassCard/passCard/Prefab/item';
import screen from '#content/prefabs/remote/-passCard/-mainPassCard/passCard/Prefab/main_pass_card_view';
import { Label } from '#engine/components/Label';
import { ScrollView } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { loadTexts } from '#hosts/headless/contentFiles';
import '#framework/views/ViewAnimators';
import { PassReward } from './PassReward';
import { type OpenPass, openPass } from './testing/openPass';

const FOLDER = 'remote/-passCard/-mainPassCard/passCard/Prefab';

let event: OpenPass;
const view = () => event.rules.getView();
const rows = (): readonly Node[] => {
  const all: Node[] = [];
  // The search doesn't go into a row once it is found. Rows that exist but are hidden are removed
  // afterwards.
  const visit = (node: Node) => (node.name === 'item' ? all.push(node) : node.children.forEach(visit));
  view()?.node?.children.forEach(visit);
  return all.filter((row) => row.activeInHierarchy);
};
/**
 * Sends the click straight to the node, so the position of the button and the mask play no part.
 * Without a row, the whole page is searched.
 */
const press = (name: string, row?: Node) => (row ?? view()?.node)?.find(name)?.emit('click');
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;

beforeAll(loadTexts);
beforeEach(() => {
  event = openPass();
  for (const [name, draft] of Object.entries({ item, bgitem: ground, bgitem2: ground2, main_pass_card_view: screen })) {
    event.stage.prefab(`${FOLDER}/${name}`, draft);
  }
  // Otherwise the page would first scroll through all levels, which would disturb the rows and
  // offsets that most tests read.
  event.rules.firstOpen = false;
});

async function open(hasNewLevel?: boolean): Promise<void> {
  event.rules.showView(hasNewLevel);
  await event.stage.seconds(1);
}

it('creates nodes only for visible levels', async () => {
  event.reach(110);
  await open();
  const first = rows().length;
  const list = view()?.getComponentWithName('scroll_view', ScrollView);
  expect([event.rules.showModels.length > 100, first < 10]).toEqual([true, true]);
  // The last step goes back from the end to the middle, so the limit is checked for scrolling in
  // both directions.
  for (const share of [0.3, 0.7, 1, 0.5]) {
    await list?.scrollTo({ y: (list?.maxOffset.y ?? 0) * share });
    expect(rows().length).toBeLessThan(10);
  }
});

it('shows the next level and the missing points above the list', async () => {
  event.reach(3);
  await open();
  const words = ['level_label', 'goal_label'] as const;
  expect(words.map((name) => view()?.getComponentWithName(name, Label)?.text)).toEqual([
    '4',
    expect.stringMatching(/^再得 \d+ 枚花徽章，就有新礼物$/),
  ]);
});

it('offers only the next level for diamonds', async () => {
  event.reach(3);
  await open();
  const hinted = rows().filter((row) => row.find('sell_hint')?.active);
  // With three levels reached, the level for sale has index 3, and its label shows index + 1 = 4.
  expect(hinted.map((row) => row.find('level_label')?.getComponent(Label)?.text)).toEqual(['4']);
});

it('claims a reward when any part of its light is tapped, and all others with one button', async () => {
  event.reach(4);
  await open();
  const glows = rows().map((row) => row.find('normal')?.find('ready'));
  // The factors put the tap close to one edge of the light in the first row, and close to the
  // opposite edge in the second.
  for (const [row, edge] of [0.48, -0.48].entries()) {
    event.stage.tap(glows[row]?.toWorld({ x: 0, y: edge * (glows[row]?.height ?? 0) }));
    await event.stage.seconds(0.2);
  }
  expect(event.rules.getClaimedIdsByType(PassReward.Normal)).toEqual(['440001', '440002']);
  press('getAllBtn');
  await event.stage.seconds(0.2);
  expect([event.rules.isHasUnGeted(), view()?.getNodeWithName('getAllBtn')?.active]).toEqual([false, false]);
});

it('animates and claims a new level, and never blocks touches after a touch or after closing', async () => {
  event.reach(4);
  await open(true);
  expect(event.rules.isHasUnGeted()).toBe(true);
  // The page claims the rewards itself after the animation. They are still unclaimed one second
  // after opening, and gone once the animation has had time to end.
  await event.stage.seconds(9);
  expect(event.rules.isHasUnGeted()).toBe(false);
  event.rules.hideView();
  event.reach(5);
  await open(true);
  event.stage.tap();
  await event.stage.seconds(0.5);
  const list = view()?.getComponentWithName('scroll_view', ScrollView);
  // The touch cuts the animation short, so the claim is already done after half a second. The new
  // level 5 has index 4, and the page scrolls to the row before it, which gives an offset of three
  // rows.
  expect([event.rules.isHasUnGeted(), list?.offset.y]).toEqual([false, 3 * (rows()[0]?.height ?? 0)]);
  event.rules.hideView();
  event.reach(6);
  await open(true);
  event.rules.hideView();
  await event.stage.seconds(9);
  // The page was closed before its claim, so level 6 with index 5 stays unclaimed. The long wait
  // shows that the interrupted animation leaves no mask behind.
  expect([event.rules.getUnGetedIndex(), isMasked()]).toEqual([5, false]);
});

it('scrolls through all levels when it opens for the first time, until the first touch', async () => {
  event.rules.firstOpen = true;
  await open();
  await event.stage.seconds(1);
  const list = view()?.getComponentWithName('scroll_view', ScrollView);
  expect([isMasked(), (list?.offset.y ?? 0) > 0]).toEqual([true, true]);
  event.stage.tap();
  await event.stage.seconds(0.5);
  expect([isMasked(), list?.offset.y]).toEqual([false, 0]);
  // The extra wait proves that the stopped scroll doesn't start again later.
  await event.stage.seconds(5);
  expect([list?.offset.y, event.rules.firstOpen]).toEqual([0, false]);
});

it('can be closed immediately while it scrolls through the levels', async () => {
  event.rules.firstOpen = true;
  await open();
  // A tap at the button's position is used instead of press, because the touch must work while the
  // mask is visible.
  event.stage.tap(view()?.getNodeWithName('close_btn')?.worldPosition);
  await event.stage.seconds(1);
  expect([view()?.isActive() ?? false, isMasked()]).toEqual([false, false]);
});

it('stays open for claims after the end of the season, and closes when the event disappears', async () => {
  // The button to continue is hidden while rewards can be claimed, so they are claimed first.
  await event.rules.getAllRewards();
  await open();
  const canContinue = () => view()?.getNodeWithName('collectBtn')?.active;
  expect(canContinue()).toBe(true);
  await event.at(49);
  // The page stays active here, but the button needs an open pass and therefore disappears.
  expect([view()?.isActive(), canContinue()]).toEqual([true, false]);
  await event.at(73);
  expect([view()?.isActive() ?? false, isMasked()]).toEqual([false, false]);
});
