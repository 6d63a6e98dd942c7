import { expect, test } from 'vitest';
import { createPlayerSave } from '../players/playerOptions';
import { RUNTIMES, type RuntimeName } from './runtimes';
import { CLOSED_SERVER, callFault, cut, requestFault, type StartFault, StartTrial, type Visit } from './StartTrial';

/** The function with which each runtime logs the player in. Web pages have none. */
const LOGINS: Partial<Record<RuntimeName, string>> = {
  wechat: 'login',
  qq: 'login',
  douyin: 'login',
  huawei: 'gameLoginWithReal',
  vivo: 'login',
  oppo: 'login',
  taptap: 'sdk/MqawSdkUtil.login',
  hykb: 'sdk/MqawSdkUtil.login',
  mpg233: 'onLogin',
  none: 'onLogin',
  nb: 'nb/NBMainActivity.login',
  DN: 'login',
  apple: 'WXLogin.startAuthRequest',
};
const VERSION = 'NC_GAME_VERSION_CONFIG';

function startsOn(runtime: RuntimeName): (readonly [Visit, ...StartFault[]])[] {
  const { [runtime]: login } = LOGINS;
  return [
    ['new', requestFault('create', 'refused'), ...(login ? [callFault(login, 'refused')] : [])],
    ['soon', requestFault(VERSION, 'refused'), cut(9, 60)],
    ['later', requestFault(VERSION, 'web page'), requestFault('create', 'unanswered')],
    ['reinstalled', requestFault(VERSION, 'unanswered'), ...(login ? [callFault(login, 'twice')] : [])],
    ...(/taptap|hykb|web/.test(runtime) ? [['soon', CLOSED_SERVER] as const] : []),
  ];
}

test.each(RUNTIMES.filter((name) => name !== 'apple'))(
  '%s: opens the right account although something fails during the start',
  async (runtime) => {
    const trial = await StartTrial.begin(runtime, { played: await createPlayerSave({ level: '2', guides: 'done' }) });
    const failures: string[] = [];
    for (const [visit, ...faults] of startsOn(runtime)) {
      const problems = await trial.visit(visit, ...faults);
      if (problems.length) failures.push(`${visit}, ${faults.map(({ name }) => name).join(' and ')}: ${problems}`);
    }
    await trial.end();
    expect(failures).toEqual([]);
  },
);
