import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright';
import type { SaveParts } from '#server/save/saveParts';
import { launchOptions } from '../chromium.mjs';
import { startGame } from '../dev';
import { openEvents } from '../openEvents';
import { withEventOptions } from '../players/eventOptions';
import { createPlayerSave } from '../players/playerOptions';
import { countFileWaits, measureScriptTimes, type ScriptTimes } from './firstOpening';
import { logProgress } from './logProgress';

interface Screen {
  readonly player: Parameters<typeof createPlayerSave>[0] & Parameters<typeof withEventOptions>[1];
  /** Number of the event to which the screen belongs. Empty if there is none. */
  readonly event: string;
  readonly controller: string;
  /**
   * Maximum number of times that the first opening waits for files. It is the current number, so a file that is newly
   * requested after another one exceeds it.
   */
  readonly fileWaits: number;
  /**
   * Controller of a window that can cover the screen, such as its help window. It is closed after the screen has
   * opened.
   */
  readonly rules?: string;
  /** Seconds to wait before the measurement, so that the match on this screen has started. */
  readonly matchSeconds?: number;
  /**
   * True if the player joins the match by opening the screen. Then the screen is opened once before the measurement.
   */
  readonly joinsWhenOpened?: true;
  /** True if the controller requests data from the server before it opens the screen for the first time. */
  readonly needsServerData?: true;
  /** Buttons that are tapped before the draw calls are counted. */
  readonly taps?: readonly string[];
}

/** Large screens to measure, by name. */
export const screens: Readonly<Record<string, Screen>> = {
  /** The player has many cards. */
  'card album': {
    player: { level: '18', guides: 'done', cards: '80' },
    event: '28',
    controller: 'CardViewController',
    fileWaits: 2,
  },
  /** All cells are scratched, one after another. */
  'scratch card': {
    player: { level: '12', guides: 'done', scratchcoins: '60' },
    event: '36',
    controller: 'ScratchViewController',
    fileWaits: 1,
    taps: ['all_reward', 'sure_btn_2'],
  },
  'shell wheel': {
    player: { level: '12', guides: 'done', shells: '100', record: ['goddessDayData.isCheckedFirstGuide=true'] },
    event: '55',
    controller: 'GoddessDayViewController',
    fileWaits: 1,
  },
  /** Shows ten cards, one after another. */
  'bingo cards': {
    player: { level: '12', guides: 'done', bingocoins: '90' },
    event: '58',
    controller: 'BingoViewController',
    fileWaits: 1,
    rules: 'BingoRuleViewController',
    taps: ['scratch_btn_10', 'ok_btn'],
  },
  'mini board': {
    player: { level: '12', guides: 'done', record: ['miniBoardData.participatedIn=true'] },
    event: '56',
    controller: 'MidAutumnActivityViewController',
    fileWaits: 1,
    taps: ['add'],
  },
  'dumpling kitchen': {
    player: { level: '12', guides: 'done', dumplings: '30', record: ['yuanXiaoData.accumulateStuffOutputScore=3'] },
    event: '53',
    controller: 'YuanXiaoBoardViewController',
    fileWaits: 1,
    rules: 'YuanXiaoRuleViewController',
    taps: ['make_btn', 'make_btn', 'make_btn'],
  },
  'zodiac prayer': {
    player: { level: '12', guides: 'done', record: ['yearsEveData.bangerFinishCount=1'] },
    event: '48',
    controller: 'YearsEvePrayViewController',
    fileWaits: 1,
    taps: ['state_btn'],
  },
  /** The last piece completes the picture. */
  jigsaw: {
    player: {
      level: '12',
      guides: 'done',
      record: ['jigsawData.boards=[1,2,3,4,5,6,7,8]', 'jigsawData.blocks=[{"point":9,"value":1}]'],
    },
    event: '21',
    controller: 'JigsawViewController',
    fileWaits: 1,
    taps: ['slot9'],
  },
  /** The page of the race with its ships, then the map with the planets. */
  'space race': {
    player: { level: '12', guides: 'done', record: ['spaceTravelData.autoPop=true'] },
    event: '32',
    controller: 'SpaceCompetitionViewController',
    fileWaits: 1,
    taps: ['travel_button'],
  },
  /** A page with its own board and order bar. */
  'cooking contest': {
    player: { level: '14', guides: 'done' },
    event: '31',
    controller: 'ChefBoardViewController',
    fileWaits: 1,
    rules: 'ChefRuleViewController',
  },
  'balloon race': {
    player: { level: '12', guides: 'done', record: ['skyData.hadAutoShow=true'] },
    event: '46',
    controller: 'SkyCompetitionViewController',
    fileWaits: 1,
    taps: ['sky_note'],
  },
  /** Thirty fields with many animated figures. */
  'dice journey': {
    player: {
      level: '14',
      guides: 'done',
      dice: '60',
      record: ['christmasData.isParticipated=true', 'christmasData.matchUnlocked=true', 'christmasData.matchStatus=1'],
    },
    event: '43',
    controller: 'MonopolyViewController',
    fileWaits: 2,
    matchSeconds: 14,
    needsServerData: true,
    taps: ['dice_normal'],
  },
  /** The player hits a pot. */
  'pot party': {
    player: {
      level: '12',
      guides: 'done',
      sticks: '40',
      record: ['halloweenData.startViewOpen=true', 'halloweenData.joinCnt=1', 'halloweenData.status=1'],
    },
    event: '38',
    controller: 'HalloweenActivityViewController',
    fileWaits: 1,
    joinsWhenOpened: true,
    matchSeconds: 25,
    taps: ['pumpkins'],
  },
  /** A long path with 15 gifts. */
  'dream path': {
    player: { level: '6', guides: 'done' },
    event: '',
    controller: 'DreamActivityViewController',
    fileWaits: 1,
  },
};

