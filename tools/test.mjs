// `npm test`: everything that must hold, in the order in which a fault shows soonest. Ends with one line for programs.
import { run, setup } from './setup.mjs';

const CODE = [
  ['schema', 'npm', ['run', '--silent', 'generate']],
  ['content', 'npm', ['run', '--silent', 'content', '--', '--check']],
  ['types', 'npm', ['run', '--silent', 'types']],
  ['lint', 'npm', ['run', '--silent', 'lint']],
  ['rules', 'npm', ['run', '--silent', 'unit']],
  ['scenes', 'npm', ['run', '--silent', 'browser']],
  ['build', 'npm', ['run', '--silent', 'build']],
  ['play', 'npm', ['run', '--silent', 'play']],
  ['visit', 'npx', ['tsx', 'e2e/visit.ts']],
  ['mini game', 'npx', ['tsx', 'e2e/mini.ts']],
];

const wanted = process.argv.slice(2);
const results = [];
try {
  setup();
  for (const [name, command, args] of CODE) {
    if (wanted.length && !wanted.includes(name)) continue;
    console.log(`\n== ${name}`);
    const start = Date.now();
    const passed = run(command, args) === 0;
    results.push({ name, passed, seconds: Math.round((Date.now() - start) / 1000) });
    // Nothing after generated code or content can tell the truth without them.
    if (!passed && (name === 'schema' || name === 'content')) break;
  }
} catch (error) {
  console.error(error.message);
  results.push({ name: 'setup', passed: false, seconds: 0 });
}
const failed = results.filter((each) => !each.passed);
console.log(
  `\n${results.map(({ name, passed, seconds }) => `${passed ? 'ok' : 'FAILED'} ${name} ${seconds}s`).join(' · ')}`,
);
console.log(`${results.length - failed.length} passed, ${failed.length} failed`);
process.exitCode = failed.length ? 1 : 0;
