// `node tools/run.mjs [--code | --content] [PROGRAM [OPTIONS]]` runs one of the project's programs.
// - `--code`: first updates the generated code
// - `--content`: first updates the generated code, and builds the content if its files have changed
// - `PROGRAM --help`: only prints the description at the top of the program
import { spawn } from 'node:child_process';
import { helpOf, wantsHelp } from './help.mjs';
import { prepare, setup } from './setup.mjs';

const words = process.argv.slice(2);
const need = words[0]?.startsWith('--') ? words.shift() : undefined;
const [program, ...options] = words;

function runProgram() {
  const child = spawn(process.execPath, ['--import', 'tsx', program, ...options], { stdio: 'inherit' });
  // The terminal sends this signal to the program, too.
  process.on('SIGINT', () => {});
  for (const signal of ['SIGTERM', 'SIGHUP']) process.on(signal, () => child.kill(signal));
  child.on('exit', (code) => (process.exitCode = code ?? 1));
}

try {
  if (program && wantsHelp(options)) console.log(helpOf(program));
  else {
    if (need) prepare({ content: need !== '--code' });
    else setup();
    if (program) runProgram();
  }
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
}
