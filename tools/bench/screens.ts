import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { chromiumPath } from '../chromium.mjs';
import { startGame } from '../dev';
import { openEvents } from '../openEvents';
import { withEventOptions } from '../players/eventOptions';
import { createPlayerSave } from '../players/playerOptions';
import { logProgress } from './logProgress';

interface Screen {
  readonly player: Parameters<typeof createPlayerSave>[0] & Parameters<typeof withEventOptions>[1];
  /** Number of the event to which the screen belongs. Empty if there is none. */
  readonly event: string;
  readonly controller: string;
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
  },
  /** All cells are scratched, one after another. */
  'scratch card': {
    player: { level: '12', guides: 'done', scratchcoins: '60' },
    event: '36',
    controller: 'ScratchViewController',
    taps: ['all_reward', 'sure_btn_2'],
  },
  'shell wheel': {
    player: { level: '12', guides: 'done', shells: '100', record: ['goddessDayData.isCheckedFirstGuide=true'] },
    event: '55',
    controller: 'GoddessDayViewController',
  },
  /** Shows ten cards, one after another. */
  'bingo cards': {
    player: { level: '12', guides: 'done', bingocoins: '90' },
    event: '58',
    controller: 'BingoViewController',
    rules: 'BingoRuleViewController',
    taps: ['scratch_btn_10', 'ok_btn'],
  },
  'mini board': {
    player: { level: '12', guides: 'done', record: ['miniBoardData.participatedIn=true'] },
    event: '56',
    controller: 'MidAutumnActivityViewController',
    taps: ['add'],
  },
  'dumpling kitchen': {
    player: { level: '12', guides: 'done', dumplings: '30', record: ['yuanXiaoData.accumulateStuffOutputScore=3'] },
    event: '53',
    controller: 'YuanXiaoBoardViewController',
    rules: 'YuanXiaoRuleViewController',
    taps: ['make_btn', 'make_btn', 'make_btn'],
  },
  'zodiac prayer': {
    player: { level: '12', guides: 'done', record: ['yearsEveData.bangerFinishCount=1'] },
    event: '48',
    controller: 'YearsEvePrayViewController',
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
    taps: ['slot9'],
  },
  /** The page of the race with its ships, then the map with the planets. */
  'space race': {
    player: { level: '12', guides: 'done', record: ['spaceTravelData.autoPop=true'] },
    event: '32',
    controller: 'SpaceCompetitionViewController',
    taps: ['travel_button'],
  },
  /** A page with its own board and order bar. */
  'cooking contest': {
    player: { level: '14', guides: 'done' },
    event: '31',
    controller: 'ChefBoardViewController',
    rules: 'ChefRuleViewController',
  },
  'balloon race': {
    player: { level: '12', guides: 'done', record: ['skyData.hadAutoShow=true'] },
    event: '46',
    controller: 'SkyCompetitionViewController',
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
    matchSeconds: 14,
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
    joinsWhenOpened: true,
    matchSeconds: 25,
    taps: ['pumpkins'],
  },
  /** A long path with 15 gifts. */
  'dream path': {
    player: { level: '6', guides: 'done' },
    event: '',
    controller: 'DreamActivityViewController',
  },
};

export interface ScreenFigures {
  readonly name: string;
  /** Milliseconds until the screen is visible for the first time. */
  readonly first: number;
  /**
   * Milliseconds to open a small window, measured directly before the screen was opened. This shows how busy the
   * machine is.
   */
  readonly small: number;
  /** Additional nodes and memory in use after 50 more openings of the screen. */
  readonly nodes: number;
  readonly kilobytes: number;
  /** Highest number of draw calls in a frame, as on a machine with a graphics card. */
  readonly draws: number;
}

const OPENINGS = 50;
const IS_IN_ROOM = `window.game?.find?.('drawer_btn').some(({ visible }) => visible)`;
/** Maximum number of milliseconds until a screen counts as loaded. */
const SETTLE_MS = 10_000;