export interface ScreenFigures extends ScriptTimes {
  readonly name: string;
  /** Number of times that the first opening waits for files. */
  readonly fileWaits: number;
  /** Maximum of `fileWaits`. */
  readonly maxFileWaits: number;
  /** Additional nodes after many more openings of the screen. */
  readonly nodes: number;
  /** Additional memory in use after each further opening. */
  readonly kilobytes: number;
  /** Highest number of draw calls in a frame, as on a machine with a graphics card. */
  readonly draws: number;
}

/** Number of openings between two measurements of nodes and memory. */
const OPENINGS = 40;
/** Number of processes that measure screens at the same time. */
const PROCESSES = 3;
/** A quarter of a phone's size. Otherwise drawing without a graphics card takes most of the time. */
const VIEWPORT = { width: 94, height: 167 };
const START_TIMEOUT_MS = 180_000;
/** Only checks that the button exists, because a window that has opened automatically can hide it. */
const IS_IN_ROOM = `window.game?.find?.('drawer_btn').length > 0 && !game.find('splash').length`;
/** Maximum number of milliseconds until a screen counts as loaded. In some screens something moves all the time. */
const SETTLE_MS = 10_000;
const SETTLE = `Promise.race([game.idle(), new Promise((done) => setTimeout(done, ${SETTLE_MS}))])`;
/** Switches most console messages off, because the browser keeps their objects in memory. */
const SILENCE = `for (const level of ['debug', 'info', 'log', 'warn']) console[level] = () => {};`;

/**
 * Opens and closes the screen many times. Returns the additional nodes, and the additional memory for each opening.
 *
 * Measures twice, and returns the smaller results: what the game keeps only once, such as a window that has opened by
 * itself, does not appear in both.
 */
async function findLeaks(page: Page, { controller }: Screen): Promise<Pick<ScreenFigures, 'nodes' | 'kilobytes'>> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('HeapProfiler.enable');
  const weigh = async () => {
    await page.evaluate(`(async () => {
      for (let i = 0; i < ${OPENINGS}; i++) {
        await game.open('${controller}', true);
        game.close('${controller}');
      }
    })()`);
    // Repeated, because the browser does not free all memory in one run.
    for (let run = 0; run < 3; run++) await devtools.send('HeapProfiler.collectGarbage');
    const { usedSize } = await devtools.send('Runtime.getHeapUsage');
    return { nodes: await page.evaluate<number>('game.host.renderer.viewCount'), bytes: usedSize };
  };
  // The first openings also fill caches.
  const [first, second, third] = [await weigh(), await weigh(), await weigh()];
  return {
    nodes: Math.min(second.nodes - first.nodes, third.nodes - second.nodes),
    kilobytes: Math.min(second.bytes - first.bytes, third.bytes - second.bytes) / 1024 / OPENINGS,
  };
}

/**
 * Hides from the game that this machine has no graphics card. Otherwise the game would use fewer textures in each draw
 * call, and need more draw calls than on a phone.
 */
const ACT_LIKE_GRAPHICS_CARD = `(() => {
  const { prototype } = WebGL2RenderingContext;
  const ask = prototype.getExtension;
  prototype.getExtension = function (name) {
    return name === 'WEBGL_debug_renderer_info' ? null : ask.call(this, name);
  };
})()`;

/** Milliseconds to wait after a window has closed, because the game ignores some taps directly after that. */
const TAP_GUARD_MS = 900;

const countDraws = ({ taps = [] }: Screen) => `(async () => {
  const wait = (time) => new Promise((done) => setTimeout(done, time));
  await wait(${TAP_GUARD_MS});
  for (const button of ${JSON.stringify(taps)}) {
    await game.tap(button);
    await wait(600);
  }
  const { gl } = game.host.renderer.pixi;
  const draw = gl.drawElements;
  let draws = 0;
  for (let frame = 0; frame < 60; frame++) {
    let now = 0;
    gl.drawElements = (...more) => {
      now++;
      draw.apply(gl, more);
    };
    await new Promise(requestAnimationFrame);
    draws = Math.max(draws, now);
  }
  Reflect.deleteProperty(gl, 'drawElements');
  return draws;
})()`;

