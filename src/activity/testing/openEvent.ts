import { vi } from 'vitest';
import { RulesPlay } from '#board/testing/RulesPlay';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';
import type { BaseController } from '#framework/classes/BaseController';
import type { NewClass } from '#framework/classes/registry';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { SDKManager } from '#platform/SDKManager';
import type { EnActivityType } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { ActivityCtrlManager } from '../ActivityCtrlManager';
import { ActivityManager } from '../ActivityManager';

const START = 1_800_000_000;
const HOUR = 3600;

let tables: ReturnType<typeof readConfig> | undefined;

interface EventRules extends BaseController {
  readonly activityType: EnActivityType;
}

interface StartOptions {
  readonly level?: number;
  /**
   * True to put the player on the main board. The result then contains `board`, with which a test can merge and produce
   * items.
   */
  readonly board?: true;
  /** True to call `gameStart()` of the rules. */
  readonly startsRules?: true;
}

export interface OpenEvent<Rules> {
  readonly stage: Stage;
  readonly rules: Rules;
  readonly save: UserDataModel;
  /** Replaces the event run with a new one that opens now and has this ID. */
  begin(run: number): void;
  /** Sets the clock to this many hours after the start of the first event run, then runs the game for 1.5 seconds. */
  at(hours: number): Promise<void>;
}

/**
 * Starts a live event with the game's own tables. Its first event run has the ID "1", can be played for 48 hours from
 * now, and stays online for 72 hours.
 */
export function openEvent<Rules extends EventRules>(
  type: NewClass<Rules>,
  options: StartOptions & { readonly board: true },
): OpenEvent<Rules> & { readonly board: RulesPlay };
export function openEvent<Rules extends EventRules>(type: NewClass<Rules>, options?: StartOptions): OpenEvent<Rules>;
export function openEvent<Rules extends EventRules>(
  type: NewClass<Rules>,
  { level = 20, board, startsRules }: StartOptions = {},
): OpenEvent<Rules> {
  const stage = new Stage();
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  tables ??= readConfig(['content/tables']);
  ClientConfigManager.override(tables);
  TickManager.syncTimestamp(START);
  const save = stage.entry.addManager(PlayerManager).userData;
  save.playerData.level = level;
  save.playerData.finishGuides.add('RookieChecker');
  const runs = stage.entry.addManager(ActivityManager);
  const controllers = stage.entry.addManager(ActivityCtrlManager);
  const play = board && new RulesPlay(stage);
  const rules = stage.controller(type);
  const begin = (run: number): void => {
    const [startTime, activityId] = [TickManager.timestamp, String(run)];
    const [endTime, endShowTime] = [startTime + 48 * HOUR, startTime + 72 * HOUR];
    const times = { startTime, endTime, startShowTime: startTime, endShowTime };
    ActivityManager.data = [{ activityId, type: rules.activityType, ...times }];
    runs.onInit();
    controllers.onGameStart();
  };
  const at = async (hours: number): Promise<void> => {
    TickManager.syncTimestamp(START + hours * HOUR);
    await stage.seconds(1.5);
  };
  begin(1);
  if (startsRules) rules.gameStart();
  return { stage, rules, save, begin, at, ...(play && { board: play }) };
}
