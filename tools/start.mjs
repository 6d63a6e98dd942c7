// `npm start` plays the game on a new machine: it installs and builds what is missing, starts the server and the page,
// and prints the address.
// `npm start -- --level 8 --guides done --stars 40` starts with this progress (tools/players/playerOptions.ts).
import { parseArgs } from 'node:util';
import { checkLevel } from './players/checkLevel.mjs';
import { run, setup } from './setup.mjs';

try {
  // The level is checked first, because everything else takes minutes on a new machine.
  checkLevel(Number(parseArgs({ strict: false, options: { level: { type: 'string' } } }).values.level ?? 1));
  setup();
  console.log('Generating code…');
  if (run('npm', ['run', '--silent', 'generate']) !== 0)
    throw new Error('The code could not be generated: see the errors above.');
  // A new player can start before all content is built, because tools/dev.ts builds the rest. With options such as
  // `--level 8`, the whole content is built first.
  const isNewcomer = process.argv.slice(2).every((word) => word === '--phone');
  if (run('npm', ['run', '--silent', 'content', '--', isNewcomer ? '--begin' : '--tell']) !== 0) {
    throw new Error('The content could not be built: see the errors above.');
  }
  console.log('Building the page…');
  process.exitCode = run('npx', ['tsx', 'tools/dev.ts', ...process.argv.slice(2)]);
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
}