/** Measures all screens, in several processes, because only one game server can run in a process. */
export async function measureAllScreens(): Promise<readonly ScreenFigures[]> {
  const names = Object.keys(screens);
  const groups = Array.from({ length: PROCESSES }, (_, i) => names.filter((_name, at) => at % PROCESSES === i));
  return (await Promise.all(groups.map(measureInProcess))).flat();
}

function measureInProcess(names: readonly string[]): Promise<readonly ScreenFigures[]> {
  const program = ['tsx', 'tools/bench/bench.ts', '--json', '--screens', ...names];
  return new Promise((resolve, reject) => {
    const child = spawn('npx', program, { stdio: ['ignore', 'pipe', 'inherit'], shell: process.platform === 'win32' });
    let output = '';
    child.stdout.on('data', (text) => {
      output += text;
    });
    child.on('error', reject);
    child.on('close', (code) => {
      if (code !== 0) reject(new Error(`The measurement of ${names.join(', ')} ended with code ${code}.`));
      // The last line has the results. Messages can stand before it.
      else resolve(JSON.parse(output.trim().split('\n').at(-1) ?? ''));
    });
  });
}

/** Measures the screens with these names, or all if there are none, one after another in this process. */
export async function measureScreens(wanted: readonly string[]): Promise<readonly ScreenFigures[]> {
  const figures: ScreenFigures[] = [];
  const data = mkdtempSync(join(tmpdir(), 'kiosk-screens-'));
  try {
    await (await startGame({ port: 0, data, quiet: true, page: 'built' })).stop();
    for (const [name, screen] of Object.entries(screens)) {
      if (wanted.length && !wanted.includes(name)) continue;
      const played = await createPlayerSave(screen.player);
      figures.push(await measureScreen({ name, screen, played }, join(data, 'page')));
    }
  } finally {
    rmSync(data, { recursive: true, force: true });
  }
  return figures;
}

interface ScreenToMeasure {
  readonly name: string;
  readonly screen: Screen;
  readonly played: SaveParts | undefined;
}

/** `builtPage` is the folder of the built page. */
async function measureScreen({ name, screen, played }: ScreenToMeasure, builtPage: string): Promise<ScreenFigures> {
  logProgress(`the ${name}`);
  const data = mkdtempSync(join(tmpdir(), 'kiosk-screen-'));
  symlinkSync(builtPage, join(data, 'page'));
  const events = openEvents(screen.event);
  const game = await startGame({ port: 0, data, quiet: true, page: 'prebuilt', events, ...(played && { played }) });
  const browser = await chromium.launch(launchOptions());
  try {
    /** Lets `measure` open the screen on a new page that has loaded none of its files. */
    const visit = async <T>(measure: (page: Page, open: string) => Promise<T>, before = '') => {
      const page = await browser.newPage({ viewport: VIEWPORT });
      await page.addInitScript(SILENCE + before);
      const enter = async (address: string) => {
        await page.goto(address);
        const isReady = `${IS_IN_ROOM} && game.canOpen('${screen.controller}')`;
        await page.waitForFunction(isReady, undefined, { timeout: START_TIMEOUT_MS });
        // `idle` rejects after 30 seconds. Then it is called again.
        await page.waitForFunction('game.idle().then(() => true, () => false)', undefined, {
          timeout: START_TIMEOUT_MS,
        });
      };
      await enter(withEventOptions(game.address, screen.player));
      if (screen.joinsWhenOpened) {
        await page.evaluate(`game.open('${screen.controller}')`);
        // The server needs a moment to learn that the player has joined.
        await page.waitForTimeout(SETTLE_MS);
        await enter(game.address);
      }
      await page.waitForTimeout((screen.matchSeconds ?? 0) * 1000);
      const result = await measure(page, `game.open('${screen.controller}', ${!screen.needsServerData})`);
      await page.evaluate(SETTLE);
      if (screen.rules) await page.evaluate(`game.close('${screen.rules}')`);
      return { page, result };
    };
    const { page, result: scriptTimes } = await visit(measureScriptTimes);
    const leaks = await findLeaks(page, screen);
    await page.close();
    const { page: other, result: fileWaits } = await visit(countFileWaits, ACT_LIKE_GRAPHICS_CARD);
    const draws = await other.evaluate<number>(countDraws(screen));
    return { name, ...scriptTimes, fileWaits, maxFileWaits: screen.fileWaits, ...leaks, draws };
  } finally {
    await browser.close();
    await game.stop();
    rmSync(data, { recursive: true, force: true });
  }
}
