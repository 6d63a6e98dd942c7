// Prepares a new machine: installs what is missing, or throws an error that names it.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { accessSync, constants, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { resolve } from 'node:path';
import { hasChromium } from './chromium.mjs';

const MIN_NODE_VERSION = 20;
const STAMP_FILE = 'node_modules/.installed';
/** Programs and fonts that the tests need, with the names of their Debian packages. */
const TEST_REQUIREMENTS = [
  { what: 'Chromium (on PATH, or its path in CHROMIUM_PATH)', name: 'chromium', isThere: hasChromium },
  { what: 'a font with Chinese letters', name: 'fonts-noto-cjk', isThere: hasChineseFont },
];

export function run(command, args, options = {}) {
  const { status, error } = spawnSync(command, args, {
    stdio: 'inherit',
    shell: process.platform === 'win32',
    ...options,
  });
  if (error) throw new Error(`${command} could not be started: ${error.message}`);
  return status ?? 1;
}

/** Installs the packages of the lock file, unless this was already done. */
export function setup() {
  const major = Number(process.versions.node.split('.')[0]);
  if (major < MIN_NODE_VERSION) {
    throw new Error(`This game needs Node ${MIN_NODE_VERSION} or later, not ${process.versions.node}.`);
  }
  chooseCacheFolder();
  const lock = createHash('sha1').update(readFileSync('package-lock.json')).digest('hex');
  if (existsSync(STAMP_FILE) && readFileSync(STAMP_FILE, 'utf8') === lock) return;
  console.log('Installing the packages…');
  if (run('npm', ['ci', '--no-audit', '--no-fund']) !== 0) {
    throw new Error('The packages could not be installed: see what npm says above.');
  }
  mkdirSync('node_modules', { recursive: true });
  writeFileSync(STAMP_FILE, lock);
}

/** Lets npm and buf store downloads in .cache/home if the user's home folder is read-only. */
function chooseCacheFolder() {
  try {
    accessSync(homedir(), constants.W_OK);
  } catch {
    const cache = resolve('.cache/home');
    Object.assign(process.env, { XDG_CACHE_HOME: cache, npm_config_cache: resolve(cache, 'npm') });
  }
}

/** Installs the programs and fonts that the tests need, or throws an error that names the missing ones. */
export function setupTests() {
  const missing = () => TEST_REQUIREMENTS.filter(({ isThere }) => !isThere());
  const mayInstall = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');
  if (mayInstall && missing().length) install(missing().map(({ name }) => name));
  const stillMissing = missing();
  if (!stillMissing.length) return;
  throw new Error(
    `The tests need ${stillMissing.map(({ what }) => what).join(' and ')}: on Debian, ` +
      `"sudo apt-get install ${stillMissing.map(({ name }) => name).join(' ')}" brings what is missing.`,
  );
}

function install(names) {
  console.log(`Installing ${names.join(' and ')}…`);
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  run('apt-get', ['update', '-qq'], { env });
  run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...names], { env });
}

/** True if a font with Chinese letters is installed. Only checked on Linux. */
function hasChineseFont() {
  if (process.platform !== 'linux') return true;
  return Boolean(spawnSync('fc-list', [':lang=zh'], { encoding: 'utf8' }).stdout?.trim());
}
