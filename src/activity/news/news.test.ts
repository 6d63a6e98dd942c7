/*
 * Tests the path of a notice from `showNotice` to its closing on a headless stage. `tell` logs in
 * `heard` when a notice shows and when it is gone; the tests let time pass with `stage.seconds`
 * and compare the log with the expected order.
 */
import { beforeEach, expect, it } from 'vitest';
import view from '#content/prefabs/remote/-activity/-news/event_news_view';
import { engine } from '#engine/Engine';
import '#framework/views/ViewAnimators';
import { Stage } from '#hosts/headless/Stage';
import './EventNewsView';
import { EventNewsViewController } from './EventNewsViewController';
import { type NoticeContent, showNotice } from './showNotice';

const TEMPLATE = 'remote/-activity/-news/event_news_view';

let stage: Stage;
let news: EventNewsViewController;
const heard: string[] = [];

const tell = (textKey: string, more: Partial<NoticeContent> = {}) => {
  const notice = showNotice({ textKey, ...more });
  void notice.whenShown.then(() => heard.push(`${textKey} shows`));
  void notice.whenClosed.then(() => heard.push(`${textKey} gone`));
  return notice;
};

beforeEach(() => {
  stage = new Stage();
  stage.prefab(TEMPLATE, view);
  news = stage.controller(EventNewsViewController);
  // The callbacks in `tell` write to this one array, so it is emptied between tests.
  heard.length = 0;
});

it('shows notices one after another and closes them, without blocking touches', async () => {
  tell('frenzy', { figure: ['fair/torrent', 'Torrent'] });
  tell('butterfly');
  await stage.seconds(1);
  expect([heard, engine.root.find('ground')?.active]).toEqual([['frenzy shows'], false]);
  await stage.seconds(4);
  expect(heard).toEqual(['frenzy shows', 'frenzy gone', 'butterfly shows', 'butterfly gone']);
});

it('closes after a tap, but ignores taps during the opening animation', async () => {
  engine.touches.start({ id: 1, location: { x: 9, y: 9 }, screen: { x: 9, y: 9 } });
  tell('rare', { closingMode: 'withTap' });
  const tap = () => news.getView()?.getNodeWithName('ground')?.emit('click');
  // After 0.1 seconds, the opening animation of 0.3 seconds is still running, so the tap below
  // must have no effect.
  await stage.seconds(0.1);
  expect(engine.touches.isTouched).toBe(false);
  tap();
  // Longer than the 10 seconds after which a 'whenTold' notice closes, to show that 'withTap' has
  // no such limit.
  await stage.seconds(20);
  expect(heard).toEqual(['rare shows']);
  tap();
  await stage.seconds(1);
  expect(heard).toEqual(['rare shows', 'rare gone']);
});

it('closes or skips a notice when its caller ends it, and closes a forgotten one after a while', async () => {
  const [first, late] = [tell('escape', { closingMode: 'whenTold' }), tell('late', { closingMode: 'whenTold' })];
  tell('forgotten', { closingMode: 'whenTold' });
  await stage.seconds(3);
  // Ended while it still waits behind `first`, so it is skipped. The log contains 'late shows' all
  // the same, because skipping also resolves `whenShown`.
  late.end();
  first.end();
  await stage.seconds(2);
  expect(heard).toEqual(['escape shows', 'escape gone', 'late shows', 'late gone', 'forgotten shows']);
  // The forgotten notice needs about 0.3 + 10 + 0.5 = 10.8 seconds. With the 2 seconds above, it
  // has had nearly 12.
  await stage.seconds(10);
  expect(heard.at(-1)).toBe('forgotten gone');
});

it("resolves `gone` if the prefab can't be loaded, and if there is no controller", async () => {
  stage.makeUnavailable(TEMPLATE);
  tell('lost');
  await stage.seconds(1);
  expect(heard).toEqual(['lost shows', 'lost gone']);
  new Stage();
  // The test would time out here if `whenClosed` stayed pending.
  await showNotice({ textKey: 'nobody' }).whenClosed;
});
