import type { Callbacks } from '#hosts/mini/MiniGame';
import type { MiniGameDoubles, MiniGameName } from './machines';

/**
 * Creates test doubles of the logins of all mini games and quick games. `yes` creates a function of a runtime that
 * succeeds.
 */
export function miniLogins(
  player: string,
  yes: <Answer>(answer: Answer) => (callbacks: Callbacks<Answer>) => void,
): Readonly<Record<MiniGameName, MiniGameDoubles>> {
  return {
    wechat: { calls: { login: yes({ code: player }) } },
    qq: { calls: { login: yes({ code: player }) } },
    douyin: { publisher: { login: async () => ({ userToken: player, nickName: 'Mei' }) } },
    huawei: { calls: { gameLoginWithReal: yes({ playerId: player, gameAuthSign: 's', ts: 1 }) } },
    vivo: { calls: { login: yes({ data: { token: player } }) } },
    oppo: { calls: { login: yes({ data: { token: player } }) } },
  };
}
