import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { MainScene } from '#launcher/MainScene';
import type { HeadlessGame } from './HeadlessGame';
import { findLoginButton } from './loginScreen';
import { openButtons } from './readScreen';

/** Longest time that a player sees neither a button nor any progress. */
const MAX_IDLE_SECONDS = 35;
const MAX_SECONDS = 600;
const SECONDS_BETWEEN_TAPS = 1;
const SETTLE_SECONDS = 2;

/** Windows without a button that say why the server has refused the login. */
const REFUSAL_WINDOWS = /\/(login_tips_view|login_ban_prompt_view)\//;

/**
 * How the start has ended: the game is open, it was closed or has restarted, the player reads that the server refuses the
 * login, or the player can't continue.
 */
export type StartResult = 'open' | 'left' | 'refused' | `stuck: ${string}`;

/** Starts the game, and taps the buttons that a player would tap until the first page is open. */
export async function playStart(game: HeadlessGame): Promise<StartResult> {
  await game.start();
  let lastScreen = '';
  let idleSeconds = 0;
  for (let seconds = 0; seconds < MAX_SECONDS; seconds += SECONDS_BETWEEN_TAPS) {
    const button = findLoginButton();
    if (button) await game.tap(button);
    await game.wait(SECONDS_BETWEEN_TAPS);
    const isOpen = MainScene.loadComplete;
    // Some requests are only sent after the first page has appeared.
    if (isOpen) await game.wait(SETTLE_SECONDS);
    if (game.hasReloaded) return 'left';
    if (isOpen) return 'open';
    const screen = readTexts();
    idleSeconds = button || screen !== lastScreen ? 0 : idleSeconds + SECONDS_BETWEEN_TAPS;
    lastScreen = screen;
    if (idleSeconds <= MAX_IDLE_SECONDS) continue;
    return openButtons().some(({ path }) => REFUSAL_WINDOWS.test(path)) ? 'refused' : `stuck: ${screen}`;
  }
  return `stuck: ${lastScreen}`;
}

/** Returns all visible texts, such as the percentage of the progress bar. */
export function readTexts(): string {
  const texts: string[] = [];
  engine.root.walk((node) => {
    const { text } = node.getComponent(Label) ?? {};
    if (node.activeInHierarchy && text) texts.push(text);
    return node.activeInHierarchy;
  });
  return [...texts, ...openButtons().map(({ name }) => `[${name}]`)].join(' | ');
}
