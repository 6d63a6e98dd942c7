/*
 * Sets up globals, loads the runtime's code and starts the game, in import order.
 */
import './prepare';
import 'virtual:runtime';
import { startGame } from './start';
import { machine } from './thisMachine';

startGame(machine, RUNTIME_PLATFORM, { server: SERVER, picture: START_PICTURE, texts: BUILD_TEXTS }).catch(
  (error: unknown) => console.error(error),
);
