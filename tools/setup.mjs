// Prepares a new machine: installs what is missing, or throws an error that names it.
import { spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { homedir } from 'node:os';
import { join, resolve } from 'node:path';
import { hasChromium } from './chromium.mjs';

/** Lock file that npm writes after each installation. It lists the packages in node_modules. */
const INSTALLED_PACKAGES = 'node_modules/.package-lock.json';
/** Exists after the first complete build of the content. */
const CONTENT_RECORD = '.cache/content.json';
/** Programs and fonts that the tests need, with the names of their Debian packages. */
const TEST_REQUIREMENTS = [
  { what: 'Chromium (on PATH, or its path in CHROMIUM_PATH)', packages: ['chromium'], isThere: hasChromium },
  { what: 'a font with Chinese letters', packages: ['fonts-noto-cjk'], isThere: hasChineseFont },
  {
    what: 'the engine of Safari (WebKitGTK, with WebKitWebDriver, gjs and Xvfb)',
    packages: ['webkit2gtk-driver', 'gir1.2-webkit2-4.1', 'gjs', 'xvfb'],
    isThere: hasSafariEngine,
  },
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

const readJson = (file) => JSON.parse(readFileSync(file, 'utf8'));

/** Installs the packages of the lock file, unless they are installed already. */
export function setup() {
  const { node } = readJson('package.json').engines;
  if (!isVersionIn(node, process.versions.node)) {
    const versions = node
      .replaceAll('^', '')
      .replace(' ||', ', or')
      .replace(/>=(\S+)/, '$1 or later');
    throw new Error(`This game needs Node ${versions}, not ${process.versions.node}.`);
  }
  chooseCacheFolder();
  if (isInstalled()) return;
  console.error('Installing the packages…');
  if (run('npm', ['ci', '--no-audit', '--no-fund']) !== 0) {
    throw new Error('The packages could not be installed: see what npm says above.');
  }
}

/** True if `version` is in a range such as "^20.19 || >=22.12". Each part needs "^" or ">=". */
export function isVersionIn(range, version) {
  const [major, minor] = version.split('.').map(Number);
  return range.split('||').some((part) => {
    const [, sign, minMajor, minMinor] = /^(\^|>=)(\d+)\.(\d+)$/.exec(part.trim()) ?? [];
    if (!sign) throw new Error(`package.json: "${part}" is no supported range of versions.`);
    if (major === Number(minMajor)) return minor >= Number(minMinor);
    return sign === '>=' && major > Number(minMajor);
  });
}

function isInstalled() {
  if (!existsSync(INSTALLED_PACKAGES)) return false;
  const installed = readJson(INSTALLED_PACKAGES).packages;
  return Object.entries(readJson('package-lock.json').packages).every(([path, { version, optional }]) => {
    // npm leaves out optional packages for other operating systems.
    return path === '' || (installed[path] ? installed[path].version === version : optional);
  });
}

/**
 * Installs the packages, and updates the generated code. With `content`, also builds the content if it has changed.
 * Otherwise only builds the code that it generates, if this was never done.
 */
export function prepare({ content }) {
  setup();
  generateCode();
  const isReady = content ? !hasContentChanged() : existsSync('src/framework/generated/PrefabNodes.ts');
  if (!isReady) buildContent(content ? '--tell' : '--stage=code');
}

export function generateCode() {
  if (runNode(['--import', 'tsx', 'tools/generate.ts']) !== 0) {
    throw new Error('The code could not be generated: see the errors above.');
  }
}

/** True if tables, texts, prefabs or pictures have changed since the last complete build, or if there was none. */
function hasContentChanged() {
  if (!existsSync('dist/content/assets')) return true;
  const lastBuildMs = statSync(CONTENT_RECORD, { throwIfNoEntry: false })?.mtimeMs ?? 0;
  return readdirSync('content', { recursive: true })
    .filter((file) => !/\.(md|test\.ts)$/.test(file))
    .some((file) => statSync(join('content', file)).mtimeMs > lastBuildMs);
}

/** Builds the content if something has changed. */
export function buildContent(...options) {
  if (runNode(['tools/content.mjs', ...options]) !== 0) {
    throw new Error('The content could not be built: see the errors above.');
  }
}

/** Runs a Node program. Its output goes to stderr, because some callers print a result for other programs. */
const runNode = (args) => run(process.execPath, args, { stdio: ['inherit', 2, 2], shell: false });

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
  if (mayInstall && missing().length) install(missing().flatMap(({ packages }) => packages));
  const stillMissing = missing();
  if (!stillMissing.length) return;
  throw new Error(
    `The tests need ${stillMissing.map(({ what }) => what).join(' and ')}: on Debian, ` +
      `"sudo apt-get install ${stillMissing.flatMap(({ packages }) => packages).join(' ')}" brings what is missing.`,
  );
}

function install(names) {
  console.log(`Installing ${names.join(' and ')}…`);
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  const options = ['-qq', '-o', 'Acquire::Retries=3'];
  run('apt-get', [...options, 'update'], { env });
  run('apt-get', [...options, 'install', '-y', '--no-install-recommends', ...names], { env });
}

/** True if a font with Chinese letters is installed. Only checked on Linux. */
function hasChineseFont() {
  if (process.platform !== 'linux') return true;
  return Boolean(spawnSync('fc-list', [':lang=zh'], { encoding: 'utf8' }).stdout?.trim());
}

/** True if e2e/testSafari.ts can run. Only checked on Linux, because the test runs only there. */
function hasSafariEngine() {
  if (process.platform !== 'linux') return true;
  const canRun = (command, ...args) => spawnSync(command, args).status === 0;
  return (
    canRun('WebKitWebDriver', '--help') &&
    canRun('Xvfb', '-help') &&
    canRun('gjs', '-c', "imports.gi.versions.WebKit2 = '4.1'; imports.gi.WebKit2;")
  );
}