const prepare = ({ controller, rules = '', matchSeconds = 0 }: Screen) => `
  const [name, rules] = ['${controller}', '${rules}'];
  const wait = (time) => new Promise((done) => setTimeout(done, time));
  // In some screens something moves all the time.
  const rest = () => Promise.race([game.idle(), wait(${SETTLE_MS})]);
  await wait(${matchSeconds * 1000});`;

/** Opens the screen, and gives the server time to learn that the player has joined. */
const joinMatch = ({ controller }: Screen) => `(async () => {
  await game.open('${controller}');
  await new Promise((done) => setTimeout(done, ${SETTLE_MS}));
})()`;

const measure = (screen: Screen) => `(async () => {
  ${prepare(screen)}
  const turn = async (times) => {
    for (let i = 0; i < times; i++) {
      await game.open(name, true);
      game.close(name);
    }
    for (let i = 0; i < 4; i++) {
      gc();
      await wait(50);
    }
    return { nodes: game.host.renderer.viewCount, bytes: performance.memory.usedJSHeapSize };
  };
  const small = await game.open('SettingViewController');
  game.close('SettingViewController');
  const first = await game.open(name, true);
  await rest();
  if (rules) game.close(rules);
  // Until the browser has compiled what runs often.
  const before = await turn(${OPENINGS});
  const after = await turn(${OPENINGS});
  let nodes = after.nodes - before.nodes;
  // A window that came by itself meanwhile stays but once; what leaks does so each time.
  if (nodes > 0) nodes = Math.min(nodes, (await turn(${OPENINGS})).nodes - after.nodes);
  const kilobytes = Math.round((after.bytes - before.bytes) / 1024);
  return { first, small, nodes, kilobytes };
})()`;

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

const countDraws = (screen: Screen) => `(async () => {
  ${prepare(screen)}
  await game.open(name, true);
  await rest();
  if (rules) game.close(rules);
  await wait(${TAP_GUARD_MS});
  for (const button of ${JSON.stringify(screen.taps ?? [])}) {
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

/** Measures the screens one after another. `wanted` has their names. If it is empty, all screens are measured. */
export async function measureScreens(wanted: readonly string[] = []): Promise<readonly ScreenFigures[]> {
  const figures: ScreenFigures[] = [];
  for (const [name, screen] of Object.entries(screens)) {
    if (!wanted.length || wanted.includes(name)) figures.push(await measureScreen(name, screen));
  }
  return figures;
}

async function measureScreen(name: string, screen: Screen): Promise<ScreenFigures> {
  logProgress(`the ${name}`);
  const data = mkdtempSync(join(tmpdir(), 'kiosk-screen-'));
  const played = await createPlayerSave(screen.player);
  const events = openEvents(screen.event);
  const game = await startGame({ port: 0, data, quiet: true, page: 'built', events, ...(played && { played }) });
  const browser = await chromium.launch({
    executablePath: chromiumPath(),
    args: ['--js-flags=--expose-gc', '--enable-precise-memory-info'],
  });
  try {
    const visit = async <Figures>(question: string, before = ''): Promise<Figures> => {
      const page = await browser.newPage({ viewport: { width: 375, height: 667 } });
      await page.addInitScript(before);
      const enter = async (address: string) => {
        await page.goto(address);
        await page.waitForFunction(IS_IN_ROOM, undefined, { timeout: 60_000 });
        await page.evaluate('game.idle()');
      };
      await enter(withEventOptions(game.address, screen.player));
      if (screen.joinsWhenOpened) {
        await page.evaluate(joinMatch(screen));
        // Clears the cache, because the other screens are also measured without cached files.
        await (await page.context().newCDPSession(page)).send('Network.clearBrowserCache');
        await enter(game.address);
      }
      const figures = await page.evaluate<Figures>(question);
      await page.close();
      return figures;
    };
    const figures = await visit<Omit<ScreenFigures, 'name' | 'draws'>>(measure(screen));
    return { name, ...figures, draws: await visit<number>(countDraws(screen), ACT_LIKE_GRAPHICS_CARD) };
  } finally {
    await browser.close();
    await game.stop();
    rmSync(data, { recursive: true, force: true });
  }
}
