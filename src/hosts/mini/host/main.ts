import './prepare';
import 'virtual:runtime';
import { startGame } from './start';

startGame(RUNTIME, RUNTIME_PLATFORM, { server: SERVER, picture: START_PICTURE }).catch((error: unknown) =>
  console.error(error),
);
