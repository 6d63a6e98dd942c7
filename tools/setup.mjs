// Makes a fresh machine ready: what is missing is installed, or named clearly where this script may not install it.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';

const WANTED_NODE = 20;
const STAMP = 'node_modules/.installed';

export function run(command, args, options = {}) {
  const { status, error } = spawnSync(command, args, {
    stdio: 'inherit',
    shell: process.platform === 'win32',
    ...options,
  });
  if (error) throw new Error(`${command} could not be started: ${error.message}`);
  return status ?? 1;
}

/** Installs the packages that the lock file names, unless that is done already. */
export function setup() {
  const major = Number(process.versions.node.split('.')[0]);
  if (major < WANTED_NODE) {
    throw new Error(`This game needs Node ${WANTED_NODE} or later; this is ${process.versions.node}.`);
  }
  const lock = createHash('sha1').update(readFileSync('package-lock.json')).digest('hex');
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === lock) return;
  console.log('Installing the packages…');
  if (run('npm', ['ci', '--no-audit', '--no-fund']) !== 0) {
    throw new Error('The packages could not be installed: see what npm says above.');
  }
  mkdirSync('node_modules', { recursive: true });
  writeFileSync(STAMP, lock);
}
