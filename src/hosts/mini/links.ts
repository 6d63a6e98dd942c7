import { openedLinks } from '#platform/openedLinks';
import { runtime } from './runtime';

/*
 * Stores the links with which the player opens the game or returns to it. This begins while the file is loaded, because
 * the runtime does not repeat a link that the player has opened during the start of the game.
 */

const { game } = runtime;
openedLinks.add(game.getLaunchOptionsSync?.().query);
game.onShow?.(({ query } = {}) => openedLinks.add(query));
