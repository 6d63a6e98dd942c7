// `npm start`: plays the game on a fresh machine. Installs and builds what is missing, starts server and page, prints the address.
// `npm start -- --level 8 --guides done --stars 40` goes on from there (tools/players/wishes.ts).
import { run, setup } from './setup.mjs';

try {
  setup();
  console.log('Preparing the code…');
  if (run('npm', ['run', '--silent', 'generate']) !== 0) throw new Error('The message classes could not be made.');
  // The first time somebody can play before everything is drawn: tools/dev.ts goes on with it.
  if (run('npm', ['run', '--silent', 'content', '--', '--begin']) !== 0) {
    throw new Error('The content could not be built.');
  }
  console.log('Putting the page together…');
  process.exitCode = run('npx', ['tsx', 'tools/dev.ts', ...process.argv.slice(2)]);
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
}
