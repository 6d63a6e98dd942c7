import { openedLinks } from '#platform/openedLinks';
import { runtime } from './runtime';

/*
 * Stores the links with which the player opens the game or returns to it. The listener is added while the file is loaded.
 * Otherwise, it would miss a link that the player opens during the start of the game.
 */

const { game } = runtime;
let lastLink = '';

/**
 * Ignores a link that equals the last one. WeChat repeats the last link each time the player returns to the game, and
 * nothing tells this from a second tap on the same link.
 */
function addNew(query: Readonly<Record<string, string>> = {}): void {
  const link = JSON.stringify(query);
  if (link !== lastLink) openedLinks.add(query);
  lastLink = link;
}

addNew(game.getLaunchOptionsSync?.().query);
game.onShow?.(({ query } = {}) => addNew(query));
