import type { Publisher } from '#hosts/mini/douyin/Publisher';
import type { WebHost } from '#hosts/web/WebHost';

/*
 * The tested builds contain this module in place of the publisher's own libraries. The tests read the state of the game
 * through `askGame`.
 */

const world = globalThis as unknown as { douyinLibrary?: Publisher; askGame: unknown };

export const douyin = world.douyinLibrary;

/** Host for `GameHandle`, with a canvas that starts at the top left corner of the page. */
const host = { canvas: { getBoundingClientRect: () => ({ left: 0, top: 0 }) } } as unknown as WebHost;

world.askGame = async (call: 'find' | 'state' | 'idle', ...words: [string]) => {
  // Imported late, because this module runs before the game.
  const { GameHandle } = await import('#hosts/web/gameHandle');
  return new GameHandle(host)[call](...words);
};
