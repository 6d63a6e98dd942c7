/*
 * Runs every runtime through a series of visits in which chosen steps of the start fail, and
 * expects no visit to report a problem. The faults come from a table of login functions per
 * runtime, combined with faults of server requests that all runtimes share.
 */
import { expect, test } from 'vitest';
import { createPlayerSave } from '../players/playerOptions';
import { RUNTIMES, type RuntimeName } from './runtimes';
import {
  CLOSED_SERVER,
  callFault,
  cut,
  MISSING_ACCOUNT,
  requestFault,
  type StartFault,
  StartTrial,
  type Visit,
} from './StartTrial';

/** The functions with which runtimes log the player in, and check whether a child may play. Web pages have none. */
const CALLS: Partial<Record<RuntimeName, { readonly login: string; readonly nameCheck?: string }>> = {
  wechat: { login: 'login' },
  qq: { login: 'login' },
  douyin: { login: 'login' },
  huawei: { login: 'gameLoginWithReal' },
  vivo: { login: 'login' },
  oppo: { login: 'login' },
  taptap: { login: 'sdk/MqawSdkUtil.login', nameCheck: 'sdk/MqawSdkUtil.realName' },
  hykb: { login: 'sdk/MqawSdkUtil.login', nameCheck: 'sdk/HykbHelper.setUserId' },
  mpg233: { login: 'onLogin' },
  none: { login: 'onLogin' },
  nb: { login: 'nb/NBMainActivity.login' },
  DN: { login: 'login' },
  apple: { login: 'WXLogin.startAuthRequest', nameCheck: 'TapTapHelper.setUserId:' },
};
const VERSION = 'NC_GAME_VERSION_CONFIG';

/**
 * Each row is one visit with its faults, and the rows run in this order. For example, taptap gets
 * five visits: the four common ones, including a refused login and an unanswered name check, and
 * then one with the closed server.
 */
function startsOn(runtime: RuntimeName): (readonly [Visit, ...StartFault[]])[] {
  // A runtime without an entry, such as web, gets neither name, so its rows leave out the login
  // and name check faults.
  const { login, nameCheck } = CALLS[runtime] ?? {};
  return [
    ['new', MISSING_ACCOUNT, requestFault('create', 'refused'), ...(login ? [callFault(login, 'refused')] : [])],
    ['soon', requestFault(VERSION, 'refused'), ...(nameCheck ? [callFault(nameCheck, 'unanswered')] : []), cut(9, 60)],
    ['later', requestFault(VERSION, 'web page'), requestFault('create', 'unanswered'), MISSING_ACCOUNT],
    ['reinstalled', requestFault(VERSION, 'unanswered'), ...(login ? [callFault(login, 'twice')] : [])],
    ...(runtime === 'taptap' ? [['soon', CLOSED_SERVER] as const] : []),
    ...(/web|wechat|apple/.test(runtime) ? [['later', requestFault('create', 'unknown account')] as const] : []),
  ];
}

test.each(RUNTIMES)('%s: opens the right account although some steps of the start fail', async (runtime) => {
  const trial = await StartTrial.begin(runtime, { played: await createPlayerSave({ level: '2', guides: 'done' }) });
  const failures: string[] = [];
  // All visits share one trial, so their order matters.
  for (const [visit, ...faults] of startsOn(runtime)) {
    const problems = await trial.visit(visit, ...faults);
    // Problems are collected instead of thrown, so one run names every failing visit with its
    // faults.
    if (problems.length) failures.push(`${visit}, ${faults.map(({ name }) => name).join(', ')} -> ${problems}`);
  }
  await trial.end();
  expect(failures).toEqual([]);
});
