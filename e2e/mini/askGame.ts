import type { Publisher } from '#hosts/mini/douyin/Publisher';
import type { WebHost } from '#hosts/web/WebHost';

/* The publisher's module in the builds of the play: lets the play look into the game. */

const world = globalThis as unknown as { douyinLibrary?: Publisher; askGame: unknown };

export const douyin = world.douyinLibrary;

/** The canvas fills the page. */
const host = { canvas: { getBoundingClientRect: () => ({ left: 0, top: 0 }) } } as unknown as WebHost;

world.askGame = async (call: 'find' | 'state' | 'idle', ...words: [string]) => {
  // Only now: the module runs before the game.
  const { GameHandle } = await import('#hosts/web/gameHandle');
  return new GameHandle(host)[call](...words);
};
