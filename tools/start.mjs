// `npm start`: plays the game on a fresh machine. Installs and builds what is missing, starts server and page, prints the address.
// `npm start -- --level 8 --guides done --stars 40` goes on from there (tools/players/playerOptions.ts).
import { parseArgs } from 'node:util';
import { checkLevel } from './players/checkLevel.mjs';
import { run, setup } from './setup.mjs';

try {
  // All that follows takes minutes on a fresh machine.
  checkLevel(Number(parseArgs({ strict: false, options: { level: { type: 'string' } } }).values.level ?? 1));
  setup();
  console.log('Preparing the code…');
  if (run('npm', ['run', '--silent', 'generate']) !== 0) throw new Error('The message classes could not be made.');
  // The first time a newcomer can play before everything is drawn: tools/dev.ts goes on with it. Who begins further on
  // would sit in an empty room meanwhile, so he waits here and sees how far it is.
  const isNewcomer = process.argv.slice(2).every((word) => word === '--phone');
  if (run('npm', ['run', '--silent', 'content', '--', isNewcomer ? '--begin' : '--tell']) !== 0) {
    throw new Error('The content could not be built.');
  }
  console.log('Putting the page together…');
  process.exitCode = run('npx', ['tsx', 'tools/dev.ts', ...process.argv.slice(2)]);
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
}
