import './prepare';
import 'virtual:runtime';
import { startGame } from './start';

startGame(RUNTIME, RUNTIME_PLATFORM, { server: SERVER }).catch((error: unknown) => console.error(error));
