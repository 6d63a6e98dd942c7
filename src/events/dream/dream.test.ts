/*
 * Checks the rules of the dream path and the automatic opening of its page on a headless stage,
 * with the tables read from `content/tables`. Every test gets a new stage and save at the same
 * start time, and then calls `play` to choose the player's level and start the controller. From
 * there, the tests earn stars with `walk` and move the clock with `TickManager.syncTimestamp`
 * instead of waiting. The expected numbers for levels, gifts and energy depend on the tables, so a
 * change of the content can change them.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';
import { ZERO } from '#engine/math';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { readConfig } from '#tools/schema/packConfig';
import { DreamActivityController } from './DreamActivityController';
import './DreamActivityView';
import { DreamActivityViewController } from './DreamActivityViewController';
import { feature } from './feature';

/**
 * Timestamps are in seconds, so 48 * HOURS is the two days that the event lasts.
 */
const START = 1_800_000_000;
const HOURS = 3600;
const tables = readConfig(['content/tables']);

let stage: Stage;
let save: UserDataModel;
/**
 * Set by `play`, not by `beforeEach`, so `walk` can be used only after `play`.
 */
let path: DreamActivityController;
const walk = (stars: number) => path.tryAddValue(stars, ZERO);
const amount = (type: ResourceType) => save.resData.getResourceByType(type);

/**
 * The level must be set before `gameStart`, because the controller can join the event right there.
 */
function play(level: number): void {
  save.playerData.level = level;
  path = stage.controller(DreamActivityController);
  path.gameStart();
}

beforeEach(() => {
  stage = new Stage();
  ClientConfigManager.override(tables);
  TickManager.syncTimestamp(START);
  stage.entry.addManager(EventManager);
  save = stage.entry.addManager(PlayerManager).userData;
});

describe('the path', () => {
  it('starts when the player reaches its level, lasts two days and happens only once', () => {
    play(5);
    // At level 5, one below the join level, the code of the event is already needed, but the path
    // has not begun.
    expect([feature.concerns(save), path.isPlayable]).toEqual([true, false]);
    save.playerData.level = 6;
    path.tryJoinActivity();
    expect([path.isPlayable, path.timeLeft, path.canShowRuleView]).toEqual([true, 48 * HOURS, true]);
    TickManager.syncTimestamp(START + 48 * HOURS);
    expect([path.isPlayable, path.needSettle]).toEqual([false, true]);
    path.settle();
    path.tryJoinActivity();
    // The level is still 6 here, so it is the finished first run that keeps the player from
    // joining again.
    expect([path.isPlayable, path.needSettle, feature.concerns(save)]).toEqual([false, false, false]);
  });

  it.each([
    [5, false],
    [6, true],
    [7, false],
  ])('if its code is loaded late: a player at level %i joins: %s', (level, joins) => {
    play(level);
    expect(path.hasJoined).toBe(joins);
  });

  it('counts stars until its end', () => {
    play(6);
    // Zero, negative and NaN amounts must leave the total untouched, so only the 12 counts.
    for (const stars of [12, 0, -3, Number.NaN]) walk(stars);
    expect(path.data?.value).toBe(12);
    TickManager.syncTimestamp(START + 48 * HOURS);
    walk(5);
    expect(path.data?.value).toBe(12);
  });

  it('grants each gift only once', () => {
    play(6);
    const energy = amount(ResourceType.Power);
    walk(20);
    const [first, second] = path.nodes;
    expect(path.claimDueGifts()).toEqual([first, second]);
    // The first two gifts together give 15 energy. The second claim returns an empty list and adds
    // nothing.
    expect([path.claimDueGifts(), amount(ResourceType.Power)]).toEqual([[], energy + 15]);
    walk(40);
    expect(path.hasRedDot).toBe(true);
    TickManager.syncTimestamp(START + 50 * HOURS);
    // Two hours after the end, settling still grants the two gifts that the 40 additional stars
    // have reached.
    expect(path.settle()).toHaveLength(2);
    expect([path.settle(), amount(ResourceType.Power)]).toEqual([[], energy + 15 + 40]);
  });

  it('ends early if the player has received all gifts', () => {
    play(6);
    walk(10_000);
    path.claimDueGifts();
    // The clock has not moved, so receiving the last gift alone ends the event. It still has to be
    // settled, though no rewards are left.
    expect([path.isPlayable, path.needSettle, path.settle()]).toEqual([false, true, []]);
  });

  it('shows the progress to the first large gift that was not received', () => {
    play(6);
    const gifts = path.nodes.filter(({ type }) => type === 2);
    const [first, second] = [gifts[0]?.score ?? 0, gifts[1]?.score ?? 0];
    expect(path.giftProgress).toEqual({ gift: gifts[0], done: 0, total: first, bar: 0 });
    walk(1);
    expect(path.giftProgress.bar).toBe(0.08);
    walk(second);
    // Reaching a large gift is not enough to move on: until it is claimed, progress refers to the
    // first one, and the bar stops at 1 although `done` exceeds `total`.
    expect(path.giftProgress).toMatchObject({ gift: gifts[0], done: second + 1, bar: 1 });
    path.claimDueGifts();
    // Progress is now counted from the second large gift: the player has `second + 1` stars, which
    // leaves 1.
    expect(path.giftProgress).toMatchObject({ gift: gifts[2], done: 1 });
  });
});

it('opens the page automatically once a day, after ten minutes of play', () => {
  play(6);
  const page = stage.controller(DreamActivityViewController);
  page.gameStart();
  TickManager.syncTimestamp(START + 599);
  expect(page.canOnlineShowView()).toBe(false);
  TickManager.syncTimestamp(START + 600);
  // The elements are evaluated from left to right: the page is due, opening it uses up the day's
  // turn, and then it is no longer due.
  expect([page.canOnlineShowView(), page.tryOnlineShowView(), page.canOnlineShowView()]).toEqual([true, true, false]);
  page.tryResetTodayShowViewTag();
  // The reset clears the day's counter, but does not make the page due again at the same moment.
  expect([path.data?.todayShowViewTimes, page.canOnlineShowView()]).toEqual([0, false]);
});
